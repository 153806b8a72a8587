// Heroes hired from other players really fight, and so do own heroes picked from outside the line-up.
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "battle/report/LeaveFight.h"
#include "city/City.h"
#include "data/RoleObj.h"
#include "data/Rules.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"
#include "kit/Ask.h"
#include "server/State.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>
#include <set>

// Sends hired heroes into raids, a guild checkpoint and a team fight, and checks who fights, who
// leads and what becomes of the player's own heroes. Some tests send their choice of heroes first,
// because the fight is set up from it when it opens, then let fighters() play and compare the
// classes it saw. Others open the fight themselves, change leaders, HP, levels or the guild, and
// look at the own heroes again after leaving.
class HiredHeroes : public FightTest
{
protected:
    void SetUp() override
    {
        FightTest::SetUp();
        enterTown();
        // The player now belongs to guild 0, so guilds(*server)[1] in the checkpoint test is a
        // foreign guild.
        joinGuild(*server, guilds(*server)[0]);
        settle();
    }
    /// The id of a hero of this class who can be hired.
    int offer(int role)
    {
        Value offers;
        // The callback writes into the local variable by reference, so settle() has to bring the
        // answer before the list is read and goes out of scope.
        ask(Common::cityWin.get(), 18000, {}, [&](const Value& list) { offers = list; });
        settle();
        return ::find(offers, "RoleId", role)["Id"].toInt();
    }
    template <class... Fields> void send(int code, const Fields&... fields)
    {
        DataSendPack::SendData(code, fields...);
        settle();
    }
    /// The classes of the fighters on the player's side who have hurt somebody after a while.
    std::string fighters(int kind)
    {
        openFight(kind);
        EXPECT_TRUE(wait([&] { return isOn(); }));
        health = leader().maxHp;
        EXPECT_EQ(heroOf(leader()._roleId)->AllMaxHp(), health) << "his HP bar";
        if (kind != BattleKind::GuildChallenge) battle().automatic();
        std::set<int> classes;
        for (int i = 0; i < 1500 && inFight() && !battle().isBattleOver(); ++i) {
            // Without auto-battle the leader has to be brought near his foe by hand, and the skill
            // is pressed only while approach() returns less than 120 to either side.
            if (kind == BattleKind::GuildChallenge && std::abs(approach()) < 120) press("skillBt1");
            if (!inFight()) break;
            // A hero counts once an enemy holds a record of him with hate above 0. The set gathers
            // them after each frame, so those hated by enemies who have since left the array stay
            // in it.
            for (const HeroClip* foe : battle()._enemyArmyArr)
                for (const auto& record : foe->_targetObjArr)
                    if (record->_hate > 0 && record->_target && record->_target->isHero())
                        classes.insert(record->_target->_roleId);
            step();
        }
        steer(0);
        look(fmt::format("hired_{}", kind));
        std::string all;
        // The set is sorted, so classes 5, 1 and 4 give "145" in whatever order they struck.
        // Without a separator this is unambiguous only for classes of one digit.
        for (int role : classes) all += std::to_string(role);
        return all;
    }
    int health = 0; ///< the leader's maximum HP
};

TEST_F(HiredHeroes, defendTheTown)
{
    send(11911, 21, 1, fmt::format(",{},", offer(5)), "11,14"); // 14 is on standby in the line-up
    EXPECT_EQ(fighters(BattleKind::ExpRaid), "145");
}

TEST_F(HiredHeroes, canLeadAndBeHealed)
{
    send(11911, 21, 1, fmt::format(",{},", offer(2)), "11,14");
    openFight(BattleKind::ExpRaid);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    // From here the hired hero leads, and heroOf(2) stands for him: its HP has to follow the
    // leader's. After the fight the same call has to find the player's own hero of class 2.
    battle().jobs->partners.changeLeader(2);
    leader().setNowHp(leader().maxHp / 2);
    EXPECT_EQ(heroOf(2)->NowHp(), leader().nowHp()) << "his HP bar";
    tap("hpImg");
    settle();
    EXPECT_EQ(leader().nowHp(), leader().maxHp);
    // He leaves with 1 HP, so the last check would notice if his HP were written to the own hero.
    leader().setNowHp(1);
    battle::leaveFight(battle::Destination::Home);
    EXPECT_EQ(heroOf(2)->NowHp(), heroOf(2)->AllMaxHp()) << "the hero who stayed at home has lost nothing";
}

TEST_F(HiredHeroes, fightInTheMaterialDungeon)
{
    send(11913, 22, 1, fmt::format(",,{}", offer(2)), "14,13");
    EXPECT_EQ(fighters(BattleKind::MaterialRaid), "234");
    EXPECT_EQ(leader()._roleId, 4);
}

