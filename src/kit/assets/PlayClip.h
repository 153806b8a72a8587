#pragma once

#include "platform/display/Clip.h"

using Frames = std::vector<Ref<Texture>>;

/// How a frame animation is shown.
struct ClipStyle {
    enum Pivot {
        Own,    ///< as the clip has it
        Centre, ///< in whole pixels
        Feet,   ///< the middle, two thirds down
    };
    double fps = 12; ///< 0: one pass a second
    Pivot pivot = Centre;
    bool loop = false;           ///< until somebody disposes it
    std::function<void()> onEnd; ///< after a single pass, when the clip has gone
    int cueFrame = 0;            ///< from 0
    std::function<void()> onCue; ///< once, when the clip shows that frame or a later one
};

/// Starts a clip at a point of a layer. After a single pass it removes and disposes itself.
void playClip(Container* layer, Clip* clip, Point at, const ClipStyle& style = {});
Ref<Clip> playClip(Container* layer, Frames frames, Point at, const ClipStyle& style = {});
