#pragma once

#include "data/Records.h"
#include "kit/assets/GameTexture.h"
#include "kit/assets/PlayClip.h"
#include "platform/io/Xml.h"

#include <map>

/// An atlas that is only needed now and then: loaded for its first user, freed with the last one.
/// Event: "complete" when its pictures can be used; listen before registering.
class ShowcaseAtlas : public Dispatcher
{
public:
    explicit ShowcaseAtlas(std::string texture, std::string_view description = {});
    void registerListener();
    void unRegisterListener();
    GameTexture* texture() const { return _texture; }

protected:
    /// Cut once, then cached; a single picture has one frame.
    const Frames& frames(const std::string& name);
    Xml row(const std::string& name) const { return _xmlInfo.child("name", name); }

private:
    void loaded(GameTexture* texture);
    void ready();
    void free();

    std::string _url;
    Xml _xmlInfo;
    Ref<GameTexture> _texture;
    std::map<std::string, Frames> _textureCache;
    int _referenceCount = 0;
    bool _isLoadingTexture = false;
};

/// The portraits of the pets.
class PetStaticTexture : public ShowcaseAtlas
{
public:
    static PetStaticTexture& instance();
    Ref<Texture> getTextureByName(const std::string& name);
    Ref<Texture> getTextureByRank(int petSortId, int rank);

private:
    PetStaticTexture() : ShowcaseAtlas("image/pet/petstandby", "xml/embedded/petstandby.xml") {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);
};

/// The heroes in their outfits.
class FashionShowTextures : public ShowcaseAtlas
{
public:
    static FashionShowTextures& instance();
    /// `name` is "class_outfit", such as "3_2".
    Ref<FashionShowInfo> buildTextureMovie(const std::string& name);

private:
    FashionShowTextures() : ShowcaseAtlas("image/player/fashionshow", "xml/embedded/fashionshow.xml") {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);
};
