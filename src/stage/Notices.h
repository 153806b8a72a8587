#pragma once

#include "platform/display/Container.h"
#include "platform/time/Tween.h"

/// Messages, power, reward and tips: what needs no answer stands in the middle, and earlier lines make room upwards.
/// While the mask covers the scene nobody reads them: their time stands still.
class Notices : public Container
{
public:
    Notices();
    void enter(Container* line, double y);                                                   ///< ends on `clock`
    void enter(Container* line, double y, double stays, double fades, Curve curve = linear); ///< seconds
    double top() const;                                                                      ///< of what stands there

    FrameClock clock; ///< the lines' time

private:
    void arrange(double seconds);
    void onDispose() override;
};
