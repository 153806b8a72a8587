// The rooms of a dungeon: which may be entered, and what happens when the attempts are used up.
#include "windows/adventure/raid/Raid.h"
#include "AdventureTest.h"
#include "battle/Jobs.h"
#include "data/RoleObj.h"
#include "kit/Ask.h"
#include "platform/base/Log.h"
#include "server/State.h"
#include "windows/goals/Guide.h"
#include "windows/TipBox.h"
#include "wire/ClientSocket.h"

// Drives the dungeon window with scripted server answers and simulated taps, then compares the
// requests sent in block 119 with the expected text. An answer has to be prepared before the tap
// that asks for it, because the window works from what the server says at that moment. openExp
// does this for the exp dungeon and clears the request log last, so that a test sees just what it
// causes itself. Power, crystals, open windows and the running fight live in the globals of
// Common, so tests that loop over several cases close their windows between rows.
class RaidRooms : public AdventureTest
{
protected:
    /// Opens the exp dungeon with this many used attempts and cleared difficulties.
    void openExp(int used, int cleared)
    {
        // Opening the window asks 11900; it is the press on raidBg3 below that asks 11910 and
        // receives this record.
        server->reply(11910, Value::record({{"NowHitNum", used}, {"MaxHitNum", 2}, {"Hard", cleared}}));
        openRaidWindow();
        settle();
        step(0.4);
        press("raidBg3");
        server->clearRequests();
    }
};

TEST_F(RaidRooms, openWithEnoughPowerAndAttemptsAfterTheRoomBefore)
{
    // With one difficulty cleared, room 2 is the next one and room 3 is still locked, whatever the
    // power. Room 2 needs 2700: at 2700 the request goes out, at 2699 the power hint and the tip
    // box appear instead. With 2 of 2 attempts used, even the cleared room 1 sends nothing.
    const struct {
        int used, cleared, power, room;
        const char* asked;
        bool tellsPower, asksForMore;
    } cases[] = {
        {0, 1, 2700, 2, "11911 21|2|,,,|", false, false},
        {0, 1, 2699, 2, "", true, true},
        {0, 1, 9999, 3, "", true, false},
        {2, 1, 9999, 1, "", false, false},
        {0, 6, 99999, 6, "11911 21|6|,,,|", false, false},
    };
    enterTown();
    // Refused, so that no fight begins and the next row can open the window again.
    server->reply(11911, -3);
    for (const auto& test : cases) {
        openExp(test.used, test.cleared);
        Common::userPower = test.power;
        press("raidRoom3_" + std::to_string(test.room));
        // An empty prefix matches every string, so the rows that expect no request depend on the
        // comparison of emptiness that follows.
        EXPECT_TRUE(asked(119).starts_with(test.asked)) << asked(119);
        EXPECT_EQ(asked(119).empty(), !*test.asked);
        readViewsAgain(); // as after a reconnect
        step(0.4);
        settle();
        EXPECT_EQ(isShown("ExppowerConditionsImg"), test.tellsPower) << test.room;
        EXPECT_EQ(bool(Common::tipBoxWin), test.asksForMore);
        if (Common::tipBoxWin) Common::tipBoxWin.window()->closeWin();
        main->closeAllWinodws();
    }
}

TEST_F(RaidRooms, aLateAnswerStartsTheRequestedFight)
{
    enterTown();
    openExp(0, 0);
    Common::userPower = 99999;
    // The taps below are spread over 0.4 s, so the answer for the exp room arrives when the player
    // has already gone back and opened the other dungeon. The fight must still be the one he asked
    // for.
    server->delay(700ms);
    tap("raidRoom3_1");
    step(0.05);
    tap("backBt3");
    step(0.35);
    tap("raidBg4");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_EQ(Common::fight.kind, BattleKind::ExpRaid);
}

