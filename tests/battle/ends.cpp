// How each fight ends: what is sent to the server, which panel shows and for how long, and where it leads.
#include "battle/Battle.h"
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "battle/report/BattleReportHeroExpItem.h"
#include "battle/report/LeaveFight.h"
#include "battle/report/Settlement.h"
#include "battle/report/TeamBattleReport.h"
#include "city/Jobs.h"
#include "data/EliteLimitType.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "platform/ui/Label.h"
#include "server/State.h"
#include "stage/ItemMovie.h"
#include "windows/adventure/ChapterTaskTip.h"
#include "windows/goals/BeComeStrong.h"
#include "windows/goals/Guide.h"
#include "windows/heroes/DoubleHit.h"

#include <fmt/format.h>

// Brings fights of different kinds to their end and follows the result from the request to the
// server, through the report panel, back to the street. FightEnds opens a fight and holds it, so
// that it ends when the test calls for the report, and records which windows would open at home.
// EveryEnd runs the regular endings as a table; the tests after it disturb that path with missing
// or refused answers, lost connections, closed windows and changes of account. The EndParts tests
// need no fight and check the calculations behind the report.
class FightEnds : public FightTest
{
protected:
    // Replaces the makers of four windows: each notes its layout's name in opened and returns no
    // window, so a test sees what would have opened without having it in the way.
    void SetUp() override
    {
        FightTest::SetUp();
        for (const char* layout : {"Guild", "Arena", "Tower", "Becomestrong"})
            WindowMaker(layout, [=, this](const Value&) {
                opened += layout;
                return Ref<BaseUI>();
            });
    }
    static constexpr int kLastStreet = 8; ///< of a stage

    /// Opens a fight of this kind and holds it.
    void open(int kind)
    {
        enterTown();
        // The tests later expect the way home to lead to street 1, so the fight has to start from
        // there.
        ASSERT_EQ(Common::streetId, 1);
        // A stage begins when the server pushes its last street, the other kinds are opened by
        // request.
        if (kind == BattleKind::Street)
            push(10655, kLastStreet);
        else
            openFight(kind);
        ASSERT_TRUE(wait([&] { return inFight(); }));
        battle()._holds.insert(battle::Hold::Lesson);
        // Starting at 80% makes each outcome visible: HP can stay, drop to about a half or be
        // filled up.
        for (RoleObj* hero : team()) hero->setNowHp(hero->AllMaxHp() * 0.8);
        // Requests made while entering must not be taken for results.
        server->clearRequests();
    }
    // The report window has to exist when this is called. Its panels are all children of that
    // window and only their visibility differs; the result is empty if none is shown.
    std::string shownPanel()
    {
        for (const char* panel : {"container_loseBox", "container_raidReportBox", "container_settlementOfAccountsBox",
                                  "container_pvpReporBox", "container_guildPvpBox"})
            if (Common::battleReportWin.window()->child(panel)->visible()) return panel;
        return "";
    }
    std::string sentResults()
    {
        std::string sent;
        for (const Request& request : server->requests())
            if (request.code / 100 == 190) sent += request.text() + "; ";
        return sent;
    }
    // The conversion comes before the division, which would otherwise drop the fraction.
    double health() { return double(heroOf(1)->NowHp()) / heroOf(1)->AllMaxHp(); }

    // Names are appended without a separator, so a comparison also notices a window that opens
    // twice or in addition.
    std::string opened;
};

struct EndCase {
    const char* name;
    int kind;
    bool won;
    const char* first; ///< the first request, with the outcome
    const char* panel;
    int seconds;   ///< until the panel closes by itself; 0 = never
    double health; ///< the heroes' HP afterwards, as a share
    // Compared with the whole of opened, so an empty text means that none of the four windows may
    // open.
    const char* opens;
};
class EveryEnd : public FightEnds, public testing::WithParamInterface<EndCase>
{
};

