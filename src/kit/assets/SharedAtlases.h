#pragma once

#include "kit/assets/PlayClip.h"

/// The atlases that everybody uses; null until they are loaded. The render tree owns them.
struct SharedAtlases {
    inline static Ref<TextureAtlas> effectTexture, effectTexture2, commonTexturea, iconTexturea;
};

// Null for an unknown name
Ref<Texture> commonPicture(const std::string& name);
Ref<Texture> icon(const std::string& name);
Ref<Texture> effectPicture(const std::string& name);
const Frames& effectStrip(const std::string& name);
