#pragma once

#include "kit/assets/PlayClip.h"

/// Strips that were cut from the shared atlases at the start and stay for the whole run, by name.
class TextureCache
{
public:
    /// Cuts at whole pixels. Replaces an earlier strip of that name.
    static const Frames& textureRowConvertToTextureArray(const Texture* picture, int f, double h,
                                                         const std::string& name);
    static const Frames& getTextureByName(const std::string& name); ///< empty for an unknown name
    /// These also free the texture that the strips were cut from.
    static void removeTextureByName(const std::string& name);
    static void removeAllTexture();
};
