/*
 * Puts a clip on a layer, starts it on the game clock and, for a single pass, disposes it at the
 * end.
 */
#include "kit/assets/PlayClip.h"

Ref<Clip> playClip(Container* layer, Frames frames, Point at, const ClipStyle& style)
{
    // Eight frames with fps 0 run at 8 per second; max() keeps an empty clip from getting 0.
    double fps = style.fps > 0 ? style.fps : std::max<double>(frames.size(), 1);
    auto clip = make<Clip>(std::move(frames), fps);
    clip->setTouchable(false);
    playClip(layer, clip, at, style);
    return clip;
}

void playClip(Container* layer, Clip* clip, Point at, const ClipStyle& style)
{
    if (style.pivot == ClipStyle::Centre) clip->setPivot(int(clip->width()) / 2, int(clip->height()) / 2);
    if (style.pivot == ClipStyle::Feet) clip->setPivot(clip->width() / 2, clip->height() * 2 / 3);
    clip->move(at.x, at.y);
    clip->setLoop(style.loop);
    clip->play();
    layer->add(clip);
    gameClock().add(clip);

    // Both listeners share this one callback. It is emptied before the call, so the cue runs once
    // however often the clip passes the frame.
    auto cue = [call = std::make_shared<std::function<void()>>(style.onCue)] {
        if (auto once = std::exchange(*call, nullptr)) once();
    };
    if (style.onCue)
        listen(clip, "enterFrame", layer, [=, frame = style.cueFrame] {
            if (clip->currentFrame() >= frame) cue();
        });
    if (style.loop && !style.onCue) return;
    once(clip, "complete", layer, [=, loop = style.loop, onEnd = style.onEnd] {
        cue(); // a long frame may have skipped it
        if (loop) return;
        clip->removeFromParent(true);
        if (onEnd) onEnd();
    });
}
