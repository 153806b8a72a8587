// A fight of each kind, opened from the town and fought to its end.
#include "battle/Battle.h"
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "battle/report/TeamBattleReport.h"
#include "city/Jobs.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "native/NativeConfirm.h"
#include "platform/display/Screen.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>

// Opens fights from the town and follows them through their reports, next floors, revivals and
// rounds until the player is back in the street. The parameterised test compares the first
// requests of each kind. The later fixtures force a win or a defeat by setting HP or calling
// kill(), wait for the report and press its buttons, with the server's replies prepared
// beforehand. Progress comes from wait(), step() and settle(), so a state has to be waited for
// before it is checked. The last tests deal with input that begins while the leader can't act yet.
struct KindCase {
    int kind;
    const char* name;
    const char* asked; ///< the codes of the first requests, repeated ones once
};

class FightKinds : public FightTest, public testing::WithParamInterface<KindCase>
{
protected:
    /// Closes the reports that don't close by themselves: that of a tower floor, and that of the team raid, where a
    /// chest has to be opened first.
    void leave()
    {
        // Both kinds of report are handled as their common base; if neither is open this is null
        // and there is nothing to close.
        BaseUI* report =
            Common::battleReportWin ? Common::battleReportWin.window() : Common::teamBattleReportWin.window();
        if (!report || !report->isReady()) return;
        // Taps one button per call, the ones that leave before the chest. While the chest hides
        // them it is opened, and a later call finds the way out, so this has to be called
        // repeatedly.
        for (const char* button : {"btn_backCity1Bt", "leaveBt", "CloseBoxBg1"})
            if (Node* node = shown(report, button)) return tap(node);
    }
};

TEST_P(FightKinds, eachKindCanBeOpenedFoughtAndEnded)
{
    // Has to happen before the town is entered, as the client gets its heroes from the server
    // then. Position 0 takes the third hero out of the line-up.
    if (GetParam().kind == BattleKind::Arena) server->player["RoleList"][2].set("Position", 0); // two against two
    enterTown();
    // Drops the requests made on entering the town, so that the list compared below begins with
    // the fight.
    server->clearRequests();
    openFight(GetParam().kind);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    // Nobody may start wounded; a tenth is allowed for blows that land before the check.
    for (const HeroClip* army : battle()._myArmyArr) EXPECT_GE(army->nowHp(), army->maxHp * 0.9) << army->_roleId;
    step(4);
    look(fmt::format("kind_{}", GetParam().name));
    if (Common::fight->isArena || Common::fight.kind == BattleKind::GuildChallenge)
        playByHand();
    else
        press("automaticBt");
    if (!inStreet() && Common::battleWin) look(fmt::format("stuck_{}", GetParam().name));
    auto isHome = [&] {
        leave();
        return inStreet();
    };
    // The second wait() doubles the time that a long fight may take. Each poll also tries to close
    // a report.
    ASSERT_TRUE(wait(isHome) || wait(isHome)) << asked();
    // Three codes of five digits, each followed by a space, make 18 characters. What comes later
    // differs with the course of the fight and is not compared.
    EXPECT_EQ(asked(false).substr(0, 18), GetParam().asked);
    // In the raids 10257 takes the third place, so 19002 is looked for anywhere in the list.
    EXPECT_NE(asked().find("19002 "), std::string::npos) << asked(); // a last hit may still follow it
    EXPECT_EQ(Common::ArenaTimes, 1);
    EXPECT_FALSE(Common::fight->isArena);
}

INSTANTIATE_TEST_SUITE_P(, FightKinds,
                         testing::Values(KindCase{BattleKind::Arena, "arena", "10200 10253 19002 "},
                                         KindCase{BattleKind::ArenaTeams, "arenaTeams", "10200 10253 19002 "},
                                         KindCase{BattleKind::Story, "story", "10203 10253 19002 "},
                                         KindCase{BattleKind::Invasion, "invasion", "10204 10253 19002 "},
                                         KindCase{BattleKind::ExpRaid, "expRaid", "10200 10253 10257 "},
                                         KindCase{BattleKind::MaterialRaid, "materialRaid", "10200 10253 10257 "},
                                         KindCase{BattleKind::Maze, "maze", "10200 10253 19002 "},
                                         KindCase{BattleKind::GuildChallenge, "guildChallenge", "10200 10253 19002 "},
                                         KindCase{BattleKind::Tower, "tower", "10200 10253 19002 "},
                                         KindCase{BattleKind::TeamRaid, "teamRaid", "10200 10253 10257 "}),
                         [](const auto& info) { return std::string(info.param.name); });

