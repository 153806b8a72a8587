/*
 * Changes the team in its window and checks both the requests that go out and the order of heroes
 * that results. openTeam() brings a test to the open window with an empty request log, choose()
 * taps a card, and lineup() turns the shared Common::roleInfoList into one line of text. Changes
 * take effect when the server's answer arrives, so several tests delay, withhold or refuse the
 * answers and look at what the list holds in between.
 */
#include "data/Team.h"
#include "heroes/HeroesTest.h"
#include "hud/MainUIWin.h"
#include "server/State.h"
#include "windows/heroes/Team.h"

#include <fmt/format.h>

class LineUp : public HeroesTest
{
protected:
    void openTeam()
    {
        enterTown();
        openTeamWindow();
        settle();
        step(0.1);
        server->clearRequests();
    }
    /// The hero classes by place: captain and partners, then those on standby.
    std::string lineup()
    {
        // Place 0 is standby and comes last, after the bar. " 1* 2 3 | 4" means that class 1 is
        // captain in place 1, classes 2 and 3 are in places 2 and 3, and class 4 waits. A hero
        // with any other place is left out.
        std::string all;
        for (int place : {1, 2, 3, 0}) {
            all += place == 0 ? " |" : "";
            for (const auto& hero : Common::roleInfoList)
                if (hero && hero->Position == place) all += fmt::format(" {}{}", hero->RoleId, hero->IsHead ? "*" : "");
        }
        return all;
    }
    void choose(int box)
    {
        // Brings the card into view before the tap: boxes 1 to 3 need no scrolling, box 5 needs (5
        // - 3) * 200 = 400.
        static_cast<Scroller*>(find("teamBigBox"))->scrollTo(box < 4 ? 0 : (box - 3) * 200, 0);
        step(0.1);
        tap(fmt::format("roleInfoBg{}", box));
        settle();
    }
};

TEST_F(LineUp, heroesChangePlacesOnceTheServerAgrees)
{
    openTeam();
    ASSERT_EQ(lineup(), " 1* 2 3 | 4");
    EXPECT_FALSE(isShown("roleBox5"));

    choose(3); // a partner …
    choose(4); // … makes room
    // The requests name heroes by id, here the class plus ten, and then the place: 13 goes to
    // standby, 14 to place 3.
    EXPECT_EQ(sent(11600, 11699), "11600 13|0; 11600 14|3; ");
    EXPECT_EQ(lineup(), " 1* 2 4 | 3");

    choose(1);
    choose(2); // captain and partner swap
    // A swap with the captain is a single request of another kind, naming just the new captain.
    EXPECT_EQ(sent(11600, 11699), "11601 12; ");
    EXPECT_EQ(lineup(), " 2* 1 4 | 3");

    choose(2);
    tap("outTeamBt2"); // the second partner moves up
    settle();
    // Class 1 leaves place 2, then class 4 is moved there from place 3 by a second request.
    EXPECT_EQ(sent(11600, 11699), "11600 11|0; 11600 14|2; ");
    EXPECT_EQ(lineup(), " 2* 4 | 1 3");

    choose(2);
    choose(2); // a second tap deselects him
    EXPECT_FALSE(isShown("blackBox2"));
    EXPECT_EQ(sent(11600, 11699), "");
}

TEST_F(LineUp, aTapAnywhereOnACardChoosesIt)
{
    openTeam();
    Node* card = find("roleInfoBg2");
    for (Point at : {Point{110, 200}, {50, 50}, {110, 335}}) { // the hero, his level, the bar of his experience
        // The second touch takes the choice back, so the next point starts from an unchosen card.
        for (bool isChosen : {true, false}) {
            step(1);
            touch(TouchPhase::Began, card->toScreen(at));
            touch(TouchPhase::Ended, card->toScreen(at));
            EXPECT_EQ(isShown("blackBox2"), isChosen) << at.y;
        }
    }
}

/// On a slow connection the player may have closed the window before the answer comes.
TEST_F(LineUp, aChangeCountsAlsoAfterTheWindowWasClosed)
{
    server->habits = {};
    openTeam();
    server->delay(500ms);
    auto closeAtOnce = [&](const std::string& after) {
        Common::teamWin.window()->closeWin();
        // Fifteen rounds of 0.1 s leave time for the answer that is held back 500 ms. The line-up
        // is compared while the window is still closed.
        for (int i = 0; i < 15; ++i) step(0.1), settle();
        EXPECT_EQ(lineup(), after);
        openTeamWindow();
        settle();
        step(0.1);
    };
    for (int box : {1, 2}) choose(box);
    closeAtOnce(" 2* 1 3 | 4");
    for (int box : {3, 4}) choose(box);
    closeAtOnce(" 2* 1 4 | 3");
    choose(2);
    tap("outTeamBt2");
    closeAtOnce(" 2* 4 | 1 3");
    EXPECT_EQ(strByRoleList(), "12,14") << "he moves up, or he would stay out of the dungeons";
}

