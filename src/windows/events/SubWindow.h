#pragma once

#include "data/Game.h"
#include "windows/events/Activities.h"

/// A separate window that the events hub creates, shows and closes.
class IActivitysSubWindow
{
public:
    virtual ~IActivitysSubWindow() = default;
    virtual BaseUI* window() = 0;
    /// Called with what the server sends by itself, for the codes of dataSections().
    virtual void receiveData(int code, const Value& data) {}
    virtual std::vector<int> dataSections() const { return {}; }

    unsigned windowDefined = 0; ///< its flag in the hub
    int activityID = 0;         ///< id of the activity's current run, the first field of most requests
};

/// The base class of these windows, derived from the class of their layout. The hub dims the screen behind them.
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
