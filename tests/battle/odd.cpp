// Fights in which the server refuses, doesn't answer or sends impossible data. Each fight goes on or leads home.
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "battle/report/TeamBattleReport.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kit/NumLabel.h"
#include "server/Features.h"

#include <fmt/format.h>

// A test here enters a fight with open or openDuel, lets the server misbehave, and often ends with
// isHome, which asks for a town that can be used again.
class OddFights : public FightTest
{
protected:
    // It has to return void, because ASSERT_TRUE leaves the function with a plain return.
    void open(int kind)
    {
        enterTown();
        openFight(kind);
        ASSERT_TRUE(wait([&] { return inFight(); }));
    }
    /// A fight of the player's warrior against another one.
    static Value duel(int kind, const Value& foe)
    {
        // Builds one side of the duel. The two sides differ in id, camp and user; the rest is the
        // same, so neither is stronger unless a test makes it so.
        auto army = [](int id, int camps, int user) {
            return Value::record({{"Id", id},
                                  {"RoleId", 1},
                                  {"FashionId", 1},
                                  {"Camps", camps},
                                  {"UserId", user},
                                  {"HeroId", 9},
                                  {"IsHead", true},
                                  {"Position", 1},
                                  {"MaxHp", 500},
                                  {"MaxMp", 50},
                                  {"RoleSpeed", 6},
                                  {"Weight", 100},
                                  {"SkillInfos", Value::list()}});
        };
        // The fields of foe replace the defaults and the others stay: {"Position", 0} changes the
        // position alone.
        Value other = army(1001, 2, 77);
        other.merge(foe);
        return Value::record({{"BattleId", 1},
                              {"BattleType", kind},
                              {"UserCamps", 1},
                              {"NowPic", "npc_2"},
                              {"NowSkillPic", "npc_2"},
                              {"Infos", Value::list({army(1, 1, Common::userId), other})}});
    }
    void openDuel(int kind, const Value& foe)
    {
        // The record has to be in place before the fight is opened, since opening it sends the
        // request that this answers.
        server->reply(10200, duel(kind, foe));
        openFight(kind);
    }
    bool isHome()
    {
        // The wait comes first, so the rest is looked at when the street is there. A street alone
        // wouldn't do: the fight and its report must be gone and the joystick must take touches.
        return wait([&] { return inStreet(); }) && !Common::fight && !Common::battleReportWin &&
               Common::mainUIWin->_joystick->touchable();
    }
    /// The server refuses the request with a status, then only with a text, and agrees the third time.
    void expectAskedAgain(int code, const std::function<void()>& ask)
    {
        // The money is compared at the start of each round, so neither refusal may have cost
        // anything. What the third answer costs is left to the caller, as nothing is compared
        // after it.
        int had = Common::money;
        for (const Value& status : {Value(-1), Value(), Value(0)}) {
            EXPECT_EQ(Common::money, had);
            server->reply(code, status);
            // Without this the request of the round before would be counted, and ask would not be
            // called again.
            server->clearRequests();
            // The control may not be ready at once, so ask is repeated until a request has reached
            // the server, and no longer.
            ASSERT_TRUE(wait([&] {
                if (!timesAsked(code)) ask();
                settle();
                return timesAsked(code) > 0;
            }));
            step(0.5);
            // An absent status means that the server doesn't answer the request itself. This text
            // is then the one sign of the refusal.
            if (status.isAbsent()) push(20001, "现在不行");
        }
    }
};

TEST_F(OddFights, aRefusedWaveIsNoVictoryAndEndsTheFight)
{
    enterTown();
    enterStage();
    // The refusal waits for the request that follows the first wave, and auto-battle brings the
    // fight there without any steering.
    server->reply(10257, -1);
    press("automaticBt");
    ASSERT_TRUE(wait([&] { return timesAsked(10257) > 0; }));
    // After 20 seconds the fight is still open, so the refusal alone doesn't close it. The empty
    // wave that is offered next does.
    step(20);
    EXPECT_TRUE(Common::battleWin);
    server->reply(10257, Value::record({{"NowRound", 1}, {"Infos", Value::list()}})); // without fighters
    EXPECT_TRUE(wait([&] { return !Common::battleWin; }));
    // No 19002 was sent, so the end wasn't passed off as a victory.
    EXPECT_EQ(timesAsked(19002), 0);
}

