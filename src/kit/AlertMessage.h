#pragma once

#include "platform/display/Image.h"

/// A short text on a bar in the middle of the screen; fades away by itself.
class AlertMessage : public Container
{
public:
    explicit AlertMessage(const std::string& text); ///< markup
    static void makeRoom(Container* place);         ///< the oldest of many go

private:
    void fade();

    double _counter = 0;
};