TEST_P(EveryEnd, isSentToTheServerShownAndLeadsHome)
{
    const EndCase& end = GetParam();
    open(end.kind);
    // Remembered before the report, because the same team has to be there again in the street.
    std::string team = strByRoleList();
    openBattleReportWindow(end.won, 12, false, true, 30, 40,
                           end.kind == BattleKind::GuildChallenge ? "1,0,0&2,9,9" : "");
    settle();
    step(0.3);
    settle();
    look(fmt::format("end_{}", end.name));
    // Only the beginning is compared. The 12 passed to the report comes back in it: a victory
    // sends "19002 1|12|" and more may follow.
    EXPECT_EQ(sentResults().substr(0, std::string(end.first).size()), end.first);
    EXPECT_EQ(shownPanel(), end.panel);
    EXPECT_FALSE(Common::mainUIWin->_joystick->touchable());
    if (end.seconds) {
        // For 10 seconds the report must still be there after about 8.8 and be gone after about
        // 10.8, counting the 0.3 stepped before.
        step(end.seconds - 1.5);
        EXPECT_TRUE(Common::battleReportWin);
        step(2);
    } else {
        // A panel without a time limit has to outlast 12 seconds and then leave by its button,
        // which is another one in fights with floors.
        step(12);
        tap(Common::fight->hasFloors ? "btn_backCity1Bt" : "btn_pickGiftBt");
    }
    settle();
    // The raid panel may still be waiting for a tap. shownPanel reads the report window, so its
    // existence is checked first.
    if (Common::battleReportWin && shownPanel() == "container_raidReportBox") tap("btn_raidBackCityBt");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_EQ(Common::streetId, 1);
    // The tolerance allows for small changes but keeps the outcomes apart: 0.5 reaches up to 0.62,
    // while 0.8 begins at 0.68.
    EXPECT_NEAR(health(), end.health, 0.12);
    EXPECT_EQ(opened, end.opens);
    EXPECT_EQ(strByRoleList(), team);
    EXPECT_TRUE(Common::mainUIWin->_joystick->touchable());
    EXPECT_FALSE(Common::fight);
}

constexpr const char *kLose = "container_loseBox", *kRaid = "container_raidReportBox",
                     *kStage = "container_settlementOfAccountsBox", *kDuel = "container_pvpReporBox",
                     *kGuild = "container_guildPvpBox";
// The request depends on the kind as well as on the outcome. A lost arena fight goes through 19002
// with 0 and a lost guild challenge through 19002 with 1, while the other defeats use 19001. Those
// defeats also leave half the HP, and the arena fills it up.
INSTANTIATE_TEST_SUITE_P(
    , EveryEnd,
    testing::Values(EndCase{"stageWon", BattleKind::Street, true, "19002 1|12|", kStage, 0, 0.8, ""},
                    EndCase{"stageLost", BattleKind::Street, false, "19001", kLose, 9, 0.5, "Becomestrong"},
                    EndCase{"arenaWon", BattleKind::Arena, true, "19002 1|12|", kDuel, 10, 1, ""},
                    EndCase{"arenaLost", BattleKind::Arena, false, "19002 0|12|", kDuel, 10, 1, ""},
                    EndCase{"guildLost", BattleKind::GuildChallenge, false, "19002 1|12|", kGuild, 10, 0.85, "Guild"},
                    EndCase{"towerWon", BattleKind::Tower, true, "19002 1|12|", kStage, 0, 0.8, "Tower"},
                    EndCase{"towerLost", BattleKind::Tower, false, "19001", kLose, 9, 0.5, "Tower"},
                    EndCase{"expWon", BattleKind::ExpRaid, true, "19002 1|12|", kRaid, 10, 0.8, ""},
                    EndCase{"materialLost", BattleKind::MaterialRaid, false, "19001", kLose, 9, 0.5, "Becomestrong"},
                    EndCase{"teamRaidLost", BattleKind::TeamRaid, false, "19001", kLose, 9, 0.5, "Becomestrong"}),
    [](const auto& info) { return std::string(info.param.name); });

TEST_F(FightEnds, aPaidChestLowersTheBalanceOnce)
{
    open(BattleKind::TeamRaid);
    openTeamBattleReportWindow();
    settle();
    step(0.5);
    tap("CloseBoxBg1");
    settle();
    int crystals = Common::money;
    // The chest's answer is held back, so that the new balance can arrive before it.
    server->reply(19102, Value());
    tap("CloseBoxBg2");
    settle();
    change(*server, {{"Money", crystals - 30}}); // told before the answer
    settle();
    // The late answer must not subtract the price again: with 100 crystals the balance is 70 now
    // and has to stay there instead of falling to 40.
    push(19102, 0);
    EXPECT_EQ(Common::money, crystals - 30);
}