TEST_F(OddFights, whoIsListedAgainWithTheNextWaveDoesntComeTwice)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    int foes = battle()._enemyArmyArr.size();
    // A copy, since the round is changed in it. It lists the same fighters with the same ids as
    // the wave that is being fought.
    Value wave = battle()._battleInfo.copy();
    wave.set("NowRound", 1);
    Ref<HeroClip> foe = battle()._enemyArmyArr.first();
    // Three states are set up before the wave comes: hero 2 has fallen and is in _myDeadArmy, hero
    // 3 and the enemy are dead but still falling, and the leader lives.
    kill(*foe, *fighter(2));
    ASSERT_TRUE(wait([&] { return battle()._myDeadArmy.size() == 1; }));
    kill(*foe, *fighter(3));
    kill(leader(), *foe);
    ASSERT_TRUE(foe->_isDead && battle()._enemyArmyArr.has(foe));
    push(10257, wave);
    auto lives = [](const HeroClip& army) { return !army._isDead; };
    EXPECT_EQ(battle()._myArmyArr.count(lives), 1) << "no fallen hero rises, nor does one who still falls";
    // With three enemies, two would still live and must not be doubled, while the third is dying
    // and a newcomer takes his id, which makes three again.
    EXPECT_EQ(battle()._enemyArmyArr.count(lives), foes) << "a newcomer may have the id of one who is just dying";
}

TEST_F(OddFights, anyMonsterMayBeABossAndHasAHeadForItsBar)
{
    open(BattleKind::Maze);
    // Goes through every monster that the server knows and asks for its picture by name; a key of
    // 12 would ask for boss12.
    for (const std::string& role : server->data("fights")["monsters"].keys())
        EXPECT_TRUE(battle().selectResByName("boss" + role)) << role;
}

TEST_F(OddFights, aTeamRaidWithOneWaveGoesOnWhenTheTimeIsUp)
{
    // Index 1 is the second wave. It is taken out of the server's own data before the fight is
    // opened, so the record that the client gets has no wave to follow.
    for (const Value& difficulty : server->data("fights")["kinds"]["17"]["Numbers"]) difficulty["Waves"].removeAt(1);
    open(BattleKind::TeamRaid);
    battle().jobs->pauses.removeEmeyLister();
    // 1500 steps of 0.1 make 150 seconds, which is meant to outlast the time limit. The loop ends
    // early if the fight closes, and the check below then fails.
    for (int i = 0; i < 1500 && Common::battleWin; ++i) {
        for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(foe->maxHp); // the boss never falls
        step(0.1);
        settle();
    }
    EXPECT_TRUE(Common::battleWin);
    EXPECT_EQ(timesAsked(10257), 0) << "there is no other wave to request";
}

/// A refusal has a status, or comes only as a text.
TEST_F(OddFights, aRefusedStartIsForgotten)
{
    // Pairs each kind with the request that starts it. The first three share 10200, the others
    // have one of their own.
    constexpr std::pair<int, int> kStarts[] = {{BattleKind::ExpRaid, 10200}, {BattleKind::MaterialRaid, 10200},
                                               {BattleKind::Arena, 10200},   {BattleKind::Street, 10202},
                                               {BattleKind::Story, 10203},   {BattleKind::Invasion, 10204}};
    enterTown();
    // Six kinds with two refusals each make twelve tries in one session. If one of them left
    // anything behind, the next could not start.
    for (auto [kind, code] : kStarts)
        for (const Value& status : {Value(-1), Value()}) {
            SCOPED_TRACE(fmt::format("kind {}, status {}", kind, status.toInt()));
            server->reply(code, status);
            server->clearRequests();
            openFight(kind);
            // The code is copied into the lambda under its own name, because not every compiler
            // lets a lambda capture a structured binding by reference.
            ASSERT_TRUE(wait([&, code = code] { return timesAsked(code) > 0; }));
            if (status.isAbsent()) push(20001, "现在不行");
            EXPECT_TRUE(isHome());
        }
}

TEST_F(OddFights, aRefusedPotionHealsNobody)
{
    enterTown();
    enterStage();
    battle().jobs->pauses.removeEmeyLister();
    // The answer that agrees is a text made of the item and the hero's id, such as 28,1 for a hero
    // with id 1.
    std::string drunk = fmt::format("28,{}", leader()._id);
    for (const Value& answer : {Value(-1), Value(), Value(drunk)}) {
        server->reply(10256, answer);
        leader().setNowHp(leader().maxHp / 2);
        press("hpImg"), step(0.1);
        if (answer.isAbsent()) push(20001, "现在不行");
        step(16), settle();
        // Of the three answers the last is the one that is a text, so isText is at the same time
        // the expected result: no, no, yes.
        EXPECT_EQ(leader().nowHp() == leader().maxHp, answer.isText()) << answer.toText();
    }
}

