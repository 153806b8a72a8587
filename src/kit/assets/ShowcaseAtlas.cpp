/*
 * Loads an atlas for its first user, cuts named strips from it on request and frees it when the
 * use count is back at 0. Each registerListener() needs one unRegisterListener(). Loaded or
 * failed, a load ends in ready(), which dispatches "complete". The two subclasses are singletons,
 * so all users of one share its count and its texture.
 */
#include "kit/assets/ShowcaseAtlas.h"

#include "kit/assets/QueqeLoader.h"

#include <fmt/format.h>

ShowcaseAtlas::ShowcaseAtlas(std::string texture, std::string_view description) : _url(std::move(texture))
{
    if (description.empty()) return;
    if (auto file = Files::readPackagedNow(description)) _xmlInfo = Xml::parse(*file).value_or(Xml());
}

void ShowcaseAtlas::registerListener()
{
    ++_referenceCount;
    if (_texture) return ready();
    // Later users join the load in progress and get the same event.
    if (std::exchange(_isLoadingTexture, true)) return;
    loadTexture(this, _url, [this](GameTexture* texture) { loaded(texture); });
}

void ShowcaseAtlas::unRegisterListener()
{
    _referenceCount = std::max(_referenceCount - 1, 0);
    if (_referenceCount == 0) free();
}

void ShowcaseAtlas::loaded(GameTexture* texture)
{
    _isLoadingTexture = false;
    _texture = texture;
    ready();
}

void ShowcaseAtlas::ready()
{
    dispatch("complete");
    // The last user may have gone while the atlas was loading.
    if (_referenceCount == 0) free();
}

void ShowcaseAtlas::free()
{
    _textureCache.clear();
    if (_texture) _texture->releaseBase();
    _texture = nullptr;
    // During a load the listeners stay; ready() then dispatches and, if the count is still 0,
    // calls free() again to remove them.
    if (!_isLoadingTexture) removeListeners();
}

const Frames& ShowcaseAtlas::frames(const std::string& name)
{
    // The reference is valid until free() clears the cache. A name asked for before the texture is
    // there gets an empty entry, which a later call fills.
    Frames& frames = _textureCache[name];
    if (Xml info = row(name); info && _texture && frames.empty()) {
        auto strip = _texture->region({info.real("x"), info.real("y"), info.real("w"), info.real("h")});
        frames = cutExact(strip, std::max(info.integer("f"), 1));
    }
    return frames;
}

PetStaticTexture& PetStaticTexture::instance()
{
    static Ref<PetStaticTexture> instance = make<PetStaticTexture>();
    return *instance;
}

Ref<Texture> PetStaticTexture::getTextureByName(const std::string& name)
{
    const Frames& picture = frames(name);
    return picture.empty() ? nullptr : picture.front();
}

Ref<Texture> PetStaticTexture::getTextureByRank(int petSortId, int rank)
{
    // A petSortId of 3 with rank 2 gives "703_2".
    return getTextureByName(fmt::format("70{}_{}", petSortId, rank));
}

FashionShowTextures& FashionShowTextures::instance()
{
    static Ref<FashionShowTextures> instance = make<FashionShowTextures>();
    return *instance;
}

Ref<FashionShowInfo> FashionShowTextures::buildTextureMovie(const std::string& name)
{
    auto info = FashionShowInfo::fromPool();
    const Frames& cut = frames(name);
    info->textures.assign(cut.begin(), cut.end());
    info->offsetX = row(name).integer("px");
    info->offsetY = row(name).integer("py");
    return info;
}
