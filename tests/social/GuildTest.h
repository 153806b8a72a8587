#pragma once

#include "adventure/AdventureTest.h"
#include "platform/ui/List.h"
#include "platform/ui/TextInput.h"
#include "server/State.h"

/// The whole game, for tests of guilds and hired heroes.
class GuildTest : public AdventureTest
{
protected:
    void rest()
    {
        settle();
        step(0.4);
        settle();
        step(0.1);
    }
    void press(const std::string& control)
    {
        AdventureTest::press(control);
        rest();
    }
    List* rows(const char* list) { return static_cast<List*>(find(list)); }
    int count(const char* list) { return rows(list)->collection()->size(); }
    /// Taps a row at this share of its width and height.
    void tapRow(const char* list, int row, Point share = {0.3, 0.5})
    {
        rows(list)->scrollTo(0, rows(list)->row(row)->y());
        step(0.1);
        Node* node = rows(list)->row(row);
        Rect size = node->localBounds();
        Point at = node->toScreen({size.width * share.x, size.height * share.y});
        touch(TouchPhase::Began, at);
        touch(TouchPhase::Ended, at);
        rest();
    }
    /// Selects the first hero of this class who can be hired.
    void hire(const char* list, int role)
    {
        int row = 0;
        while ((*rows(list)->collection())[row]["RoleId"].toInt() != role) ++row;
        tapRow(list, row);
    }
    static constexpr Point kJoin{0.9, 0.5}, kAgree{0.88, 0.65}, kChallenge{0.87, 0.5}; ///< buttons in rows
};
