#pragma once

#include "platform/display/Container.h"
#include "platform/time/Tween.h"

/// Gains, power, bell and tips: what needs no answer stands in one column, the newest line on top.
/// Above a window it begins over the title, in a scene below the HUD. While the loading picture covers the scene nobody
/// reads them: their time stands still.
class Notices : public Container
{
public:
    Notices();
    void enter(Container* line);                                                   ///< it ends by itself, on `clock`
    void enter(Container* line, double stays, double fades, Curve curve = linear); ///< seconds
    double top() const;                                                            ///< of the next line
    bool isFull() const; ///< the next line would push one out that is still read

    FrameClock clock; ///< the lines' time

private:
    void arrange(double seconds);
    void onDispose() override;
};
