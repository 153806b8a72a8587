#pragma once

#include "platform/display/Container.h"
#include "platform/time/Tween.h"

/// Messages, tips, rewards and gains of power: lines in the middle of the screen that need no answer. New lines push
/// earlier ones up. Their time stands still while the mask covers the scene.
class Notices : public Container
{
public:
    Notices();
    /// The line has to end itself, with an animation on `clock`.
    void enter(Container* line, double y);
    void enter(Container* line, double y, double stays, double fades, Curve curve = linear); ///< in seconds
    double top() const;                                                                      ///< y of the highest line

    FrameClock clock; ///< the time of the lines

private:
    void arrange(double seconds);
    void onDispose() override;
};