/// Fights that go on after their result was shown.
class FightGoesOn : public FightTest
{
protected:
    void open(int kind)
    {
        enterTown();
        openFight(kind);
        ASSERT_TRUE(wait([&] { return inFight(); }));
        step(1);
        press("automaticBt");
    }
    void lose()
    {
        open(BattleKind::MaterialRaid);
        ASSERT_TRUE(wait([&] {
            // Repeated at each poll, so healing or a change of leader doesn't save the team. There
            // is no leader once he has fallen, hence the check.
            if (battle()._myHero) leader().setNowHp(1);
            for (HeroClip* army : battle()._myArmyArr) army->_atk = army->_mAtk = 0; // the others can't win
            return bool(Common::battleReportWin);
        }));
        ASSERT_TRUE(isShown("container_loseBox"));
    }
    bool isShown(const char* part)
    {
        // The report exists before its parts are loaded, so child() is asked only once the window
        // is ready.
        return wait([&] {
            return Common::battleReportWin.isReady() && Common::battleReportWin.window()->child(part)->visible();
        });
    }
};

TEST_F(FightGoesOn, onTheNextFloorOfTheTower)
{
    // open() has switched auto-battle on, so the next press of the same button switches it off.
    open(BattleKind::Tower);
    Common::nowTowLayer = 1;
    Common::maxTowLayer = 2;
    press("automaticBt"); // turns auto-battle off, which would go on by itself
    ASSERT_TRUE(wait([&] {
        // min() leaves an enemy at 0 HP as he is; setting 1 outright would give HP back to the
        // fallen.
        for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
        return bool(Common::battleReportWin);
    }));
    ASSERT_TRUE(isShown("container_settlementOfAccountsBox"));
    // Three answers are tried in turn on the same button: a refusal, silence and a floor. The
    // floor may change only with the third, and the button has to work again after the first two.
    server->reply(19005, -1);
    tap("nextbutten");
    settle();
    EXPECT_EQ(Common::nowTowLayer, 1) << "refused";
    server->reply(19005, Value());
    tap("nextbutten");
    step(16);
    EXPECT_EQ(Common::nowTowLayer, 1) << "no answer";
    // The answer joins the kind and the floor: the kind times 100, plus 2 for the second floor.
    server->reply(19005, BattleKind::Tower * 100 + 2);
    tap("nextbutten");
    settle();
    EXPECT_EQ(Common::nowTowLayer, 2);
    ASSERT_TRUE(wait([&] { return !Common::battleReportWin && inFight(); }));
    step(2);
    look("tower_2");
    EXPECT_TRUE(battle().getUiButton("doublehit2")->visible());
    EXPECT_FALSE(battle()._enemyArmyArr.empty());
    press("automaticBt");
    ASSERT_TRUE(isShown("container_settlementOfAccountsBox")) << "won once more";
    // Floor 2 equals maxTowLayer, so there is nothing to go on to.
    EXPECT_FALSE(static_cast<Container*>(find("buttonBox"))->child("nextbutten")->visible()) << "the last floor";
    tap("btn_backCity1Bt");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
}

TEST_F(FightGoesOn, withoutPartnersWhoFellOnTheLastFloor)
{
    open(BattleKind::Tower);
    Common::nowTowLayer = 1;
    Common::maxTowLayer = 2;
    press("automaticBt");
    HeroClip* partner = battle()._myArmyArr.last();
    int fallen = partner->_roleId;
    // The partner's death must not be the leader's, or the floor would be won under other
    // conditions than the test means.
    ASSERT_NE(partner, &leader());
    kill(*battle()._enemyArmyArr.first(), *partner);
    for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
    ASSERT_TRUE(isShown("container_settlementOfAccountsBox"));
    // The server revives him between the floors, and his HP rises at once in the line-up. The next
    // floor must still begin without him: two fighters remain of three, and his HP is back at 0.
    push(20007, fallen);
    EXPECT_GT(heroOf(fallen)->NowHp(), 0);
    tap("nextbutten");
    ASSERT_TRUE(wait([&] { return !Common::battleReportWin && inFight(); }));
    step(2);
    EXPECT_EQ(battle()._myArmyArr.size(), 2);
    EXPECT_EQ(heroOf(fallen)->NowHp(), 0);
}

