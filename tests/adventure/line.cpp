// Bad connections on the way from scene to scene: a player who reconnects when asked gets where he wanted to go.
#include "AdventureTest.h"

#include "battle/Jobs.h"
#include "city/Jobs.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourView.h"
#include "server/State.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"
#include "wire/ClientSocket.h"

// Slow and Silence affect all answers; the two cuts hit one request, either before or after the
// server has handled it. After the second kind the server has already acted, so a repeated request
// must not act twice.
enum class Trouble { Slow, CutBefore, CutAfter, Silence };
// Indexed by Trouble, so the order must be the same.
constexpr const char* kTroubles[] = {"slow", "cutBefore", "cutAfter", "silent"};

// A game whose player watches the connection: in every frame he agrees to reconnect if asked and
// notes whether the street was ever shown without its hero.
class Abroad : public AdventureTest
{
protected:
    void SetUp() override
    {
        AdventureTest::SetUp();
        listen(main, "enterFrame", main, [this] { watch(); }); // a timer would stop whenever the fight is paused
    }
    /// Reconnects when the game asks for it.
    void watch()
    {
        bool isTown = Common::cityWin && !Common::battleWin && !Common::parkourScene;
        // Stories and loading are excepted, as the hero may be absent then. Once seen, it stays
        // noted, since a single such frame is a failure.
        _isHalfSeen |= isTown && !city()._myHero && !city()._isStorying && !main->isSceneLoading();
        if (!Common::socketConn || !Common::socketConn->isAlertTip()) return;
        if (!isShown("confirm")) return; // not shown yet
        // A point inside the button, converted because the screen takes touches in its own
        // coordinates.
        Point yes = find("confirm")->toScreen({20, 20});
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Screen::instance().touch(9, phase, yes);
    }
    void begin(Trouble trouble, int code)
    {
        // Slow and Silence don't look at the code; a cut waits until the request with this code
        // comes.
        if (trouble == Trouble::Slow) return server->delay(400ms);
        if (trouble == Trouble::Silence) return server->fallSilent(20s);
        server->cut(code, trouble == Trouble::CutBefore ? GameServer::Cut::Before : GameServer::Cut::After);
    }

    bool _isHalfSeen = false;
};

// One way from the street to a fight or another street, with the request on which the connection
// fails.
struct Outing {
    const char* name;
    int code; ///< the request that is disturbed
    std::function<void(GameServer&)> open;
    std::vector<const char*> way; ///< the controls pressed after open()
};

// The test framework finds this by its name and prints the journey's name instead of its bytes.
static void PrintTo(const Outing& journey, std::ostream* out) { *out << journey.name; }

class OutingOnBadConnection : public Abroad, public testing::WithParamInterface<std::tuple<Outing, Trouble>>
{
protected:
    /// Plays until the fight is won; every enemy falls at the first hit.
    bool win()
    {
        return wait([&] {
            // Noted at each poll, because the fight may be over by the time the caller looks.
            _hasFought |= inFight() || (Common::parkourScene && Common::parkourScene->dataModel->is(HERO_RUN));
            if (Common::parkourScene && Common::parkourScene->dataModel->is(HERO_RUN))
                Common::parkourScene->dataModel->requestGameOver();
            if (!inFight()) return Common::battleReportWin.isReady() || inStreet();
            // The minimum keeps fallen foes at 0; setting 1 for all would raise them again.
            for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
            if (Common::fight->isDuel)
                playByHand();
            else if (!Common::hasAiOnMyHero)
                FightTest::press("automaticBt");
            // Not won yet, so wait() lets the game go on and asks again.
            return false;
        });
    }

    /// Leaves the report; in the tower goes to the next floor first.
    void leaveReport()
    {
        step(0.5);
        bool climbs = Common::fight->hasFloors && isShown("nextbutten") && Common::nowTowLayer < 3;
        if (climbs) return tap("nextbutten");
        // A disabled button means that the way to the next floor is already being asked for, so
        // leaving now would cross it. The caller tries again later.
        if (Common::fight->hasFloors && isShown("nextbutten") && !static_cast<Button*>(find("nextbutten"))->isEnabled())
            return;
        for (const char* button : {"btn_raidBackCityBt", "btn_pickGiftBt", "btn_backCity1Bt"})
            if (isShown(button)) return press(button);
        // The arena's report has none of these buttons and closes at a touch on the screen.
        if (!Common::fight->isArena) return;
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) touch(phase, {20, 20});
    }

    bool _hasFought = false;
};

TEST_P(OutingOnBadConnection, reachesItsGoalAndLeadsHome)
{
    const Outing& journey = std::get<0>(GetParam());
    Trouble trouble = std::get<1>(GetParam());
    enterTown();
    constexpr int kMostStamina = 6;
    int stamina = server->player["NowPH"].toInt();
    // A cut lies in wait for its request and can be set now. Silence starts at once and would be
    // over or hit the wrong step, so it waits for the last control, unless there is none.
    if (trouble != Trouble::Silence || journey.way.empty()) begin(trouble, journey.code);
    journey.open(*server);
    settle();
    step(0.5);
    for (const char* control : journey.way) {
        ASSERT_TRUE(wait([&] { return isShown(control); })) << control;
        step(1);
        if (trouble == Trouble::Silence && control == journey.way.back()) begin(trouble, journey.code);
        press(control);
    }
    // A disturbed request can leave him in the street with the last button still shown, and then
    // he has to press it again.
    auto isAway = [&] { // or presses again while he is still in the street
        if (inStreet() && isShown(journey.way.back())) press(journey.way.back());
        return !inStreet();
    };
    // The street journey has no controls and stays in a street. The empty check also keeps back()
    // from being called on an empty list.
    EXPECT_TRUE(journey.way.empty() || wait(isAway));
    // Each round plays to a report or the street and then leaves the report. The tower needs
    // several rounds, one for each floor, and the limit ends a journey that never gets home.
    for (int i = 0; i < 120 && !(win() && inStreet()); ++i) leaveReport();
    EXPECT_TRUE(inStreet());
    EXPECT_FALSE(_isHalfSeen) << "a street without its hero";
    EXPECT_FALSE(Common::loginWin) << "no new login is needed";
    settle();
    EXPECT_TRUE(!_hasFought || server->memory["fight"]["Report"].isRecord()) << "the server has got the result";
    // After all the reconnecting, client and server must agree on the street and on the stamina.
    EXPECT_EQ(server->player["CityStreetId"].toInt(), Common::streetId);
    EXPECT_EQ(Common::nowPH, server->player["NowPH"].toInt());
    EXPECT_GE(Common::nowPH, stamina - kMostStamina) << "paid once";
}

