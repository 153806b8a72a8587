#pragma once

#include "city/TownTest.h"
#include "platform/ui/Label.h"
#include "platform/ui/List.h"
#include "windows/goals/Guide.h"
#include "windows/TipBox.h"

/// The windows that strengthen the whole team, opened from the town.
class BonusTest : public TownTest
{
protected:
    void press(const std::string& button)
    {
        tap(button);
        settle();
    }
    /// The requests of this message block since the last call, as "code fields; ", and those for ways to get more of
    /// something.
    std::string asked(int block)
    {
        constexpr int kWays = 139;
        std::string all;
        for (const Request& sent : server->requests())
            if (sent.code / 100 == block || sent.code / 100 == kWays) all += sent.text() + "; ";
        server->clearRequests();
        if (Common::guideWin) Common::guideWin.window()->closeWin();
        return all;
    }
    void answer(const std::string& button)
    {
        ASSERT_TRUE(Common::tipBoxWin) << "no question is open";
        press(button);
    }
};
