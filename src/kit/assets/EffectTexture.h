#pragma once

#include "kit/assets/PlayClip.h"
#include "kit/assets/QueqeLoader.h"

/// The loaded effects, by name and with a use count: each getTextureMovie() needs a clearRes().
class EffectTexture
{
public:
    static bool hasResource(const std::string& name);
    /// The frames of an effect; adds one use. Empty if the effect isn't loaded.
    static Frames getTextureMovie(const std::string& name);
    static Frames getTextureMovieNoUse(const std::string& name);

    /// Removes one use of each effect; the last one frees it.
    template <class... Names> static void clearRes(const Names&... names) { (release(names, false), ...); }
    /// Frees the effects even if they are still used.
    template <class... Names> static void clearResAllWay(const Names&... names) { (release(names, true), ...); }

    /// Cuts the frames out of a loaded texture. Frees the texture if the effect is loaded already.
    static void buildTextureMovie(const ResLoaderObj* request, GameTexture* texture);

private:
    static void release(const std::string& name, bool allUses);
};

/// Loads the named effects that aren't loaded yet. Comes from a pool; recycle() returns it.
/// Event: "complete" once for each checkResLoad(); immediately if nothing was missing.
class EffectQueqeIno : public Dispatcher
{
public:
    EffectQueqeIno();
    static Ref<EffectQueqeIno> fromPool() { return Pool<EffectQueqeIno>::take(); }
    void checkResLoad(std::vector<std::string> names);
    void recycle();
    void reset() { _effectNames.clear(); }
    const std::vector<std::string>& effectNames() const { return _effectNames; }

    /// Does all of this: loads what is missing, then calls `then`.
    static void load(Object* owner, std::vector<std::string> names, std::function<void()> then);

private:
    void readDescription(Ref<ResLoaderObj> request);
    void descriptionRead(URLLoaderEx& reader);
    void checkComplete();

    std::vector<std::string> _effectNames;
    Ref<QueqeLoader> _textureload;
    int _reading = 0;
    Ref<EffectQueqeIno> _busy;
};

/// A clip of a named effect. Counts as one use of the effect until it is disposed.
class EffectMovie : public Clip
{
public:
    EffectMovie(const std::string& effectName, Frames frames, double fps = 12);
    /// Loads the effect if necessary and passes on a new clip of it.
    static void buildEffectByName(Object* owner, const std::string& effectName,
                                  std::function<void(Ref<EffectMovie>)> receiver);
    const std::string effectName;

private:
    void onDispose() override;
};
