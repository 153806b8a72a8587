/*
 * Places effect clips on the stage together with their sound. The methods differ in where the
 * frames come from, which layer receives the clip and how its pivot is chosen; playClip() does the
 * rest. Attack effects come from the pool of RoleRender, and named effect movies are built first
 * and played in the callback.
 */
#include "data/Game.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/SoundAction.h"
#include "kit/Extras.h"
#include "stage/actors/Atlases.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

Clip* MainRender::addAtkEffect(const std::string& name, double x, double y, const std::string& sound, double fps,
                               double angle)
{
    Clip* clip = Common::gpuStage->roleRender->loadAtkEffect(name, fps);
    // Place and angle are set on each use, since a clip from the pool still has those of its last
    // one.
    clip->move(x, y);
    clip->setRotation(angle);
    SoundAction::playSound(sound);
    return clip;
}

Clip* MainRender::addMovieAndDelete2(const std::string& name, double x, double y, const std::string& sound, double fps)
{
    SoundAction::playSound(sound);
    auto clip = make<Clip>(selectEffectByName(name), fps);
    Xml entry = selectXmlVo(Common::xmlEffect, name);
    // Must be set before playClip(), which is told to keep the clip's own pivot.
    clip->setPivot(entry.integer("px"), entry.integer("py"));
    playClip(_movieSprite, clip, {x, y}, {.pivot = ClipStyle::Own});
    return clip;
}

Clip* MainRender::addMovieAndDeleteByOnce(const std::string& name, double x, double y, const std::string& sound,
                                          double fps)
{
    SoundAction::playSound(sound);
    return playClip(actorLayer(), selectEffectByName(name), {x, y}, {.fps = fps, .pivot = ClipStyle::Feet});
}

Clip* MainRender::addMovieAndDeleteByOnce2(const std::string& name, double x, double y, const std::string& sound,
                                           double fps)
{
    SoundAction::playSound(sound);
    return playClip(actorLayer(), EffectTexture::getTextureMovie(name), {x, y}, {.fps = fps, .pivot = ClipStyle::Feet});
}

Clip* MainRender::addMovieAndDeleteByOnce3(const std::string& name, double x, double y, const std::string& sound,
                                           double fps, Call onComplete)
{
    SoundAction::playSound(sound);
    const Frames& frames = selectEffectByName(name);
    int count = int(frames.size());
    // onComplete runs five frames before the count, not at the end: with 12 frames at frame index
    // 7.
    Ref<Clip> clip =
        playClip(actorLayer(), frames, {x, y}, {.fps = fps, .cueFrame = count - 5, .onCue = std::move(onComplete)});
    // Without frames there is no last index to set.
    if (count) clip->setFrameTime(count - 1, 0); // disappears when it reaches the last frame
    return clip;
}

void MainRender::addMovieAndLoop(Clip* clip, double x, double y, bool isLoop)
{
    playClip(actorLayer(), clip, {x, y}, {.pivot = ClipStyle::Own, .loop = isLoop});
}

// Stops the clip and takes it off the stage without asking for its disposal, unlike the calls of
// removeFromParent(true) elsewhere.
void MainRender::deleteMovie(Clip* clip)
{
    gameClock().remove(clip);
    clip->removeFromParent();
}

void MainRender::playEffectByName(const std::string& effectName, Call callBack)
{
    playEffectByNameWithProgress(effectName, {}, std::move(callBack));
}

void MainRender::playEffectByNameWithProgress(const std::string& effectName, Call start, Call complete)
{
    EffectMovie::buildEffectByName(this, effectName, [=, this](Ref<EffectMovie> clip) {
        // Centred, then 40 px higher: on a screen of 854 x 480 a clip of 254 x 180 goes to (300,
        // 110). The halves are rounded down to whole pixels.
        Point at{double(int(Common::screenWidth - clip->width()) >> 1),
                 double((int(Common::screenHeight - clip->height()) >> 1) - 40)};
        playClip(this, clip, at, {.pivot = ClipStyle::Own, .onEnd = complete});
        // Runs when the movie has been placed, so after any loading; `complete` follows at its
        // end.
        if (start) start();
    });
}
