/*
 * Keeps the frames of loaded effects in one shared table, fills it on demand and frees an effect
 * when its last use is given back. A loader reads the XML description of each missing effect and
 * then queues its texture, from which buildTextureMovie() cuts the frames. A clip built by name
 * takes its use through getTextureMovie() and returns it in onDispose(). "complete" waits until no
 * description is being read and the texture queue is empty, whether or not the effects could be
 * loaded.
 */
#include "kit/assets/EffectTexture.h"

#include "platform/base/Log.h"
#include "platform/io/Xml.h"

#include <fmt/format.h>
#include <map>

namespace
{

struct TextureVo {
    Frames textures;
    // A newly built effect has no use yet. After two getTextureMovie() calls this is 2: the first
    // clearRes() leaves 1, the second frees the effect.
    int useCount = 0;
};
std::map<std::string, TextureVo> effects;

} // namespace

bool EffectTexture::hasResource(const std::string& name) { return effects.count(name); }

Frames EffectTexture::getTextureMovie(const std::string& name)
{
    // Checked first because operator[] would insert an empty entry for an unknown name, which
    // hasResource() would then take for loaded.
    if (hasResource(name)) ++effects[name].useCount;
    return getTextureMovieNoUse(name);
}

Frames EffectTexture::getTextureMovieNoUse(const std::string& name)
{
    auto found = effects.find(name);
    return found == effects.end() ? Frames{} : found->second.textures;
}

void EffectTexture::release(const std::string& name, bool allUses)
{
    auto found = effects.find(name);
    if (found == effects.end() || (--found->second.useCount > 0 && !allUses)) return;
    // The frames are regions of one texture, so releasing the base through the first covers them
    // all.
    if (!found->second.textures.empty()) found->second.textures.front()->releaseBase();
    effects.erase(found);
}

void EffectTexture::buildTextureMovie(const ResLoaderObj* request, GameTexture* texture)
{
    const std::string& name = request->resName;
    // Two loaders may fetch the same effect; the second texture is dropped and the stored frames
    // stay as they are.
    if (hasResource(name) || !texture->isReady) return texture->releaseBase();
    const Xml& description = std::any_cast<const Xml&>(request->data);
    Frames& frames = effects[name].textures;
    size_t count = description.children().size();
    // Numbers must run from 1 without gaps: with three children x1, x2 and x4, k stops at 3 and x4
    // isn't cut.
    for (size_t k = 1; k <= count; ++k) // ordered by number, not by position in the file
        if (Xml frame = description.child("name", name + std::to_string(k)))
            frames.push_back(texture->region({frame.real("x"), frame.real("y"), frame.real("w"), frame.real("h")}));
}

EffectQueqeIno::EffectQueqeIno()
    : _textureload(make<QueqeLoader>(this, [this](LoadedEvent& loaded) {
          EffectTexture::buildTextureMovie(loaded.request, loaded.texture);
          checkComplete();
      }))
{
}

void EffectQueqeIno::checkResLoad(std::vector<std::string> names)
{
    _busy = this;
    _effectNames = std::move(names);
    for (const std::string& name : _effectNames) {
        if (EffectTexture::hasResource(name)) continue;
        ++_reading;
        readDescription(ResLoaderObj::getResLoaderObject(0, fmt::format("xml/effect/{}.xml", name), name));
    }
    checkComplete();
}

void EffectQueqeIno::readDescription(Ref<ResLoaderObj> request)
{
    auto reader = make<URLLoaderEx>(std::move(request));
    once(reader.get(), "complete", this, [this, reader = reader.get()] { descriptionRead(*reader); });
    reader->load(reader->resObj->resUrl);
}

void EffectQueqeIno::descriptionRead(URLLoaderEx& reader)
{
    const std::string& name = reader.resObj->resName;
    auto description = reader.data() ? Xml::parse(*reader.data()) : std::nullopt;
    // The retry returns before the count drops, so this effect still holds back "complete".
    if (!description && Files::reportDamaged(reader.resObj->resUrl)) return readDescription(reader.resObj);
    --_reading;
    if (!description) logOnce("No usable description of the effect " + name);
    if (description) {
        auto request = ResLoaderObj::getResLoaderObject(0, "image/effect/" + name, name);
        request->data = *description;
        _textureload->addLoaderQueue(request);
        _textureload->startLoad();
    }
    reader.resObj->recycle();
    checkComplete();
}

void EffectQueqeIno::checkComplete()
{
    if (_reading > 0 || _textureload->hasLoaderList() || !_busy) return;
    // Cleared before the event so that recycle() in a listener can give this object to the pool;
    // `keep` holds it until dispatch() returns.
    Ref<EffectQueqeIno> keep = std::exchange(_busy, nullptr);
    dispatch("complete");
}

void EffectQueqeIno::recycle()
{
    removeListeners();
    // While it still loads, it isn't returned to the pool; its result is ignored.
    if (!_busy) Pool<EffectQueqeIno>::give(this);
}

void EffectQueqeIno::load(Object* owner, std::vector<std::string> names, std::function<void()> then)
{
    Ref<EffectQueqeIno> loader = fromPool();
    once(loader.get(), "complete", owner, [loader = loader.get(), then = std::move(then)] {
        loader->recycle();
        then();
    });
    // Called after listening, since "complete" can come inside this call.
    loader->checkResLoad(std::move(names));
}

EffectMovie::EffectMovie(const std::string& effectName, Frames frames, double fps)
    : Clip(std::move(frames), fps), effectName(effectName)
{
    setTouchable(false);
}

void EffectMovie::buildEffectByName(Object* owner, const std::string& effectName,
                                    std::function<void(Ref<EffectMovie>)> receiver)
{
    EffectQueqeIno::load(owner, {effectName}, [effectName, receiver = std::move(receiver)] {
        receiver(make<EffectMovie>(effectName, EffectTexture::getTextureMovie(effectName)));
    });
}

void EffectMovie::onDispose()
{
    // An effect that wasn't loaded gave no frames and counted no use, so none is given back.
    if (frameCount()) EffectTexture::clearRes(effectName);
    Clip::onDispose();
}