/// The icons of new functions fly when the player has closed the advice.
TEST_F(FightTest, adviceAfterALostFightStaysOpen)
{
    // The captain reaches this level during the fight, which puts new functions in the queue. The
    // test uses FightTest directly because FightEnds would replace the advice window it needs.
    constexpr int kElite = 15;
    for (const Value& hero : server->player["RoleList"]) setLevel(*server, hero, kElite - 1);
    enterTown();
    push(10655, 8);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    battle()._holds.insert(battle::Hold::Lesson);
    setLevel(*server, captain(*server), kElite);
    settle();
    ASSERT_FALSE(Common::getNewFunctionArr.empty());
    openBattleReportWindow(false, 12, false, true, 30, 40, "");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    step(8), settle();
    // Eight seconds in the street must not close the advice, although new functions are still
    // waiting for their icons.
    ASSERT_TRUE(Common::becomestrongWin);
    Common::becomestrongWin.window()->closeWin();
    EXPECT_TRUE(wait([] { return Common::getNewFunctionArr.empty(); }));
}

TEST_F(FightEnds, anEliteStageCountsItsStarsAndGivesTheTeamBack)
{
    open(BattleKind::Street);
    // Taken before the lineup is changed for the stage, since this is the team the player must get
    // back.
    std::string team = strByRoleList();
    Common::series = Series::Elite;
    Common::superRaidStar = 2;
    Common::mainUIWin->jobs->lineup.changeTeamInfo({2, 1});
    // The request stays unanswered, so that the test can look at it and then push a result of its
    // own.
    server->reply(19002, Value());
    openBattleReportWindow(1, 12);
    settle();
    // The 2 set in superRaidStar has to be the last field of the request.
    EXPECT_TRUE(sentResults().ends_with("|2; "));
    push(19000, Value::record({{"Rank", 2},
                               {"StreetId", 1},
                               {"GoodsList", Value::list({Value::record({{"Pic", "skill1_25"}, {"Name", "裂地斩"}})})},
                               {"GoodsListFirst", Value::list({server->goods(41, 5)})}}));
    step(1.6);
    look("end_elite");
    auto* panel = static_cast<Container*>(find("container_settlementOfAccountsBox"));
    // Rank 2 in the pushed result has to give a second star and no third one.
    EXPECT_TRUE(panel->child("Star_2"));
    EXPECT_FALSE(panel->child("Star_3"));
    tap("btn_pickGiftBt");
    tap("btn_pickGiftBt");
    step(2);
    look("end_newSkill");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_EQ(Common::streetId, kLastStreet) << "the street where he fought";
    EXPECT_EQ(strByRoleList(), team);
}

TEST_F(FightEnds, aRefusedStartLeadsBackToTheStreet)
{
    enterTown();
    server->reply(10207, -1); // the refusal has the request's code; 10200 would bring the fight
    server->clearRequests();
    push(10655, kLastStreet);
    // The player is in the street before the push already, so the wait also needs the request to
    // have been made.
    EXPECT_TRUE(wait([&] { return timesAsked(10207) && inStreet(); }));
}

TEST_F(FightEnds, aStageThatDoesNotBeginCanBeRequestedAgain)
{
    open(BattleKind::TeamRaid);
    openTeamBattleReportWindow();
    settle();
    step(0.3);
    tap("CloseBoxBg2");
    settle();
    Value ofNobody = Value::record({{"NowRound", 1}, {"Infos", Value::list()}});
    // Each answer leaves the player without a stage. The button has to be usable again after 16
    // seconds, and the next round depends on it, because it taps the same button.
    for (const Value& answer : {Value(-1), ofNobody, Value()}) { // refused, without fighters, not answered
        server->reply(10257, answer);
        tap("continueChallengeBt");
        settle();
        step(16);
        EXPECT_TRUE(static_cast<Button*>(find("continueChallengeBt"))->isEnabled()) << answer.toText();
    }
}

TEST_F(FightEnds, aDoubleTapOnTheFreeChestBuysNone)
{
    open(BattleKind::TeamRaid);
    openTeamBattleReportWindow();
    settle();
    step(0.3);
    // The answer comes after the second touch has begun and before it ends, since 100 milliseconds
    // lie within the 0.2 seconds between them.
    server->delay(100ms);
    tap("CloseBoxBg1");
    touch(TouchPhase::Began, _tapped);
    step(0.2); // the chest opens under the finger
    touch(TouchPhase::Ended, _tapped);
    step(0.2);
    // The finger went down on a closed chest and is lifted from an open one. If that counted as a
    // tap, a second request would follow.
    EXPECT_EQ(timesAsked(19102), 1);
}