TEST_F(FightGoesOn, onlyWhenTheNextFloorHasArrived)
{
    open(BattleKind::Tower);
    Common::nowTowLayer = 1;
    Common::maxTowLayer = 2;
    press("automaticBt");
    for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
    ASSERT_TRUE(isShown("container_settlementOfAccountsBox"));
    // Here 19005 succeeds and the request that opens the fight stays unanswered. The floor has
    // already gone up to 2 by then and has to return to 1, with the button enabled for another
    // try.
    server->reply(10200, Value()); // no answer
    tap("nextbutten");
    settle();
    EXPECT_EQ(Common::nowTowLayer, 2);
    EXPECT_TRUE(wait([&] { return Common::nowTowLayer == 1; }));
    EXPECT_TRUE(static_cast<MyButton*>(find("nextbutten"))->isEnabled());
}

/// The next floor takes two requests. The answer to either may get lost.
TEST_F(FightGoesOn, onTheNextFloorOverALineThatBreaks)
{
    open(BattleKind::Tower);
    Common::nowTowLayer = 1;
    // Two floors are climbed, from 1 to 3, so with 5 neither pass reaches the top, where the way
    // on is closed.
    Common::maxTowLayer = 5;
    for (int code : {19005, 10200}) {
        SCOPED_TRACE(code);
        int floor = Common::nowTowLayer;
        for (HeroClip* foe : battle()._enemyArmyArr) kill(leader(), *foe);
        ASSERT_TRUE(isShown("container_settlementOfAccountsBox"));
        server->cut(code, GameServer::Cut::After);
        ASSERT_TRUE(wait([&] { // auto-battle goes on to the next floor
            // The broken line may bring up a question, which has to be confirmed before the game
            // goes on.
            if (NativeConfirm::isAnyOpen()) tap("confirm");
            return !Common::battleReportWin && battle().isOn();
        }));
        // Exactly one floor: a request that is sent again must not climb twice.
        EXPECT_EQ(Common::nowTowLayer, floor + 1);
    }
}

/// A fighter who still cheers would do nothing else until he is hit.
TEST_F(FightGoesOn, withoutCheersForTheStageBefore)
{
    open(BattleKind::TeamRaid);
    ASSERT_TRUE(wait([&] {
        for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
        return Common::teamBattleReportWin.isReady();
    }));
    step(4); // until they have cheered
    // The chest has to be opened before the button that continues can be used.
    for (const char* button : {"CloseBoxBg1", "continueChallengeBt"}) {
        tap(button);
        settle();
    }
    ASSERT_TRUE(wait([&] { return !Common::teamBattleReportWin; }));
    // The macro takes its arguments by reference; + 0 hands it a temporary value instead of the
    // constant itself.
    for (const HeroClip* army : battle()._myArmyArr) EXPECT_NE(army->_actionType, ActionType::Win + 0);
}

TEST_F(FightGoesOn, withoutCheeringIfThePlayerGoesOnAtOnce)
{
    open(BattleKind::Tower);
    Common::nowTowLayer = 1;
    Common::maxTowLayer = 2;
    press("automaticBt");
    // The pause lets the enemies fall one after another, with the last death shortly before the
    // report.
    for (HeroClip* foe : battle()._enemyArmyArr) {
        kill(leader(), *foe);
        step(0.3);
    }
    ASSERT_TRUE(isShown("container_settlementOfAccountsBox"));
    server->reply(19005, BattleKind::Tower * 100 + 2);
    tap("nextbutten");
    ASSERT_TRUE(wait([&] { return !Common::battleReportWin && inFight(); }));
    // Watches 6 seconds of the new floor in steps of 0.1, since a cheer left over from the last
    // one could start late.
    for (int i = 0; i < 60; ++i) {
        step(0.1);
        ASSERT_NE(leader()._actionType, ActionType::Win + 0);
    }
}

TEST_F(FightGoesOn, withAutoBattleWhereverTheNextWaveStands)
{
    Value waves = server->data("fights")["kinds"][std::to_string(BattleKind::Maze)]["Waves"];
    // The value shares its data with the server, so this lengthens the maze itself and has to come
    // before open(). The added wave is a copy, independent of the first.
    waves.push(waves[0].copy());
    open(BattleKind::Maze);
    EXPECT_TRUE(wait([&] { return inStreet(); }));
}

