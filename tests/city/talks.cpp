/*
 * Plays talks that start from the first entry of the town's task list and checks what happens when
 * something cuts in: a lost fight, a won fight, or the window in which the player names his team.
 * The fixture taps through a talk until its fight begins. The first test then ends that fight
 * through the battle's own job, once lost and once won, and looks at which window is open back in
 * the street.
 */
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "city/Jobs.h"
#include "server/Features.h"
#include "windows/goals/Story.h"
#include "windows/social/TeamName.h"

/// A talk that is interrupted by a fight.
class Talk : public FightTest
{
protected:
    void talkUntilTheFight()
    {
        city()._taskList->setSelectedIndex(0);
        ASSERT_TRUE(wait([&] { return Common::storyWin.isReady(); }));
        // Twenty taps are only an upper limit. A talk that never leads to a fight fails at the
        // wait below.
        for (int i = 0; i < 20 && !Common::battleWin; ++i) tap("talkDownBox"), settle();
        ASSERT_TRUE(wait([&] { return inFight(); }));
    }
};

TEST_F(Talk, continuesAfterTheFightIsWon)
{
    server->player.set("CityStreetId", 21);
    reachTask(*server, 60);
    enterTown();

    talkUntilTheFight();
    battle().jobs->ending.sendBattleOver(false);
    ASSERT_TRUE(wait([&] { return inStreet() && isWindowOpen(); })) << "how to become stronger";
    step(5);
    EXPECT_FALSE(Common::storyWin) << "the player may need time for that";
    main->closeAllWinodws();

    talkUntilTheFight();
    battle().jobs->ending.sendBattleOver(true);
    ASSERT_TRUE(wait([&] { return inStreet() && Common::storyWin.isReady(); }));
    settle();
    step(3);
    look("talk_goes_on");
    EXPECT_NE(static_cast<Label*>(find("talkText"))->text().find("避雾珠"), std::string::npos);
}

TEST_F(Talk, doesNotStartWhileThePlayerNamesHisTeam)
{
    enterTown();
    city()._taskList->setSelectedIndex(0);
    ASSERT_TRUE(city().jobs->autoWalk.isUnderWay());
    push(20008, 0);
    step(5);
    settle();
    EXPECT_TRUE(Common::teamNameWin.isReady());
    EXPECT_FALSE(Common::storyWin);
}

TEST_F(Talk, showsNoLineUnderTheNextSpeaker)
{
    enterTown();
    city()._taskList->setSelectedIndex(0);
    ASSERT_TRUE(wait([&] { return Common::storyWin.isReady(); }));
    step(5);
    std::string said = text("talkText");
    tap("talkDownBox");
    ASSERT_TRUE(Common::storyWin);
    EXPECT_NE(text("talkText"), said);
}