/// The connection breaks some seconds after the result was sent. The server may have counted it or not.
TEST_F(FightEnds, thePlayerGetsHomeWithoutAReport)
{
    enterTown();
    for (const Value& again : {Value(), Value(-1)}) { // ignored, refused
        openFight(BattleKind::Tower);
        ASSERT_TRUE(wait([&] { return inFight(); }));
        battle()._holds.insert(battle::Hold::Lesson);
        // The first result gets no answer, so the report is still waiting when the connection
        // breaks.
        server->reply(19002, Value());
        openBattleReportWindow(1, 12);
        step(3);
        // An unrelated message in the meantime must not pass for the missing answer.
        push(20100, server->data("news")[0]); // isn't about the result
        server->clearRequests();
        // Set before the connection drops, so that it applies to the result sent again after the
        // reconnect. The requests were cleared just before, so those counted below are the
        // repeated ones.
        server->reply(19002, again);
        server->drop();
        ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
        tap("confirm");
        for (int i = 0; i < 120 && Common::battleReportWin; ++i) {
            step(0.1), settle();
            // A toast can vanish again, so each round looks for it: the refusal of a repeated
            // result mustn't be shown to the player.
            ASSERT_NE(toast(), selectLanguage("19002_-1")) << again.toText();
        }
        EXPECT_GE(timesAsked(19002), 1);
        EXPECT_FALSE(Common::battleReportWin) << again.toText();
        EXPECT_TRUE(wait([&] { return inStreet(); })) << again.toText();
    }
}

/// After an earlier reconnect the server had the street built anew.
TEST_F(FightEnds, thePlayerGetsHomeWithoutAReportAlsoLater)
{
    enterTown();
    server->reply(10099, 1);
    server->drop();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    tap("confirm");
    // Both conditions are needed: the street alone could still be the one from before the
    // reconnect.
    ASSERT_TRUE(wait([&] { return timesAsked(10099) && inStreet(); }));
    openFight(BattleKind::Tower);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    // Now the result stays unanswered without a break of the connection, and the way home has to
    // work after the earlier reconnect too.
    server->reply(19002, Value());
    openBattleReportWindow(1, 12);
    EXPECT_TRUE(wait([&] { return inStreet(); }));
}

TEST_F(FightEnds, thePlayerGetsHomeWithoutAReviveOffer)
{
    open(BattleKind::Tower);
    // The defeat is reported and nothing comes back, so the report has no offer to show and must
    // still lead home.
    server->reply(19001, Value()); // no answer
    openBattleReportWindow(0, 12);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_EQ(Common::streetId, 1);
}

TEST_F(FightEnds, theWindowForCrystalsClosesOnTheWayHome)
{
    open(BattleKind::Street);
    // Three crystals don't pay for the button tapped below, so the guide window opens over the
    // report.
    Common::money = 3;
    openBattleReportWindow(0, 12);
    ASSERT_TRUE(wait([&] { return Common::battleReportWin.isReady(); }));
    step(0.5);
    tap("addAttack");
    EXPECT_TRUE(Common::guideWin);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_FALSE(Common::guideWin);
}

TEST_F(FightEnds, aLostConnectionClosesTheReport)
{
    open(BattleKind::ExpRaid);
    server->reply(19002, Value());
    openBattleReportWindow(1, 12);
    settle();
    step(1);
    push(10099, -2); // the fight has ended meanwhile
    // Checked without waiting: the report has to close with the message itself, not when its time
    // is up.
    EXPECT_FALSE(Common::battleReportWin);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_FALSE(Common::fight->defendsTown);
    EXPECT_TRUE(Common::mainUIWin->_joystick->touchable());
}

TEST_F(FightEnds, closingAllWindowsLeadsHome)
{
    open(BattleKind::ExpRaid);
    openBattleReportWindow(1, 12);
    ASSERT_TRUE(wait([&] { return Common::battleReportWin.isReady(); }));
    step(1);
    main->closeAllWinodws(); // the report slides away first
    EXPECT_TRUE(wait([&] { return inStreet() && !Common::battleReportWin; }));
}