TEST_F(RaidRooms, moreAttemptsCostCrystals)
{
    enterTown();
    openExp(2, 1);
    press("refreshBt3");
    look("raid_price");
    // One crystal less than the price of 20.
    Common::money = 19;
    press("enterBt1");
    // 21|1 asks for the price and 21|0 buys. With 19 crystals the confirmation sends nothing more
    // and opens the guide window instead.
    EXPECT_EQ(asked(119), "11920 21|1; ");
    ASSERT_TRUE(Common::guideWin) << "not enough crystals";
    Common::guideWin.window()->closeWin();
    Common::money = 20;
    press("refreshBt3");
    press("enterBt1");
    // The log was not cleared in between, so its first entry belongs to the attempt with 19
    // crystals.
    EXPECT_EQ(asked(119), "11920 21|1; 11920 21|1; 11920 21|0; ");
    // The two used attempts existed just in the scripted answer. The server itself has counted
    // none, so the daily 2 and the bought one make 3.
    EXPECT_EQ(text("raidTime3"), "3") << "nobody has fought here today";

    press("backBt3");
    // All 3 attempts are used according to this answer, but not in the server's own count: after
    // the purchase the hero has 3 + 1 = 4.
    server->reply(11926, Value::record({{"NowHitNum", 3}, {"MaxHitNum", 3}}));
    press("raidBg2");
    server->clearRequests();
    press("buyRoleRaidBt");
    press("enterBt1");
    EXPECT_EQ(asked(119), "11927 1|1; 11927 1|0; ");
    EXPECT_EQ(text("roleRaidTime"), "4");
}

TEST_F(RaidRooms, attemptsThatComeAtMidnightAreNotPaidFor)
{
    enterTown();
    int crystals = Common::money;
    // The columns are the server's counter for today, the dungeon, its button for more attempts
    // and the text with the attempts left. A count of 3 uses up both dungeons, which allow 2 and 3
    // a day.
    for (auto [counter, dungeon, buy, left] : {std::array{"Raid 21", "raidBg3", "refreshBt3", "raidTime3"},
                                               {"Raid 9 1", "raidBg2", "buyRoleRaidBt", "roleRaidTime"}}) {
        countToday(*server, counter, 3);
        openRaidWindow();
        settle();
        step(0.4);
        press(dungeon);
        press(buy);
        // A whole day, so that midnight passes while the price is on the screen, whatever the hour
        // at which the test starts.
        Clock::step(24 * 3600e3);
        // The capture copies the structured binding into a variable of its own, since not every
        // compiler lets a lambda capture a binding directly.
        ASSERT_TRUE(wait([&, left = left] { return text(left) != "0"; }));
        step(2); // after a stall touches are ignored for a moment
        // This would have confirmed the purchase. With attempts available again, no box may remain
        // and no crystals may be taken.
        press("enterBt1");
        EXPECT_FALSE(Common::tipBoxWin);
        EXPECT_EQ(Common::money, crystals) << dungeon;
        main->closeAllWinodws();
    }
}

TEST_F(RaidRooms, refusedPurchasesShowTheReasonAndLockNoRoom)
{
    enterTown();
    server->reply(11920, -1);
    openExp(2, 1);
    std::string log;
    setLogSink([&](const std::string& line) { log += line; });
    // Takes the log and empties it in one step, so that each call judges just the lines written
    // since the one before.
    auto isTold = [&] { return std::exchange(log, {}).find("提示：") != std::string::npos; };
    press("refreshBt3");
    EXPECT_TRUE(isTold());
    // The server grants attempts unasked: 0 of 3 used gives 3 left. Room 2 can then be requested,
    // which shows that the refused purchase left nothing locked.
    push(11924, Value::record({{"NowHitNum", 0}, {"MaxHitNum", 3}}));
    EXPECT_EQ(text("raidTime3"), "3");
    Common::userPower = 9999;
    server->clearRequests();
    press("raidRoom3_2");
    EXPECT_TRUE(asked(119).starts_with("11911 21|2")) << "as open as before";
    main->closeAllWinodws();

    openExp(0, 1);
    press("backBt3");
    server->reply(11926, Value::record({{"NowHitNum", 3}, {"MaxHitNum", 3}}));
    // This request is refused inside a record, by a negative Result, and not by a bare number as
    // 11920 above.
    server->reply(11927, Value::record({{"Result", -2}, {"Obj", 0}}));
    press("raidBg2");
    // Opening the dungeon may have written lines too; they must not count as the reason for the
    // refusal.
    log.clear();
    press("buyRoleRaidBt");
    EXPECT_TRUE(isTold());
    // The sink refers to the local string, so it has to be removed before the string is destroyed.
    setLogSink({});
}

