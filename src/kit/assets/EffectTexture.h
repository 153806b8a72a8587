#pragma once

#include "kit/assets/PlayClip.h"
#include "kit/assets/QueqeLoader.h"

/// The named effects in memory, counted by use: each getTextureMovie() wants one clearRes() of the name.
class EffectTexture
{
public:
    static bool hasResource(const std::string& name);
    /// The frames, counting one more use; empty and not counted when the effect is not here.
    static Frames getTextureMovie(const std::string& name);
    static Frames getTextureMovieNoUse(const std::string& name);

    /// One use less of each; the last one frees the effect.
    template <class... Names> static void clearRes(const Names&... names) { (release(names, false), ...); }
    /// Frees them whoever still uses them.
    template <class... Names> static void clearResAllWay(const Names&... names) { (release(names, true), ...); }

    /// Cuts the frames of a loaded effect; a copy that comes too late is freed.
    static void buildTextureMovie(const ResLoaderObj* request, GameTexture* texture);

private:
    static void release(const std::string& name, bool allUses);
};

/// Loads named effects that are not in memory yet. Taken from a pool, given back by recycle().
/// Event: "complete" once for each checkResLoad(), inside the call when nothing was missing.
class EffectQueqeIno : public Dispatcher
{
public:
    EffectQueqeIno();
    static Ref<EffectQueqeIno> fromPool() { return Pool<EffectQueqeIno>::take(); }
    void checkResLoad(std::vector<std::string> names);
    void recycle();
    void reset() { _effectNames.clear(); }
    const std::vector<std::string>& effectNames() const { return _effectNames; }

    /// The whole pattern: loads what is missing, then calls, at once when nothing was.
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

/// A clip of a named effect; gives its use back when it is disposed.
class EffectMovie : public Clip
{
public:
    EffectMovie(const std::string& effectName, Frames frames, double fps = 12);
    /// Loads the effect when needed and hands over a clip that has one use of it.
    static void buildEffectByName(Object* owner, const std::string& effectName,
                                  std::function<void(Ref<EffectMovie>)> receiver);
    const std::string effectName;

private:
    void onDispose() override;
};