TEST_F(LineUp, whoReplacesAPartnerOnHisWayUpGoesUpToo)
{
    openTeam();
    server->delay(800ms);
    choose(2);
    tap("outTeamBt2");
    // Just past the first delay of 800 ms: the partner has left, but the answer to the request
    // that moves the other one up is still on its way.
    step(0.9);
    settle();
    ASSERT_EQ(lineup(), " 1* 3 | 2 4") << "the server hasn't moved him up yet";
    for (int box : {3, 4}) choose(box);
    // Four seconds, enough for five answers of 800 ms in a row. lineup() reads the same whether a
    // lone partner stands in place 2 or 3, so the HUD is asked instead.
    for (int i = 0; i < 40; ++i) step(0.1), settle();
    EXPECT_EQ(Common::mainUIWin->getRolePos(2), 2);
}

TEST_F(LineUp, refusedChangesHaveNoEffect)
{
    openTeam();
    server->reply(11601, -2);
    choose(1);
    choose(3);
    EXPECT_EQ(lineup(), " 1* 2 3 | 4");
    EXPECT_TRUE(isShown("tobeLeader3")) << "still choosing";
    // Takes the captain's choice back, or the next tap would count as the second half of a swap.
    choose(1);

    // The partner leaves, his successor is refused: the other one moves up.
    server->reply(11600, Value());
    choose(2);
    choose(4);
    // The answers are given by hand, in the order of the requests: class 2 may leave, class 4 is
    // refused, class 3 may move up.
    push(11600, 0);
    push(11600, -1);
    push(11600, 0);
    EXPECT_EQ(lineup(), " 1* 3 | 2 4");
}

TEST_F(LineUp, theCaptainIsTheOneWhomTheServerHasAgreedTo)
{
    openTeam();
    server->reply(11601, Value()); // refused with a text only
    choose(1);
    choose(2);
    server->reply(11601, 0);
    choose(3);
    EXPECT_EQ(lineup(), " 1* 2 3 | 4") << "the answer would be taken for the first one's";
    showMessage(*server, "现在不行");
    step(16);
    // Box 1 is still chosen from before, so this one tap completes the swap.
    choose(3);
    EXPECT_EQ(lineup(), " 3* 2 1 | 4");
}

TEST_F(LineUp, theFirstPartnerTakesTheSecondPlace)
{
    openTeam();
    // Place 2 is emptied twice, because the partner from place 3 has moved up into it after the
    // first round.
    for (int partners = 2; partners > 0; --partners) {
        choose(2);
        tap("outTeamBt2");
        settle();
    }
    ASSERT_EQ(lineup(), " 1* | 2 3 4");
    choose(3);
    step(1.2);
    EXPECT_EQ(static_cast<Scroller*>(find("teamBigBox"))->scrollX(), 660) << "the heroes on standby come into view";
    // With classes 2, 3 and 4 on standby in boxes 4 to 6, box 5 holds class 3.
    choose(5);
    EXPECT_EQ(lineup(), " 1* 3 | 2 4");
}

TEST_F(LineUp, unknownPlacesCountAsStandby)
{
    enterTown();
    // Places 9 and 5 lie outside 0 to 3. lineup() would leave both heroes out, so the test looks
    // at the boxes.
    push(20011, Value::list({Value::record({{"RoleId", 4}, {"Position", 9}}),
                             Value::record({{"RoleId", 3}, {"Position", 5}})}));
    openTeamWindow();
    settle();
    EXPECT_TRUE(isShown("roleBox4") && isShown("roleBox5"));
    EXPECT_FALSE(isShown("roleInfoBox3"));
}

/// On a slow connection a task's reward, such as a new hero, comes when the window is already open.
TEST_F(LineUp, showsWhatTheHeroesGainMeanwhile)
{
    constexpr int kAssassin = 4005, kLevel = 25;
    openTeam();
    choose(2);
    gain(*server, server->goods(kAssassin));
    setLevel(*server, captain(*server), kLevel);
    settle();
    // One point below the maximum, so that three seconds are enough to recover and the label has
    // to follow the change.
    heroOfClass(1).setNowHp(heroOfClass(1).AllMaxHp() - 1);
    step(3); // he recovers
    EXPECT_TRUE(isShown("roleBox5"));
    EXPECT_EQ(text("lv1"), std::to_string(kLevel));
    EXPECT_EQ(text("hp1"), std::to_string(heroOfClass(1).AllMaxHp()));
    EXPECT_TRUE(isShown("blackBox2")) << "still choosing";
}
