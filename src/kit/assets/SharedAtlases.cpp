/*
 * Looks up single pictures in the shared atlases, giving null while an atlas isn't loaded, and
 * takes effect strips from TextureCache instead, without looking at the atlas pointers here.
 */
#include "kit/assets/SharedAtlases.h"

#include "kit/assets/TextureCache.h"

static Ref<Texture> find(const TextureAtlas* atlas, const std::string& name)
{
    return atlas ? atlas->getTexture(name) : nullptr;
}

Ref<Texture> commonPicture(const std::string& name) { return find(SharedAtlases::commonTexturea, name); }
Ref<Texture> icon(const std::string& name) { return find(SharedAtlases::iconTexturea, name); }
Ref<Texture> effectPicture(const std::string& name) { return find(SharedAtlases::effectTexture, name); }
const Frames& effectStrip(const std::string& name) { return TextureCache::getTextureByName(name); }
