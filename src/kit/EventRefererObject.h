#pragma once

#include "platform/time/FrameClock.h"

/// Dispatches "enterFrame" with the seconds passed, as long as it has listeners. Can also carry named values.
class EventRefererObject : public Dispatcher, public Animated
{
public:
    Value data = Value::record();

    void advance(double seconds) override
    {
        if (hasListener("enterFrame"))
            dispatch("enterFrame", seconds);
        else
            gameClock().remove(this);
    }

protected:
    void listenerAdded(Listener& listener) override
    {
        if (listener.type == EventType("enterFrame")) gameClock().add(this);
    }
};