TEST_F(HiredHeroes, canBeOfAClassThatThePlayerLacks)
{
    ASSERT_FALSE(heroOf(5));
    // The hired hero takes the first place, which the list of own heroes leaves empty, and so he
    // leads; the portrait confirms it below.
    send(11913, 22, 1, fmt::format("{},,", offer(5)), ",14");
    EXPECT_EQ(fighters(BattleKind::MaterialRaid), "45");
    EXPECT_EQ(Common::mainUIWin->_bigHeadPic->data.toInt(), 5);
    battle::leaveFight(battle::Destination::Home);
    // During the fight heroOf(5) did find the hired leader, since fighters() compared his HP.
    // Leaving has to take him out again.
    EXPECT_FALSE(heroOf(5));
}

TEST_F(HiredHeroes, attackAGuildCheckpoint)
{
    send(13021, guilds(*server)[1]["Id"]);
    send(18003, offer(2), 1, 1);
    EXPECT_EQ(fighters(BattleKind::GuildChallenge), "2");
    EXPECT_GT(health, 10000) << "a duelist has many times his HP";
}

/// A duel multiplies the HP of all heroes.
TEST_F(HiredHeroes, aCheckpointDoesNotHurtThoseWhoStayAtHome)
{
    openFight(BattleKind::GuildChallenge);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    battle::leaveFight(battle::Destination::Home);
    EXPECT_EQ(heroOf(4)->NowHp(), heroOf(4)->AllMaxHp());
}

TEST_F(HiredHeroes, ownHeroesKeepALevelGainedDuringTheFight)
{
    openFight(BattleKind::ExpRaid);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    // A copy, so the level rises in the pushed message while the server's own record keeps the old
    // one.
    Value hero = heroOfClass(*server, 1).copy();
    hero.set("Lv", hero["Lv"].toInt() + 1);
    push(20011, Value::list({hero}));
    battle::leaveFight(battle::Destination::Home);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    // Putting the own heroes back after the fight must not return them to the level at which they
    // went in.
    EXPECT_EQ(heroOf(1)->Lv, hero["Lv"].toInt());
}

TEST_F(HiredHeroes, leavingTheGuildDuringTheFightKeepsTheLineUp)
{
    openFight(BattleKind::ExpRaid);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    leaveGuild(*server);
    settle();
    battle().jobs->partners.changeLeader(2);
    battle::leaveFight(battle::Destination::Home);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    for (const RoleObj* hero : ::team())
        EXPECT_EQ(hero->Position, heroOfClass(*server, hero->RoleId)["Position"].toInt()) << hero->RoleId;
}

TEST_F(HiredHeroes, aLevelGainedBesideThemStillOpensFunctions)
{
    constexpr int kMaze = 22, kLevel = 14;
    // Pushes the heroes at the given level without touching the server's own list. Each pass can
    // therefore start again at 13 and cross 14 during the fight.
    auto rise = [&](const Value& heroes, int level) {
        Value risen = heroes.copy();
        for (const Value& hero : risen) hero.set("Lv", level);
        push(20011, risen);
    };
    for (int role : {1, 2}) { // in the captain's place, and beside him
        rise(server->player["RoleList"], kLevel - 1);
        // Emptied, or else the button from the first pass would satisfy the check in the second.
        Common::buttonList = Value::list();
        send(11911, 21, 1, fmt::format(",{},", offer(role)), "11,14");
        openFight(BattleKind::ExpRaid);
        ASSERT_TRUE(wait([&] { return inFight(); }));
        rise(Value::list({heroOfClass(*server, 1)}), kLevel);
        EXPECT_TRUE(isHaveButton(kMaze)) << role;
        battle::leaveFight(battle::Destination::Home);
        ASSERT_TRUE(wait([&] { return inStreet(); }));
    }
}

/// A hired hero who leads his own team only follows here; otherwise he would wait to be steered.
TEST_F(HiredHeroes, followThePlayersLeader)
{
    openFight(BattleKind::TeamRaid);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    // The leader's own data under another id and user gives a valid fighter who belongs to
    // somebody else.
    Value fellow = ::find(battle()._battleInfo["Infos"], "Id", leader()._id).copy();
    fellow.merge(Value::record({{"Id", 99}, {"UserId", 77}, {"Position", 2}}));
    HeroClip* army = battle().jobs->spawning.addSingleRoleNpc(fellow, 80);
    ASSERT_TRUE(army);
    EXPECT_FALSE(army->_isLeader || battle().isUserControl(*army));
    battle().jobs->deaths.delArmy(army);
    EXPECT_EQ(battle()._myDeadArmy.size(), 1) << "combos still count him";
}

TEST_F(HiredHeroes, fightInTheGuildRaid)
{
    send(13602, offer(5), 1);
    send(13602, offer(4), 2);
    send(13603);
    // Classes 5 and 4 are the two hired heroes, and 1 is the player's own.
    EXPECT_EQ(fighters(BattleKind::TeamRaid), "145");
}
