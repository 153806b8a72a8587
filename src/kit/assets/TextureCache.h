#pragma once

#include "kit/assets/PlayClip.h"

/// Strips cut from the shared atlases at start, by name, for the whole run.
class TextureCache
{
public:
    /// Cuts whole pixels; replaces an earlier strip of the name.
    static const Frames& textureRowConvertToTextureArray(const Texture* picture, int f, double h,
                                                         const std::string& name);
    static const Frames& getTextureByName(const std::string& name); ///< empty for an unknown name
    /// Free the textures that the strips are cut from.
    static void removeTextureByName(const std::string& name);
    static void removeAllTexture();
};