TEST_F(OddFights, aPotionWhoseAnswerIsLostWithTheLineHeals)
{
    enterTown();
    enterStage();
    battle().jobs->pauses.removeEmeyLister();
    leader().setNowHp(leader().maxHp / 2);
    // The server carries out the request and the line breaks before its answer. The potion is
    // spent by then, so the client has to learn of it after the reconnect.
    server->cut(10256, GameServer::Cut::After);
    press("hpImg"), pass(4);
    EXPECT_EQ(leader().nowHp(), leader().maxHp);
    // The fight's counter has to agree with what the server still holds, or the potion was counted
    // twice or not at all.
    EXPECT_EQ(battle()._battleInfo["ItemHpNum"].toInt(), owned(*server, 28));
}

TEST_F(OddFights, aRefusedFloorLeadsHomeAndClosesTheReport)
{
    open(BattleKind::Tower);
    // Floor 1 of 3, so the report has a next floor to offer.
    Common::nowTowLayer = 1;
    Common::maxTowLayer = 3;
    openBattleReportWindow(1, 12);
    ASSERT_TRUE(wait([&] { return Common::battleReportWin.isReady(); }));
    step(1);
    // Set when the fight is already open, so that it meets the request for the next floor and not
    // the one for this fight.
    server->reply(10200, -1);
    tap("nextbutten");
    settle();
    EXPECT_TRUE(isHome());
}

TEST_F(OddFights, aBattleRecordAfterTheEndLeadsHome)
{
    open(BattleKind::MaterialRaid);
    openBattleReportWindow(1, 12);
    settle();
    step(1);
    // The record arrives while the report is open and the fight is decided. It must not start
    // another fight under the report.
    push(10200, duel(BattleKind::MaterialRaid, Value::record({{"UserId", 0}})));
    EXPECT_TRUE(isHome());
}

TEST_F(OddFights, manyPrizesFitIntoTheReport)
{
    open(BattleKind::MaterialRaid);
    // The report's own request stays unanswered, so the prizes come from the push below and from
    // nowhere else.
    server->reply(19002, Value());
    openBattleReportWindow(1, 12);
    settle();
    Value prizes = Value::list();
    for (int i = 0; i < 15; ++i) prizes.push(server->goods(GoodsId::LifePotion));
    push(19000, Value::record({{"GoodsList", prizes}}));
    step(0.1);
    // Both rectangles are taken with the same argument and so in the same coordinates, although
    // the row and its frame may have different parents.
    Rect row = find("list_itemRaidList")->bounds(nullptr), frame = find("raidGoodsBg")->bounds(nullptr);
    EXPECT_GT(row.x, frame.x);
    EXPECT_LT(row.x + row.width, frame.x + frame.width);
}

TEST_F(OddFights, aDuelAgainstNobodyEnds)
{
    enterTown();
    openDuel(BattleKind::Arena, Value::record({{"FashionId", 99}})); // an outfit that this client doesn't have
    // With an enemy who can't be shown there is nobody to beat, so the fight has to come to its
    // report by itself instead of waiting for ever.
    EXPECT_TRUE(wait([&] { return bool(Common::battleReportWin); }));
    look("duel_nobody");
    EXPECT_TRUE(isHome());
    openDuel(BattleKind::GuildChallenge, Value::record({{"FashionId", 99}}));
    EXPECT_TRUE(wait([&] { return bool(Common::battleReportWin); }));
}

TEST_F(OddFights, aDuelistWithoutAPositionStillFights)
{
    enterTown();
    // Position 0 is no regular place, but the fighter still has to be put somewhere and counted
    // once.
    openDuel(BattleKind::Arena, Value::record({{"Position", 0}}));
    EXPECT_TRUE(wait([&] { return isOn(); }));
    EXPECT_EQ(battle()._enemyArmyArr.size(), 1);
}

/// After a reconnect some servers answer the lost request for the record as well as the repeated one.
TEST_F(OddFights, aDuelWhoseRecordComesTwiceShowsEachFighterOnce)
{
    open(BattleKind::Arena);
    // The same record comes again while its fight is open.
    push(10200, battle()._battleInfo.copy());
    ASSERT_TRUE(wait([&] { return isOn(); }));
    double full = battle()._playerHpImg->width();
    HeroClip& foe = *battle()._enemyArmyArr.first();
    // The bar has to follow the fighter in the list: at half his health a bar of 200 shrinks to
    // 100, give or take 1. A second copy of him could keep it at its full width.
    foe.setNowHp(foe.maxHp / 2);
    EXPECT_NEAR(battle()._playerHpImg->width(), full / 2, 1);
}

