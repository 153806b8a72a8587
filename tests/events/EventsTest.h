#pragma once

#include "city/TownTest.h"
#include "windows/events/Activities.h"

/// The events hub, opened in the town.
class EventsTest : public TownTest
{
protected:
    void openHub(unsigned panel = 0)
    {
        main->openActivitiesWindow(panel);
        settle();
        step(0.5);
        settle();
    }
    Activities& hub() { return *Common::activitiesWin.get(); }
    List& list(const char* name) { return *static_cast<List*>(find(name)); }
    std::string text(const char* name) { return static_cast<Label*>(find(name))->text(); }
    bool isShown(const char* name)
    {
        Node* node = hub().child(name);
        return node && node->visible();
    }
    /// Opens the panel of that kind of activity from the list.
    void choose(int kind)
    {
        List& entries = list("actList");
        for (int i = 0; i < entries.collection()->size(); ++i) {
            if ((*entries.collection())[i]["ActivityId"].toInt() != kind) continue;
            entries.setScrollY(std::max(0.0, entries.row(i)->y() - 100));
            step(0.1);
            tap(entries.row(i));
            settle();
            step(0.5);
            settle();
            return;
        }
        ADD_FAILURE() << "no activity " << kind;
    }
    /// What was sent to the hub's block, one request after the other.
    std::string sent()
    {
        std::string all;
        for (const Request& request : peer->sent())
            if (request.code / 100 == 126) all += request.text() + "; ";
        peer->forget();
        return all;
    }
};