TEST_F(RaidRooms, whoTapsTwiceOnADungeonLooksAtItFirst)
{
    enterTown();
    openRaidWindow();
    settle();
    step(0.4);
    // The place is computed before the first tap and kept, so that the second tap, 0.2 s later,
    // hits the same point although other controls have appeared there. An 11911 in the log would
    // mean that it had started a fight.
    _tapped = find("raidBg3")->toScreen({94, 130}); // where its first room will appear
    for (int i = 0; i < 2; ++i) {
        tapAgain();
        step(0.2);
    }
    EXPECT_EQ(asked(119), "11900; 11910 21; ");
}

TEST_F(RaidRooms, onASlowLineOneTrialAtATimeIsBegunOrPaid)
{
    server->player.set("VipLv", 9);
    enterTown();
    // With the first trial cleared, the second one is open too, so what holds back its request is
    // the pending one alone.
    featureState(*server, "Dungeons").set("Hard 9 1", 1);
    openRaidWindow();
    settle();
    step(0.4);
    press("raidBg2");
    server->clearRequests();
    server->reply(11925, -3);
    // Both taps fall within the 600 ms in which the first request is unanswered, so just 1|41 is
    // sent. After a full second the refusal has arrived and the second trial can be requested.
    server->delay(600ms);
    for (const char* room : {"enterRaidBt1", "enterRaidBt2"}) tap(room);
    step(1);
    EXPECT_EQ(asked(119), "11925 1|41; ");
    tap("enterRaidBt2");
    step(1);
    EXPECT_EQ(asked(119), "11925 1|41; 11925 2|51; ");

    today(*server).set("Raid 9 1", 3);
    // Turning to the next hero and back shows the first one again, now with his attempts used up.
    // The second after each turn outlasts the delay of 600 ms.
    for (const char* turn : {"nextBt", "frontBt"}) tap(turn), step(1);
    tap("buyRoleRaidBt");
    // The hero changes while the price is still on its way.
    tap("nextBt");
    step(1);
    EXPECT_FALSE(Common::tipBoxWin) << "the price was for the hero before";
}

TEST_F(RaidRooms, eachHeroHasHisOwnAttempts)
{
    enterTown();
    server->habits = Habits("lean"); // leaves out what is 0
    today(*server).set("Raid 9 1", 3);
    openRaidWindow();
    settle();
    step(0.4);
    press("raidBg2");
    EXPECT_EQ(text("roleRaidTime"), "0");
    press("nextBt");
    // The answer for the second hero lacks his count because it is 0. If the first hero's 3 were
    // kept, the text would be 0 here.
    EXPECT_EQ(text("roleRaidTime"), "3");
}

TEST_F(RaidRooms, usedAttemptsStayUsedIfTheServerDoesntRepeatThem)
{
    enterTown();
    openExp(1, 0);
    EXPECT_EQ(text("raidTime3"), "1");
    // The used count is missing from this answer. Read as 0 it would give 2 attempts left; the
    // known 1 of 2 has to stay.
    server->reply(11910, Value::record({{"MaxHitNum", 2}}));
    readViewsAgain(); // as after a reconnect
    step(0.4);
    settle();
    EXPECT_EQ(text("raidTime3"), "1");
}

