// Who fights: own heroes, and one whom the player hires.
#include "windows/social/employ/Employ.h"
#include "data/Team.h"
#include "SocialTest.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/TipBox.h"
#include "wire/DataSendPack.h"

namespace
{

// The id is ten more than the class, so 11,12,13 in the table below means the own heroes of
// classes 1, 2 and 3.
Value own(int role) { return Value::record({{"RoleId", role}, {"Id", 10 + role}, {"Power", 100}}); }
// The id is free to choose, so that a hired hero can share one with an own hero.
Value lent(int role, int id)
{
    return Value::record({{"RoleId", role},
                          {"Id", id},
                          {"Power", 200},
                          {"IsEmploy", true},
                          {"IsNeedEmploy", true},
                          {"NeedGameMoney", 500}});
}

} // namespace

// The first string keeps a position for each of the three places and leaves those of own heroes
// blank. With 11, the hired 57 and 12 it reads ",57,", the second string reads "11,12", and the
// price is that of the hired hero alone.
TEST(FighterPlaces, tellWhoFightsAndWhatItCosts)
{
    const struct {
        std::vector<Value> picked;
        int takenOut; ///< a place, -1 = none
        const char *hires, *own;
        int price;
        std::vector<int> classes;
    } cases[] = {
        {{own(1), own(2), own(3)}, -1, ",,", "11,12,13", 0, {1, 2, 3}},
        {{own(1), own(2), lent(3, 57)}, -1, ",,57", "11,12", 500, {1, 2, 3}},
        {{own(1), lent(3, 57), own(2)}, -1, ",57,", "11,12", 500, {1, 3, 2}},
        {{own(1), lent(3, 12), own(2)}, 2, ",12,", "11", 500, {1, 3}}, // the hired hero has the same id as an own one
        {{own(1), lent(3, 57), own(2)}, 0, "57,,", ",12", 500, {3, 2}},
        {{lent(3, 57)}, -1, "57,,", "", 500, {3}},
        {{own(1), own(2), lent(3, 57), own(4)}, -1, ",,", "11,12,14", 0, {1, 2, 4}},
        {{own(1)}, 0, ",,", "", 0, {}},
    };
    for (const auto& test : cases) {
        Fighters fighters(3);
        // A fourth hero takes the last place: 14 replaces the hired 57, and the price falls back
        // to 0.
        for (const Value& hero : test.picked) fighters.put(hero);
        // Places count from 0, and those behind move up: without place 0 the hired hero leads and
        // the classes are 3, 2. In the fourth case place 2 is emptied, not the first hero with the
        // id 12.
        if (test.takenOut >= 0) fighters.takeOut(test.takenOut);
        EXPECT_EQ(fighters.roleStr(), test.hires);
        EXPECT_EQ(fighters.myRoleStr(), test.own);
        EXPECT_EQ(fighters.price(), test.price);
        EXPECT_EQ(fighters.classes(), test.classes);
    }
}

class Picker : public SocialTest
{
protected:
    // Reaches the picker through the raid window, as a player does. Membership and power have to
    // be set before this call.
    void openRaid()
    {
        openRaidWindow();
        settle();
        step(0.4);
        press("raidBg3");
        press("raidRoom3_1");
        ASSERT_TRUE(Common::employWin);
        server->clearRequests();
    }
    // Leaves out class 1, the class of the own hero who stays in the line-up. Among equal prices
    // the first offer wins, and without a suitable offer the result is absent.
    Value cheapest()
    {
        Value best;
        for (const Value& offer : list("employList").collection()->list())
            if (offer["RoleId"].toInt() != 1 &&
                (best.isAbsent() || offer["NeedGameMoney"].toInt() < best["NeedGameMoney"].toInt()))
                best = offer;
        return best;
    }
};