TEST_F(OddFights, potionsThatTheServerLeavesOutAreCountedAsZero)
{
    open(BattleKind::Maze);
    battle()._battleInfo.remove("ItemHpNum");
    battle().jobs->potions.showUseItem();
    // The number stands in the same box as the picture of the potion. A width above 0 means that a
    // digit is drawn, so the missing field became a 0 and not an empty label.
    const Container& box = *battle().getUiButton("hpImg")->parent();
    for (int i = 0; i < box.count(); ++i)
        if (auto* number = dynamic_cast<NumLabel*>(box.childAt(i))) EXPECT_GT(number->width(), 0);
}

TEST_F(OddFights, theFightIsLostIfTheAltarFallsBetweenTwoWaves)
{
    open(BattleKind::ExpRaid);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    // The references keep both alive after they have left the lists, so the altar can still be
    // compared when it is gone.
    Ref<HeroClip> foe = battle()._enemyArmyArr.first(), altar;
    for (HeroClip* army : battle()._myArmyArr)
        if (army->isTown()) altar = army;
    battle()._phase = battle::Phase::Loading; // while the next wave is being loaded
    kill(*foe, *altar);
    ASSERT_TRUE(wait([&] { return !battle()._myArmyArr.has(altar.get()); }));
    // Nobody could lose while the wave was loading, so the fall of the altar has to be noticed
    // when the wave arrives.
    sendWave(*server, 1);
    EXPECT_TRUE(wait([&] { return bool(Common::battleReportWin); }));
}

TEST_F(OddFights, aRefusedReviveOfAPartnerCanBeRequestedAgain)
{
    enterTown();
    enterStage();
    battle().jobs->pauses.removeEmeyLister();
    Ref<HeroClip> partner = battle()._myArmyArr.last();
    // Noted while he lives, since the revive is requested by role and not by fighter.
    int role = partner->_roleId;
    kill(*battle()._enemyArmyArr.first(), *partner);
    ASSERT_TRUE(wait([&] { return !battle()._myArmyArr.has(partner.get()); }));
    expectAskedAgain(10298, [&] { battle().jobs->revive.sendreliveOneHero(0, 0, role); });
}

TEST_F(OddFights, aRefusedReviveOfTheTeamCanBeRequestedAgain)
{
    open(BattleKind::MaterialRaid);
    // The fight is held so that nothing changes behind the window while the three answers are
    // tried.
    battle()._holds.insert(battle::Hold::Lesson);
    // With 0 the report is that of a lost fight and offers the revive; the tests that pass 1 get
    // the report of a won one.
    openBattleReportWindow(0, 12);
    ASSERT_TRUE(wait([&] { return isShown("addHp"); }));
    step(0.5);
    expectAskedAgain(19004, [&] { tap("addHp"); });
}

TEST_F(OddFights, refusedChestsCanBeOpenedLater)
{
    open(BattleKind::TeamRaid);
    battle()._holds.insert(battle::Hold::Lesson);
    openTeamBattleReportWindow();
    ASSERT_TRUE(wait([&] { return Common::teamBattleReportWin.isReady(); }));
    step(0.5);
    int had = Common::money;
    for (const char* chest : {"CloseBoxBg1", "CloseBoxBg2"}) {
        expectAskedAgain(19102, [&] { tap(chest); });
        // The third answer agreed, so this chest is open and can't be tapped and paid for once
        // more.
        EXPECT_FALSE(find(chest)->touchable());
    }
    EXPECT_EQ(Common::money, had - 30) << "only the second one costs something";
}

TEST_F(OddFights, chestsThatStayClosedDontBlockTheWayHome)
{
    open(BattleKind::TeamRaid);
    battle()._holds.insert(battle::Hold::Lesson);
    openTeamBattleReportWindow();
    ASSERT_TRUE(wait([&] { return Common::teamBattleReportWin.isReady(); }));
    // The chest is refused and never asked for again, yet the button that leaves has to work.
    server->reply(19102, -2);
    tap("CloseBoxBg1");
    step(6);
    tap("leaveBt");
    EXPECT_TRUE(isHome());
}