TEST_F(FightEnds, theNextPlayerSeesNothingOfTheFight)
{
    for (int kind : {BattleKind::Tower, BattleKind::GuildChallenge, BattleKind::TeamRaid})
        for (bool isOnHisWay : {false, true}) {
            open(kind);
            // In the second round of each kind the way home has already begun when the account
            // changes, so what was planned for the arrival has to be dropped as well.
            if (isOnHisWay) battle::leaveFight(battle::Destination::Home);
            main->jobs->session.switchAcount();
            step(0.2);
            settle();
            EXPECT_FALSE(Common::battleWin || Common::fight) << kind;
            step(3);
        }
    enterTown();
    // A regular end of the tower or the guild challenge opens a window at home. None of these may
    // appear for the next player, even after he has entered the town.
    EXPECT_EQ(opened, "");
}

TEST_F(FightEnds, theStarsOfAnEliteStageLieOverTheFightAndBelowItsWindows)
{
    open(BattleKind::Street);
    main->root()->starTimeDown(10, 20, 30);
    openDoubleHitWindow();
    settle();
    step(1);
    const MainRender& root = *main->root();
    // Children with a higher index are drawn later and so lie above: first the fight, then the
    // stars, then the fight's windows.
    int stars = root.indexOf(main->root()->child("starTimeDown"));
    EXPECT_GT(stars, root.indexOf(Common::battleWin.window()));
    EXPECT_LT(stars, root.indexOf(Common::doubleHitWin.window()));
    look("fight_stars");
}

TEST_F(FightEnds, theNextPlayerHasNoLimitsOfAnEliteStage)
{
    open(BattleKind::Street);
    Common::series = Series::Elite;
    Common::eliteLimits.canUseHp = false;
    Common::eliteLimits.perHp = 0.5;
    // The objective and the stars are put up beside the changed limits, because the change of
    // account has to remove all of them.
    ChapterTaskTip::instance().setup();
    main->root()->starTimeDown(10, 20, 30);
    main->jobs->session.switchAcount();
    server->player.set("CityStreetId", 1); // or the fight begins again
    step(0.2);
    settle();
    enterTown();
    EXPECT_TRUE(Common::eliteLimits.canUseHp);
    EXPECT_EQ(health(), 1);
    EXPECT_FALSE(ChapterTaskTip::instance().parent());
    EXPECT_FALSE(main->root()->child("starTimeDown"));
}

TEST_F(FightEnds, whatTheLastMonstersDropIsShownEvenIfTheFightClosesAtOnce)
{
    enterTown();
    openFight(BattleKind::Maze);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    while (battle()._enemyArmyArr.size() > 2) battle().jobs->deaths.delArmy(battle()._enemyArmyArr.first());
    for (HeroClip* army : battle()._enemyArmyArr) {
        // Each of the two remaining monsters carries one item, which gives the count of 2 expected
        // below.
        army->_goodList = Value::list({server->goods(43)});
        kill(leader(), *army);
    }
    battle()._enemyArmyArr.first()->setAlpha(0.1); // he is gone before the other one
    EXPECT_TRUE(wait([] { return Common::itemMovie && Common::itemMovie->count() == 2; }));
}

TEST_F(FightEnds, theTowersFloorIsNotShownInLaterFights)
{
    enterTown();
    city().jobs->streets.worldJump(701); // the goal of a stage stays here, from one street to the next
    ASSERT_TRUE(wait([&] { return inStreet() && Common::isCityOut; }));
    openFight(BattleKind::Tower);
    push(20023, Value::record({{"TaskSortId", ChapterTaskType::TYPE_200}, {"nowLayer", 2}}));
    ASSERT_TRUE(wait([&] { return inFight(); }));
    battle()._holds.insert(battle::Hold::Lesson);
    // The floor has to be shown during the fight, or its absence at the end would prove nothing.
    EXPECT_TRUE(ChapterTaskTip::instance().parent());
    openBattleReportWindow(1, 12);
    settle();
    step(0.5);
    tap("btn_backCity1Bt");
    ASSERT_TRUE(wait([&] { return inStreet() && Common::isCityOut; }));
    // The street outside the town would keep a stage's goal, so the end of the tower itself has to
    // remove it.
    EXPECT_FALSE(ChapterTaskTip::instance().parent());
}