TEST_F(Picker, leadsHiredAndOwnHeroesIntoADungeon)
{
    server->habits = {};
    enterTown();
    enterGuild();
    Common::userPower = 99999;
    openRaid();
    look("employ_own");
    // Both own heroes are taken out, which frees places for the hired one.
    press("employRole3");
    press("employRole2");
    press("mercenaryLabel");
    look("employ_hire");
    Value hired = cheapest();
    tapRow(list("employList"), "Id", hired["Id"]);
    tapRow(list("employList"), "Id", hired["Id"]);
    EXPECT_FALSE(isShown("employFont2")) << "he was deselected";
    tapRow(list("employList"), "Id", hired["Id"]);
    EXPECT_TRUE(isShown("employFont2"));
    look("employ_hired");
    int gold = Common::gameMoney;
    press("fightBt");
    ASSERT_TRUE(Common::tipBoxWin) << "his price";
    look("employ_price");
    // Nothing may be sent while the price is only being asked. The request goes out with the
    // confirmation.
    EXPECT_EQ(sent(11900), "");
    press("enterBt1");
    // The hired hero stands in the second place, behind the own hero 11, so his id has a comma on
    // either side.
    EXPECT_EQ(sent(11900), "11911 21|1|," + hired["Id"].toText() + ",|11; ");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_LT(Common::gameMoney, gold);
    EXPECT_FALSE(Common::employWin);
    look("employ_fight");
    EXPECT_EQ(leader()._roleId, 1);
}

TEST_F(Picker, listsTheHeroesForHireAtANewLevel)
{
    enterTown();
    enterGuild();
    openRaid();
    press("mercenaryLabel");
    int before = (*list("employList").collection())[0]["Lv"].toInt();
    // The level rises on the server while the list is open, so the offers must be renewed without
    // a press.
    setLevel(*server, captain(*server), 30);
    settle();
    step(0.1);
    settle();
    EXPECT_GT((*list("employList").collection())[0]["Lv"].toInt(), before);
}

TEST_F(Picker, aRefusalKeepsTheLineUp)
{
    enterTown();
    enterGuild();
    Common::userPower = 99999;
    // Read before the picker opens, because choosing heroes there changes the line-up.
    std::string before = strByRoleList();
    openRaid();
    press("employRole1");
    server->reply(11911, -1);
    press("fightBt");
    // Hero 11 was taken out, so 12 and 13 are sent, and the refusal must bring him back.
    EXPECT_EQ(sent(11900), "11911 21|1|,,|12,13; ");
    EXPECT_EQ(strByRoleList(), before) << "refused";
    EXPECT_TRUE(Common::isNeedBackUpMyTeam);
}

TEST_F(Picker, closesWithTheDungeonThatItWasOpenedFor)
{
    enterTown();
    enterGuild();
    Common::userPower = 99999;
    openRaid();
    constexpr int kGoldRun = 3;
    // kGoldRun is a compile-time constant, so the lambda can use it without a capture.
    follow([] { openRaidWindow(kGoldRun); }); // on the way to get gold for a hero
    EXPECT_TRUE(Common::raidWin);
    EXPECT_FALSE(Common::employWin);
}

TEST_F(Picker, oneFighterAttacksACheckpoint)
{
    enterTown();
    enterGuild();
    DataSendPack::SendData(13021, 2, 15, "醉花堂");
    settle();
    openEmployWindow(Employ::SPECIAL, 1);
    Common::employWin->setPlayerName("守关人");
    settle();
    step(0.4);
    // Nobody is chosen yet, so the press gives a hint instead of a request.
    press("fightBt");
    EXPECT_EQ(toast(), "请选择出战英雄");
    press("myRole2");
    look("employ_checkpoint");
    server->clearRequests();
    press("fightBt");
    // 12 is the own hero of class 2, who was pressed just before.
    EXPECT_EQ(sent(18000), "18003 12|0|1; ");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    look("employ_duel");
    EXPECT_EQ(leader()._roleId, 2);
}

TEST_F(Picker, aReconnectLeavesTheChoiceToThePlayer)
{
    enterTown();
    enterGuild();
    DataSendPack::SendData(13021, 2, 15, "醉花堂");
    // Has to be set before the window opens, since the proposal is made then.
    Common::guileObj.set("RoleId", 2);
    openEmployWindow(Employ::SPECIAL, 1);
    settle();
    step(0.4);
    server->clearRequests();
    press("employRole2"); // he was proposed because he fought last
    server->drop();
    settle();
    step(0.1);
    press("confirm");
    // The window asks for its data again after the reconnect, and this answer must not propose the
    // deselected hero a second time.
    ASSERT_EQ(sent(18000), "18000; 18001; ");
    server->clearRequests();
    press("fightBt");
    EXPECT_EQ(sent(18000), "") << "nobody is chosen";
}
