#pragma once

#include "platform/display/Texture.h"

/// The texture of one whole file. The object stays the same when the graphics device is lost and restored. A texture
/// that couldn't be loaded draws nothing and never becomes ready.
class GameTexture : public Texture
{
public:
    static constexpr const char* ON_RESTORE_COMPLETE = "onRestoreComplete"; ///< dispatched by base()

    GameTexture() : Texture(nullptr, {}) {}
    explicit GameTexture(GpuTexture* gpu) : Texture(gpu, {0, 0, double(gpu->width()), double(gpu->height())}) {}

    bool isReady = false;
};
