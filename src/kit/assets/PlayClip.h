#pragma once

#include "platform/display/Clip.h"

using Frames = std::vector<Ref<Texture>>;

/// How a frame animation is shown.
struct ClipStyle {
    enum Pivot {
        Own,    ///< keeps the clip's own pivot
        Centre, ///< rounded to whole pixels
        Feet,   ///< the middle, two thirds down
    };
    double fps = 12; ///< 0 = the whole clip in one second
    Pivot pivot = Centre;
    bool loop = false;           ///< until somebody disposes it
    std::function<void()> onEnd; ///< after a single pass, when the clip has been removed
    int cueFrame = 0;            ///< counted from 0
    std::function<void()> onCue; ///< called once, when the clip reaches cueFrame
};

/// Plays a clip at a point of a layer. Unless it loops, it is removed and disposed at the end.
void playClip(Container* layer, Clip* clip, Point at, const ClipStyle& style = {});
Ref<Clip> playClip(Container* layer, Frames frames, Point at, const ClipStyle& style = {});
