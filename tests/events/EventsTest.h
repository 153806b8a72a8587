/*
 * Opens the events hub in the town and gives the event tests short ways to press, read and fill in
 * its controls. Presses let time pass and wait for pending work before and after it, so the next
 * line normally sees the server's answer. Rows are found through the data of a list and then
 * pressed as nodes.
 */
#pragma once

#include "city/TownTest.h"
#include "server/State.h"
#include "windows/events/Activities.h"
#include "windows/events/SubWindow.h"

/// The events hub, opened in the town.
class EventsTest : public TownTest
{
protected:
    using A = Activities;

    void openHub(unsigned panel = 0)
    {
        openActivitiesWindow(panel);
        pass(0.5);
    }
    // The second settle handles what the passing time has set off, such as requests sent by
    // timers.
    void pass(double seconds)
    {
        settle();
        step(seconds);
        settle();
    }
    void press(const std::string& button) { press(find(button)); }
    void press(Node* node)
    {
        tap(node);
        pass(0.4);
    }
    // Needs an open hub, because the slot is dereferenced without a check.
    Activities& hub() { return *Common::activitiesWin.get(); }
    List& list(const char* name) { return *static_cast<List*>(find(name)); }
    Value row(const char* name, int index) { return (*list(name).collection())[index]; }
    Node* partOf(Node* row, const char* name) { return static_cast<Container*>(row)->child(name); }
    void write(const char* input, const std::string& text) { static_cast<TextInput*>(find(input))->setText(text); }
    // Looks only among the hub's own children; a missing child counts as not shown.
    bool isShown(const char* name)
    {
        Node* node = hub().child(name);
        return node && node->visible();
    }
    /// Opens the panel of this kind of activity from the list.
    void choose(int kind)
    {
        press(rowOf("actList", "ActivityId", kind));
    }
    // Data and drawn rows share their index, so the place found in the collection also gives the
    // node.
    Node* rowOf(const char* name, const char* key, int id)
    {
        return list(name).row(findRow(list(name).collection()->list(), key, id));
    }
    /// The requests sent to the hub's message block since the last call.
    std::string sent()
    {
        std::string all;
        // Whole division keeps the codes 12600 to 12699: 12623 / 100 is 126. Requests of other
        // blocks are left out of the text but cleared with the rest.
        for (const Request& request : server->requests())
            if (request.code / 100 == 126) all += request.text() + "; ";
        server->clearRequests();
        return all;
    }
};
