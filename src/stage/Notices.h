#pragma once

#include "platform/display/Container.h"

/// Gains, power, bell and tips: what needs no answer stands in one column, the newest line on top.
/// Above a window it begins over the title, in a scene below the HUD.
class Notices : public Container
{
public:
    Notices();
    void enter(Container* line); ///< it ends by itself
    double top() const;          ///< of the next line
    bool isFull() const;         ///< the next line would push one out that is still read

private:
    void arrange(double seconds);
};
