#pragma once

#include "windows/events/Activities.h"

/// A panel of the hub: fills a box of the hub's layout.
class Activities::Panel
{
public:
    explicit Panel(Activities& hub) : _hub(hub) {}
    virtual ~Panel() = default;
    /// Fills the panel. `reply` is the answer to its request, `activityId` the current run of the activity.
    void show(int activityId, const Value& reply)
    {
        _activityId = activityId;
        fill(reply);
    }

protected:
    virtual void fill(const Value& reply) = 0;

    Activities& _hub;
    int _activityId = 0;
};
