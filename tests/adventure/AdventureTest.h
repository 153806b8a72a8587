#pragma once

#include "battle/FightTest.h"
#include "battle/report/BattleReport.h"
#include "battle/report/TeamBattleReport.h"

/// The whole game, for tests that go from the town to an adventure.
class AdventureTest : public FightTest
{
protected:
    /// Taps a control and waits for the answers and animations.
    void press(const std::string& control)
    {
        tap(control);
        settle();
        step(0.4);
    }

    /// The requests of a message block since the last clearRequests().
    std::string asked(int block)
    {
        std::string all;
        for (const Request& request : server->requests())
            if (request.code / 100 == block) all += request.text() + "; ";
        return all;
    }

    /// Fights by auto-battle, in a guild challenge by hand, and closes the reports.
    void fightToTheEnd()
    {
        ASSERT_TRUE(wait([&] { return inFight(); }));
        if (Common::fight.kind == BattleKind::GuildChallenge)
            playByHand();
        else if (!Common::hasAiOnMyHero)
            FightTest::press("automaticBt");
        for (int i = 0; i < 3000 && !inStreet(); ++i) {
            step(0.1);
            settle();
            leaveReport();
        }
        ASSERT_TRUE(inStreet());
    }

private:
    void leaveReport()
    {
        if (!Common::battleReportWin.isReady() && !Common::teamBattleReportWin.isReady()) return;
        for (const char* button :
             {"btn_raidBackCityBt", "btn_pickGiftBt", "btn_backCity1Bt", "leaveBt", "CloseBoxBg1"}) {
            try {
                return tap(button);
            } catch (const std::exception&) { // this report doesn't have the button
            }
        }
    }
};
