#pragma once

#include "battle/FightTest.h"
#include "data/RoleObj.h"
#include "kit/PageList.h"
#include "platform/ui/Button.h"
#include "platform/ui/TextInput.h"

/// The whole game, for tests of the bag, the shops and the games of chance.
class GoodsTest : public FightTest
{
protected:
    bool isEnabled(const char* button) { return static_cast<Button*>(find(button))->isEnabled(); }

    List& list(const char* name) { return *static_cast<List*>(find(name)); }
    List& bag() { return *static_cast<PageList*>(find("goodsList"))->list(); }
    /// Taps the row whose `key` has that value.
    void tapRow(List& rows, const char* key, const Value& value)
    {
        for (int i = 0; i < rows.collection()->size(); ++i) {
            if ((*rows.collection())[i][key] != value) continue;
            rows.setScrollY(std::max(0.0, rows.row(i)->y() - 50));
            step(0.1);
            tap(rows.row(i));
            step(0.1);
            return settle();
        }
        FAIL() << "no row with " << key << " " << value.toText();
    }
    /// What was sent in this block of codes since the last clearRequests().
    std::string sent(int block)
    {
        std::string all;
        for (const Request& request : server->requests())
            if (request.code / 100 == block / 100) all += request.text() + "; ";
        return all;
    }
    /// Taps outside of all boxes, which closes those that allow it.
    void tapBeside()
    {
        Point corner = onStage({5, 470});
        touch(TouchPhase::Began, corner);
        touch(TouchPhase::Ended, corner);
        step(0.4);
    }
};