static void openStages(GameServer&) { openBigMapWindow(); }
static void openMaze(GameServer& server)
{
    // The foe stands at 12 and the player at 11, so a single step to the right starts the fight.
    Value foe = Value::record({{"Position", 12}, {"EventType", 1}});
    Value board = Value::record({{"Id", 1}, {"NowPosi", 11}, {"StepNum", 20}, {"PosiList", Value::list({foe})}});
    board.set("PastList", Value::list({11}));
    featureState(server, "Maze").merge(board);
    openMazeWindow();
}

// Four of these take the same way into a stage and differ in the request that is disturbed:
// entering, starting, the next wave or the result.
static const Outing kJourneys[] = {
    {"street", 10609, [](GameServer&) { Common::cityWin->jobs->streets.worldJump(103); }, {}},
    {"entry", 11502, openStages, {"box_7", "btn_flyMapBt"}},
    {"start", 10207, openStages, {"box_7", "btn_flyMapBt"}},
    {"wave", 10257, openStages, {"box_7", "btn_flyMapBt"}},
    {"result", 19002, openStages, {"box_7", "btn_flyMapBt"}},
    {"arena", 19002, [](GameServer&) { openArenaWindow(); }, {"rolePvpBt", "playerStand5", "gotoRolePvpBt"}},
    {"tower", 19005, [](GameServer&) { openTowerWindow(); }, {"TowBox_1", "selectRole1", "fightTowerBt"}},
    {"maze", 19002, openMaze, {"enterMazeBt", "arrowRight"}},
    {"mazeEntry", 12901, openMaze, {"enterMazeBt", "arrowRight"}},
    {"gold", 10225, [](GameServer&) { openRaidWindow(); }, {"raidBg1", "gotoRaidBt1"}},
};

// Ten journeys with four troubles each make 40 tests.
INSTANTIATE_TEST_SUITE_P(, OutingOnBadConnection,
                         testing::Combine(testing::ValuesIn(kJourneys),
                                          testing::Values(Trouble::Slow, Trouble::CutBefore, Trouble::CutAfter,
                                                          Trouble::Silence)),
                         [](const auto& info) {
                             // Gives names such as street_slow, as the framework accepts only
                             // letters, digits and underscores and needs each name once.
                             return std::string(std::get<0>(info.param).name) + "_" +
                                    kTroubles[int(std::get<1>(info.param))];
                         });

// Revives once with an item during the fight and once with crystals after a defeat, each time on a
// bad connection.
class ReviveOnBadConnection : public Abroad, public testing::WithParamInterface<Trouble>
{
};

TEST_P(ReviveOnBadConnection, happensAndIsPaidOnce)
{
    enterTown();
    enterStage();
    constexpr int kPartner = 2;
    auto disarm = [this] {
        for (HeroClip* army : battle()._myArmyArr) army->_atk = army->_mAtk = 0; // so that nobody wins meanwhile
    };
    disarm();
    kill(*battle()._enemyArmyArr.first(), *fighter(kPartner));
    step(3);
    begin(GetParam(), 10298);
    // wait() calls this until the partner stands, so the request may go out several times, as from
    // an impatient player.
    auto rise = [&] {
        battle().jobs->revive.sendreliveOneHero(0, 0, kPartner);
        step(1);
        return fighter(kPartner);
    };
    EXPECT_TRUE(wait(rise));
    EXPECT_EQ(battle().itemReviveNum, 0);

    // Done again in case the partner has risen with his attack restored.
    disarm();
    int crystals = server->player["Money"].toInt();
    // With the whole army dead the fight is lost, and the report offers to go on for crystals.
    for (HeroClip* army : battle()._myArmyArr) kill(*battle()._enemyArmyArr.first(), *army);
    ASSERT_TRUE(wait([&] { return Common::battleReportWin && isShown("addHp"); }));
    begin(GetParam(), 19004);
    // Taps as long as the offer is shown, so a lost answer leads to another tap. It ends when the
    // report is gone and the partner fights again.
    EXPECT_TRUE(wait([&] {
        if (Common::battleReportWin && isShown("addHp")) tap("addHp");
        return !Common::battleReportWin && inFight() && fighter(kPartner);
    }));
    // A revival costs 20, so paying for a repeated request as well would show as 40.
    EXPECT_EQ(crystals - server->player["Money"].toInt(), 20) << "once";
    // The defeat must be taken back too, or the resumed fight would still count as lost.
    EXPECT_FALSE(Common::fight.isLost);
}

INSTANTIATE_TEST_SUITE_P(, ReviveOnBadConnection,
                         testing::Values(Trouble::Slow, Trouble::CutBefore, Trouble::CutAfter, Trouble::Silence),
                         [](const auto& info) { return kTroubles[int(info.param)]; });
