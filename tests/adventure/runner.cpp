// The gold run: from its dungeon down the road and home again.
#include "AdventureTest.h"

#include "data/Team.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourElement.h"
#include "parkour/ParkourView.h"

TEST(ParkourRules, coinsAndSpeedGrow)
{
    const struct {
        int lv, values[4];
    } coins[] = {{10, {0, 0, 43, 43}}, {16, {43, 86, 86, 129}}, {20, {86, 129, 172, 216}}, {30, {172, 259, 388, 475}}};
    constexpr int kTimes[] = {0, 60, 120, 175};
    for (const auto& coin : coins)
        for (int i = 0; i < 4; ++i) EXPECT_EQ(ParkourDataModel::coinValue(coin.lv, kTimes[i]), coin.values[i]);
    for (auto [seconds, speed] : {std::pair{12, 5}, {13, 6}, {62, 9}, {63, 10}, {174, 18}, {175, 19}, {180, 19}})
        EXPECT_EQ(ParkourDataModel::speedAfter(seconds), speed) << seconds;
}

class Runner : public AdventureTest
{
protected:
    ParkourView& view() { return *Common::parkourScene->view.get(); }
    ParkourDataModel& model() { return *Common::parkourScene->dataModel.get(); }
    bool isRunning() { return Common::parkourScene && model().is(HERO_RUN); }

    void startRun()
    {
        main->openRaidWindow();
        settle();
        step(0.4);
        press("raidBg1");
        press("gotoRaidBt1");
        ASSERT_TRUE(wait([&] { return isRunning(); }));
    }
    void jump()
    {
        touch(TouchPhase::Began, {100, 200});
        touch(TouchPhase::Ended, {100, 200});
    }
    /// Leaps when the danger will be beneath him at the top of the jump.
    void watch()
    {
        constexpr double kHalfJump = 0.5 / 1.2;
        Rect hero = view().myHero->bounds(&view());
        double speed = model().speed() * 60;
        for (int layer : {0, 2}) {
            auto* elements = static_cast<Container*>(view().childAt(layer));
            for (int i = 0; i < elements->count(); ++i) {
                auto* element = static_cast<ParkourElement*>(elements->childAt(i));
                if (element->kind() == ParkourElement::Coin || element->isHit || element->y() < 250) continue;
                Rect box = element->hitBox();
                double way = box.x + elements->x() + box.width / 2 - hero.x - hero.width / 2;
                if (way > 0 && way <= speed * (layer ? 1.5 : 1) * kHalfJump) return jump();
            }
        }
    }
    void play(double seconds = 200)
    {
        for (double time = 0; time < seconds && isRunning(); time += 1 / 30.0) {
            watch();
            step(1 / 30.0);
        }
    }
};

TEST_F(Runner, leadsFromTheDungeonDownTheRoadAndHome)
{
    enterTown();
    std::string lineUp = IncClass::strByRoleList();
    peer->forget();
    startRun();
    play(10);
    play(80);
    int gold = model().eatMoney();
    EXPECT_GT(gold, 5000);
    model().requestUseGoods(ParkourDataModel::Shield);
    settle();
    EXPECT_TRUE(model().is(HERO_INVINCIBLE) && model().is(HERO_MAGNET));
    step(0.3);
    play();
    ASSERT_FALSE(isRunning());
    gold = model().eatMoney();
    ASSERT_TRUE(wait([&] { return Common::battleReportWin.isReady(); }));
    step(1);
    int before = peer->player["GameMoney"].toInt();
    EXPECT_GE(before, gold);
    press("btn_raidBackCityBt");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_FALSE(Common::parkourScene);
    EXPECT_FALSE(Common::isRaceRaid);
    EXPECT_TRUE(Common::mainUIWin->touchable() && Common::mainUIWin->_joystick->visible());
    EXPECT_EQ(IncClass::strByRoleList(), lineUp);

    // The next one at once; whoever leaves the game in the middle of it leaves nothing behind.
    startRun();
    play(3);
    main->backLogin();
    settle();
    EXPECT_FALSE(Common::parkourScene || Common::cityWin || Common::isRaceRaid);
}

TEST_F(Runner, whatCannotStartLeadsHome)
{
    enterTown();
    peer->reply(10225, 0);
    for (const Value& record : {Value(-1), Value::record({{"Infos", Value::list()}})}) {
        main->openRaidWindow();
        settle();
        step(0.4);
        press("raidBg1");
        press("gotoRaidBt1");
        ASSERT_TRUE(wait([&] { return Common::parkourScene && !Common::cityWin; }));
        push(10200, record);
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        EXPECT_FALSE(Common::parkourScene || Common::isRaceRaid);
    }
}
