#pragma once

#include "data/Game.h"
#include "windows/events/Activities.h"

/// A window of its own that the events hub hosts: it makes, shows and closes it.
class IActivitysSubWindow
{
public:
    virtual ~IActivitysSubWindow() = default;
    virtual BaseUI* window() = 0;
    /// What the server says unasked; answers come to whoever asked.
    virtual void receiveData(int code, const Value& data) {}
    virtual std::vector<int> dataSections() const { return {}; }

    unsigned windowDefined = 0; ///< its flag in the hub
    int activityID = 0;         ///< the run of the activity, which most requests name first
};

/// Base of all of them, on the class of their layout. The hub dims what lies behind.
template <class Layout> class SubWindow : public Layout, public IActivitysSubWindow
{
public:
    SubWindow() : Layout(false) {}
    BaseUI* window() override { return this; }
    void closeWin() override
    {
        Layout::closeWin();
        if (Common::activitiesWin) Common::activitiesWin->setSubWindowInstance(windowDefined, nullptr);
    }

protected:
    void back()
    {
        if (Common::activitiesWin) Common::activitiesWin->backToRoom();
    }
};
