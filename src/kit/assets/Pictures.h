#pragma once

#include "kit/assets/PlayClip.h"

/// The atlases that everybody draws from; none until they are loaded. Their owner is the render tree.
struct SharedAtlases {
    inline static Ref<TextureAtlas> effectTexture, effectTexture2, commonTexturea, iconTexturea;
};

// None for an unknown name
Ref<Texture> commonPicture(const std::string& name);
Ref<Texture> icon(const std::string& name);
Ref<Texture> effectPicture(const std::string& name);
const Frames& effectStrip(const std::string& name);
