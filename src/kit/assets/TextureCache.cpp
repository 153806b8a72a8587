/*
 * Cuts strips of frames from textures and keeps them in one map, from which the other methods look
 * them up or remove them by name.
 */
#include "kit/assets/TextureCache.h"

#include <map>

static std::map<std::string, Frames, std::less<>> strips;

const Frames& TextureCache::textureRowConvertToTextureArray(const Texture* picture, int f, double h,
                                                            const std::string& name)
{
    return strips[name] = cutWhole(picture->region({0, 0, picture->width(), h}), f);
}

const Frames& TextureCache::getTextureByName(const std::string& name)
{
    // Static, because the caller gets a reference that must outlive the call.
    static const Frames none;
    auto found = strips.find(name);
    return found == strips.end() ? none : found->second;
}

void TextureCache::removeTextureByName(const std::string& name)
{
    // The name may be the entry's own key, as in removeAllTexture(). The extracted node keeps that
    // key alive until the method ends.
    auto found = strips.extract(name);
    if (found && !found.mapped().empty()) found.mapped().front()->releaseBase();
}

void TextureCache::removeAllTexture()
{
    while (!strips.empty()) removeTextureByName(strips.begin()->first);
}
