#pragma once

#include "platform/display/Texture.h"

/// The picture of one whole texture file. Stays the same object while the device is lost and restored.
/// One that could not be loaded draws nothing and never becomes ready.
class GameTexture : public Texture
{
public:
    static constexpr const char* ON_RESTORE_COMPLETE = "onRestoreComplete"; ///< dispatched by base()

    GameTexture() : Texture(nullptr, {}) {}
    explicit GameTexture(GpuTexture* gpu) : Texture(gpu, {0, 0, double(gpu->width()), double(gpu->height())}) {}

    bool isReady = false;
};
