// A bad line on the way from scene to scene: whoever reconnects when he is asked to gets where he wanted to go.
#include "AdventureTest.h"

#include "city/Jobs.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourView.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"
#include "wire/ClientSocket.h"

struct Journey {
    const char* name;
    int code; ///< the request on which it depends
    std::function<void()> open;
    std::vector<const char*> way; ///< what is pressed then
};

static void PrintTo(const Journey& journey, std::ostream* out) { *out << journey.name; }

enum class Trouble { CutBefore, CutAfter, Silence };

class BadRoad : public AdventureTest, public testing::WithParamInterface<std::tuple<Journey, Trouble>>
{
protected:
    void SetUp() override
    {
        AdventureTest::SetUp();
        every(main, 100ms, [this] { watch(); });
    }
    /// Reconnects when he is asked to.
    void watch()
    {
        bool isTown = Common::cityWin && !Common::battleWin && !Common::parkourScene;
        _isHalfSeen |= isTown && !city()._myHero && !city()._isStorying && !main->isSceneLoading();
        if (!Common::socketConn || !Common::socketConn->isAlertTip()) return;
        if (!isShown("confirm")) return; // yet
        Point yes = find("confirm")->toScreen({20, 20});
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Screen::instance().touch(9, phase, yes);
    }
    void begin(Trouble trouble, int code)
    {
        if (trouble == Trouble::Silence) return peer->fallSilent(20s);
        peer->cut(code, trouble == Trouble::CutBefore ? Peer::Cut::Before : Peer::Cut::After);
    }
    bool isShown(const char* control)
    {
        try {
            return find(control);
        } catch (const std::exception&) {
            return false;
        }
    }
    /// Everybody falls at a touch.
    bool win()
    {
        return wait([&] {
            if (Common::parkourScene && Common::parkourScene->dataModel->is(HERO_RUN))
                Common::parkourScene->dataModel->requestGameOver();
            if (!inFight()) return Common::battleReportWin.isReady() || inStreet();
            for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
            if (Common::fight->isDuel)
                playByHand();
            else if (!Common::hasAiOnMyHero)
                FightTest::press("automaticBt");
            return false;
        });
    }

    /// In the tower a floor higher first.
    void leaveReport()
    {
        step(0.5);
        bool climbs = Common::fight->hasFloors && isShown("nextbutten") && Common::nowTowLayer < 3;
        if (climbs) return tap("nextbutten");
        if (Common::fight->hasFloors && isShown("nextbutten") && !static_cast<Button*>(find("nextbutten"))->isEnabled())
            return;
        for (const char* button : {"btn_raidBackCityBt", "btn_pickGiftBt", "btn_backCity1Bt"})
            if (isShown(button)) return press(button);
        if (!Common::fight->isArena) return;
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) touch(phase, {20, 20});
    }

    bool _isHalfSeen = false;
};

TEST_P(BadRoad, leadsThereAndHome)
{
    const auto& [journey, trouble] = GetParam();
    enterTown();
    peer->forget();
    if (trouble != Trouble::Silence || journey.way.empty()) begin(trouble, journey.code);
    journey.open();
    settle();
    step(0.5);
    for (const char* control : journey.way) {
        ASSERT_TRUE(wait([&] { return isShown(control); })) << control;
        if (trouble == Trouble::Silence && control == journey.way.back()) begin(trouble, journey.code);
        press(control);
    }
    for (int i = 0; i < 120 && !(win() && inStreet()); ++i) leaveReport();
    EXPECT_TRUE(inStreet());
    EXPECT_FALSE(_isHalfSeen) << "a street without its hero";
    EXPECT_FALSE(Common::loginWin) << "nobody has to sign in anew";
    EXPECT_EQ(peer->player["CityStreetId"].toInt(), Common::streetId);
    EXPECT_EQ(Common::nowPH, peer->player["NowPH"].toInt());
}

static void openStages() { openBigMapWindow(); }

static const Journey kJourneys[] = {
    {"street", 10609, [] { Common::cityWin->jobs->streets.worldJump(103); }, {}},
    {"start", 10207, openStages, {"box_7", "btn_flyMapBt"}},
    {"wave", 10257, openStages, {"box_7", "btn_flyMapBt"}},
    {"result", 19002, openStages, {"box_7", "btn_flyMapBt"}},
    {"arena", 19002, [] { openArenaWindow(); }, {"rolePvpBt", "playerStand5", "gotoRolePvpBt"}},
    {"tower", 19005, [] { openTowerWindow(); }, {"TowBox_1", "selectRole1", "fightTowerBt"}},
    {"gold", 10225, [] { openRaidWindow(); }, {"raidBg1", "gotoRaidBt1"}},
};
constexpr const char* kTroubles[] = {"cutBefore", "cutAfter", "silent"};

INSTANTIATE_TEST_SUITE_P(, BadRoad,
                         testing::Combine(testing::ValuesIn(kJourneys),
                                          testing::Values(Trouble::CutBefore, Trouble::CutAfter, Trouble::Silence)),
                         [](const auto& info) {
                             return std::string(std::get<0>(info.param).name) + "_" +
                                    kTroubles[int(std::get<1>(info.param))];
                         });