TEST_F(FightGoesOn, withFullBarsForTheNextBossOfTheSameKind)
{
    Value waves = server->data("fights")["kinds"][std::to_string(BattleKind::Maze)]["Waves"];
    // The first and the added wave hold the same single boss. His bars are looked up by _roleId,
    // so the second boss could otherwise be given the emptied bars of the first.
    waves.set(0, Value::record({{"502", 1}}));
    waves.push(waves[0]);
    open(BattleKind::Maze);
    for (int wave : {1, 2}) {
        SCOPED_TRACE(wave);
        ASSERT_TRUE(wait([&] { return isOn() && battle().wave() == wave && !battle()._enemyArmyArr.empty(); }));
        HeroClip& boss = *battle()._enemyArmyArr.first();
        BossHpEffect* bars = battle().jobs->bars.getBossHp(boss._roleId);
        const Node* front = bars->childAt(bars->count() - 2); // below the text
        // Full bars stand three widths out. Three updates with 0 HP bring the front one to 0, so
        // the second pass starts from used bars and shows whether they are filled again.
        EXPECT_EQ(front->x(), 3 * BossHpEffect::Width);
        for (int i = 0; i < 3; ++i) bars->nowHp(0, boss.maxHp);
        EXPECT_EQ(front->x(), 0);
        kill(leader(), boss);
    }
}

TEST_F(FightGoesOn, afterABeatenTeamWasRevived)
{
    lose();
    server->clearRequests();
    int crystals = server->player["Money"].toInt();
    // Changes only the server's side; the client still believes that it can pay, sends the request
    // and has to cope with the refusal.
    server->player.set("Money", 0); // spent elsewhere, so the server refuses
    tap("addHp");
    settle();
    EXPECT_TRUE(Common::fight.isLost);
    server->player.set("Money", crystals);
    tap("addHp");
    ASSERT_TRUE(wait([&] { return !Common::battleReportWin && inFight(); }));
    // Nothing but the revival was requested, so the same fight goes on and is not opened anew.
    EXPECT_EQ(asked(), "19004 ");
    EXPECT_LT(Common::money, crystals);
    EXPECT_EQ(leader().nowHp(), leader().maxHp);
    look("risen");
    ASSERT_TRUE(isShown("container_raidReportBox"));
    EXPECT_FALSE(Common::fight.isLost);
    tap("btn_raidBackCityBt");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
}

TEST_F(FightGoesOn, notIfTheReviveFails)
{
    lose();
    server->reply(19004, 0); // accepted, but no revived heroes arrive
    tap("addHp");
    EXPECT_TRUE(wait([&] { return inStreet(); }));
}

using Duel = FightTest;
TEST_F(Duel, isLostByAPlayerWhoDoesNothing)
{
    enterTown();
    openFight(BattleKind::Arena);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    double leap = 0; // the longest way in one frame of fighters who run to their marks
    auto runsIn = [&] { return battle()._phase == battle::Phase::RunsIn; };
    for (int i = 0; i < 20000 && !Common::battleReportWin; ++i) {
        // The references keep both fighters alive through step(), which may remove them from the
        // battle. Either side can be empty between rounds.
        Ref<HeroClip> front[] = {battle()._myHero.get(), battle()._enemyArmyArr.first()};
        double from[] = {front[0] ? front[0]->foot().x : 0, front[1] ? front[1]->foot().x : 0};
        bool ranIn = runsIn();
        // While fighters may act the time runs in coarse steps; otherwise a step is a single
        // frame, so the distance measured is that of one frame.
        step(battle().isAllowAction() ? 0.1 : 1 / 60.0);
        for (int side : {0, 1})
            if (front[side] && (ranIn || runsIn())) leap = std::max(leap, std::abs(front[side]->foot().x - from[side]));
    }
    EXPECT_LT(leap, 25);
    EXPECT_TRUE(Common::battleReportWin);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
}

TEST_F(Duel, showsTheNextFightersAfterBothHaveFallen)
{
    enterTown();
    openFight(BattleKind::Arena);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    // Holding the old foe also keeps his address in use, so a different pointer below does mean a
    // new fighter.
    Ref<HeroClip> own = &leader(), foe = battle()._enemyArmyArr.first();
    double full = battle()._playerHpImg->width();
    kill(*own, *foe);
    step(0.3);
    kill(*foe, *own);
    EXPECT_EQ(battle()._playerHpImg->width(), 0);
    ASSERT_TRUE(wait([&] { return battle()._enemyArmyArr.first() != foe.get() && isOn(); }));
    EXPECT_EQ(battle()._playerHpImg->width(), full);
    look("duel_next");
}