TEST_F(FightEnds, theLastHitCountsForTheComboObjective)
{
    enterTown();
    Common::series = Series::Elite;
    push(20023, Value::record({{"TaskSortId", 102}, {"NeedNum", 30}, {"Info", "连击不断"}, {"Des", "{0}/30"}}));
    push(10655, kLastStreet);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    // The reference is bound to the label's own text, so the last check sees the new wording. A
    // copy would keep saying that the goal isn't reached.
    const std::string& goal = static_cast<Label*>(ChapterTaskTip::instance().childAt(1))->text();
    EXPECT_NE(goal.find("未达成"), goal.npos);
    battle()._battleInfo.set("NowRound", 99); // no wave follows
    // Exactly the number needed, so the goal has to be judged reached when the last enemies die
    // and no wave follows.
    battle()._nowHitNum = 30;
    for (HeroClip* foe : battle()._enemyArmyArr)
        if (!foe->_isDead) kill(leader(), *foe);
    step(0.1);
    EXPECT_NE(goal.find("已达成"), goal.npos) << goal;
}

TEST_F(FightEnds, leavingATrialIsNoDefeat)
{
    enterTown();
    Common::series = Series::Trial;
    city().jobs->streets.worldJump(4101);
    ASSERT_TRUE(wait([&] { return inStreet() && Common::streetId == 41; }));
    server->clearRequests();
    openBattleReportWindow(0, -1);
    settle();
    step(0.3);
    // The 11 characters cover the outcome 0 and the -1 passed to the report. Leaving is sent
    // through 19002 like this, not through 19001 as a lost stage is.
    EXPECT_EQ(sentResults().substr(0, 11), "19002 0|-1|");
    EXPECT_EQ(shownPanel(), "container_raidReportBox");
    tap("btn_raidBackCityBt");
    ASSERT_TRUE(wait([&] { return inStreet() && Common::streetId == 1; }));
    // None of the marks of the trial or of a defeat may remain, since they would affect what the
    // player does next in the street.
    EXPECT_FALSE(Common::series == Series::Trial || Common::fight.isLost || Common::isNeedJumpStreet);
}

TEST(EndParts, moveTogetherWhenPrizesAreMissing)
{
    using namespace battle;
    const SettlementPlaces layout{1, 2, 3, 333, 359, 418};
    const SettlementHeights heights{46, 32, 56};
    // With both prizes, 333 and 359 move by 15 to 318 and 344 and keep their distance of 26.
    // Without drops the layout's 1, 2 and 3 pass through unchanged. Without first prizes 333 and
    // 359 stay, and if the drops are missing too, only the last value differs, 330 instead of 418.
    const struct {
        bool drops, first;
        SettlementPlaces places;
    } cases[] = {
        {true, true, {181, 230, 252, 318, 344, 418}},
        {false, true, {1, 2, 3, 238, 278, 354}},
        {true, false, {204, 265, 287, 333, 359, 418}},
        {false, false, {204, 265, 287, 333, 359, 330}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(placeSettlement(layout, heights, c.drops, c.first), c.places) << c.drops << c.first;
}

TEST(EndParts, experienceFillsBarsLevelByLevel)
{
    using battle::ExpGain;
    // A bar is as long as the need of the next level. At level 1 that is 200, so 50 fills a
    // quarter. Gaining 300 makes 350: one full bar, and the remaining 150 of 300 is a half.
    // Gaining 1000 from 0 fills 200, 300 and 400, and 100 of 500 is left as 0.2. A need of 0 means
    // that there is no further level.
    auto needed = [](int lv) { return lv == 9 ? 0 : lv * 100; };
    const struct {
        int64_t now, gain;
        int lv;
        ExpGain bars;
    } cases[] = {
        {50, 0, 1, {0, 0.25}},  {50, 150, 1, {1, 0}}, {50, 300, 1, {1, 0.5}},
        {0, 1000, 1, {3, 0.2}}, {0, -20, 1, {0, 0}},  {0, 5000, 8, {0, 0}}, // there is no level 9
    };
    for (const auto& c : cases)
        EXPECT_EQ(battle::gainOf(c.now, c.gain, c.lv, needed), c.bars) << c.now << " + " << c.gain;
}