TEST_F(RaidRooms, aTrialThatWasLeftCanBeBegunAgain)
{
    enterTown();
    auto begin = [&] {
        openRaidWindow();
        settle();
        step(0.4);
        press("raidBg2");
        press("enterRaidBt1");
        // Also confirms the alert of a lost connection, which the second call meets on its way to
        // the street.
        return wait([&] {
            if (Common::socketConn->isAlertTip() && isShown("confirm")) press("confirm");
            return inStreet() && Common::isCityOut;
        });
    };
    Common::journey = {.street = 5, .target = 504}; // he was on his way to a talk
    ASSERT_TRUE(begin());
    EXPECT_FALSE(Common::bigMapWin) << "that would lead on there";
    press("outRaidBt");
    tap("enterBt1");
    settle();
    step(1.5); // long enough for the fight to begin
    EXPECT_FALSE(Common::battleWin);
    press("btn_raidBackCityBt");
    ASSERT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
    // The second trial follows one that was left before its fight, so anything remaining from the
    // first would disturb it here.
    server->cut(10609, GameServer::Cut::Before); // the connection is lost on the way to the street
    ASSERT_TRUE(begin());
    server->drop(); // and again before the fight begins
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    step(2);
    press("confirm");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    // The hero fights a trial alone. If the reconnect set up the fight twice, there would be more
    // than one.
    EXPECT_EQ(battle()._myArmyArr.size(), 1);
}

TEST_F(RaidRooms, whoLeavesATrialGetsHomeWithoutAReport)
{
    enterTown();
    openRaidWindow();
    settle();
    step(0.4);
    press("raidBg2");
    press("enterRaidBt1");
    ASSERT_TRUE(wait([&] { return inStreet() && Common::isCityOut; }));
    server->cut(19002, GameServer::Cut::After); // counted, but the report is lost
    press("outRaidBt");
    tap("enterBt1");
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    // The repeated request gets no answer at all, so the way home must not depend on one.
    server->reply(19002, Value());
    press("confirm");
    EXPECT_TRUE(wait([&] { return inStreet() && !Common::isCityOut; }));
}

TEST_F(RaidRooms, whoTakesTheLeadInADungeonStaysCaptain)
{
    enterTown();
    openRaidWindow();
    settle();
    step(0.4);
    press("raidBg3");
    press("raidRoom3_1");
    ASSERT_TRUE(wait([&] { return isOn(); }));
    battle().jobs->partners.changeLeader(2);
    fightToTheEnd();
    // The change made during the fight has to reach both the client's list of heroes and the
    // server's record.
    EXPECT_TRUE(Common::roleInfoList[2]->IsHead);
    EXPECT_EQ(captain(*server)["RoleId"].toInt(), 2) << "also at the next login";
}

TEST_F(RaidRooms, theCarouselFollowsTheFinger)
{
    enterTown();
    openRaidWindow();
    settle();
    step(0.4);
    press("raidBg2");
    server->clearRequests();
    Point at = find("roleRaidList")->toScreen({200, 180});
    touch(TouchPhase::Began, at);
    // Ten moves of 22 pixels in 0.2 s make a drag of 220 to the left, which has to turn the list
    // by exactly one hero and ask for him once.
    for (int i = 1; i <= 10; ++i) {
        touch(TouchPhase::Moved, {at.x - 22.0 * i, at.y});
        step(0.02);
    }
    touch(TouchPhase::Ended, {at.x - 220, at.y});
    step(1);
    settle();
    EXPECT_EQ(asked(119), "11926 2; ");
    EXPECT_TRUE(find("roleTitle2"));
    // From hero 2 this leads to hero 3, and the two steps back lead to hero 1. The pauses let a
    // turn end before the next press.
    press("nextBt");
    step(1);
    press("frontBt");
    step(1);
    press("frontBt");
    step(1);
    server->clearRequests();
    press("frontBt"); // there is none before the first
    EXPECT_EQ(asked(119), "");
    EXPECT_TRUE(find("roleTitle1"));
}