TEST_F(Duel, showsOneKnockOutEvenIfTheWinnerFallsDuringIt)
{
    enterTown();
    openFight(BattleKind::Arena);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    Ref<HeroClip> own = &leader(), foe = battle()._enemyArmyArr.first();
    kill(*own, *foe);
    ASSERT_TRUE(wait([&] { return battle()._phase == battle::Phase::Ko; }));
    EXPECT_EQ(battle()._score->text(), "1:0");
    // The winner falls while the sign is on screen, which must neither show a second one nor let
    // him stay for the next round.
    kill(*battle()._enemyArmyArr.first(), *own);
    int signs = 1;
    for (auto before = battle()._phase; !isOn() && Common::battleWin; before = battle()._phase) {
        step(0.05);
        // Counts entries into the phase and not the steps spent in it. The sign already showing is
        // the 1 that signs starts with.
        signs += before != battle::Phase::Ko && battle()._phase == battle::Phase::Ko;
    }
    EXPECT_EQ(signs, 1);
    EXPECT_FALSE(battle()._myHero == own.get() || battle()._enemyArmyArr.has(foe.get()));
}

TEST_F(Duel, aKeyHeldSinceTheLastRoundStartsNoAttack)
{
    enterTown();
    openFight(BattleKind::Arena);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    Screen::instance().key('J', true);
    step(0.1);
    kill(*battle()._enemyArmyArr.first(), leader());
    ASSERT_TRUE(wait([&] { return !battle()._myHero; }));
    // The key is released while no leader exists who could notice it. The next one must not take
    // it as still held, so he is watched for a second.
    Screen::instance().key('J', false);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    for (int i = 0; i < 10; ++i) {
        step(0.1);
        ASSERT_FALSE(ActionType::isAttack(leader()._actionType));
    }
}

using FightBegins = FightTest;
TEST_F(FightBegins, withAFingerAlreadyOnTheStick)
{
    enterTown();
    openFight(BattleKind::ExpRaid);
    ASSERT_TRUE(wait([&] { return inFight() && !battle().isAllowAction(); }));
    // While nobody may act the stick is pushed but the leader has to stay where he is. Once the
    // fight is on he must walk without the finger moving again.
    double x = leader().x();
    steer(1);
    step(1);
    EXPECT_EQ(leader().x(), x);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    step(0.5);
    EXPECT_GT(leader().x(), x);
    steer(0);
}

using Stick = FightTest;
TEST_F(Stick, countsAsSoonAsTheLeaderMayWalk)
{
    enterTown();
    // Each delay blocks touches in its own way, and the stick is pushed during it. Afterwards the
    // leader has to walk although no new touch begins.
    const std::function<void()> delays[] = {
        [&] { city().jobs->streets.worldJump(301), step(0.1); }, // a street loads
        [&] { Clock::step(2000), settle(); },                    // the phone has hung
    };
    for (const auto& delay : delays) {
        SCOPED_TRACE(&delay - delays);
        delay();
        EXPECT_TRUE(main->_mask || !main->root()->touchable());
        steer(1);
        ASSERT_TRUE(wait([&] { return inStreet() && main->root()->touchable(); }));
        double x = city()._myHero->x();
        step(0.5);
        EXPECT_GT(city()._myHero->x(), x);
        steer(0);
    }
}

TEST_F(Stick, isLeftAloneByFingersThatMeanSomethingElse)
{
    enterTown();
    // Puts a finger down while touches are blocked, waits until they are accepted and moves it 30
    // to the right. The heading is read before the finger lifts; lifting it leaves no touch behind
    // for the next call.
    auto headingAfterAStall = [&](Point at) {
        Clock::step(2000), settle();
        EXPECT_FALSE(main->root()->touchable());
        touch(TouchPhase::Began, onStage(at));
        step(1.2);
        touch(TouchPhase::Moved, onStage({at.x + 30, at.y}));
        int heading = Common::mainUIWin->jobs->input.heading();
        touch(TouchPhase::Ended, onStage({at.x + 30, at.y}));
        return heading;
    };
    // The same gesture steers on the free left part of the stage, and must not do so over the
    // buttons or with a window open.
    EXPECT_EQ(headingAfterAStall({300, 300}), 1);
    EXPECT_EQ(headingAfterAStall({700, 300}), 0) << "buttons are there";
    open([] { openWindow("Bag", {0}); });
    EXPECT_EQ(headingAfterAStall({300, 300}), 0) << "he scrolls in the window";
}
