// Gold runs by random touches, with others who come and write, phone calls and lost connections. Every run ends, its
// gold is shown and paid once, and nothing is left behind. RUNS=300 plays that many; a failure prints what was done.
#include "Chance.h"
#include "data/Team.h"
#include "hud/JoyStick.h"
#include "Runner.h"

constexpr int kInARow = 2;

/// Several runs of one player; the parameter is the random seed.
class AnyRun : public Runner, public testing::WithParamInterface<int>, protected Chance
{
protected:
    AnyRun() : Chance(GetParam(), phone, habits) {}
    void note(const std::string& what) { _log += fmt::format("{:.1f} {}, ", _time, what); }
    int gold() { return server->player["GameMoney"].toInt(); }

    /// Opens the dungeon and presses whatever is there until the run has begun.
    void begin()
    {
        if (oneIn(5)) server->cut(10225, GameServer::Cut(pick(2)));
        EXPECT_TRUE(wait([&] {
            answer();
            if (inStreet() && !Common::raidWin) openRaidWindow();
            for (const char* button : {"gotoRaidBt1", "raidBg1"})
                if (isShown(button)) return press(button), step(1), false; // the answer may take that long
            return isRunning();
        }));
    }
    void useItem() { tapAt(onStage({320.0 + 150 * pick(2), 430})); }
    void loseAnswer() { server->cut(oneIn(2) ? 10256 : 19002, GameServer::Cut(pick(2))); }
    void pressBack()
    {
        App::instance().raise("back");
        step(0.5);
        App::instance().raise("back");
    }
    void doAnything()
    {
        static constexpr struct {
            const char* name;
            void (*act)(AnyRun& my);
        } kHabits[] = {
            {"uses an item", [](auto& my) { my.useItem(); }},
            {"fidgets", [](auto& my) { my.fidget(); }},
            {"fidgets", [](auto& my) { my.fidget(); }},
            {"presses the key back", [](auto& my) { my.pressBack(); }},
            {"takes a call", [](auto& my) { my.takeCall(); }},
            {"hears nothing", [](auto& my) { my.server->fallSilent(Ms(my.pick(8000))); }},
            {"has a slow line", [](auto& my) { my.server->delay(Ms(my.pick(900))); }},
            {"loses the line", [](auto& my) { my.server->drop(); }},
            {"loses an answer", [](auto& my) { my.loseAnswer(); }},
        };
        const auto& habit = one(kHabits);
        note(habit.name);
        habit.act(*this);
    }
    /// Runs until he is in the town again. After some time he no longer jumps, and the first bomb ends the run.
    void run()
    {
        constexpr double kLook = 1 / 20.0, kLongest = 400;
        int had = gold(), got = 0, jumps = pick(40);
        bool isReported = false;
        player = {.late = 0.1 * pick(4), .errs = 0.02 * pick(5), .overlooks = 5. * pick(5)};
        for (_time = 0; _time < kLongest && !inStreet(); _time += kLook) {
            if (Common::parkourScene) got = model().eatMoney();
            if (isRunning() && _time > jumps) model().myHeroData.set("NowHp", 1);
            if (isRunning() && _time < jumps && player.leaps(model(), *view().road, kLook)) jump();
            if (oneIn(60)) doAnything();
            if (oneIn(90)) note(happen(*server));
            if (oneIn(30)) answer();
            if (Common::battleReportWin && isShown("btn_raidBackCityBt")) {
                isReported = true;
                if (oneIn(60)) tap("btn_raidBackCityBt");
            }
            EXPECT_GE(gold(), had) << "nothing was bought";
            step(kLook);
        }
        note("is home");
        EXPECT_TRUE(inStreet());
        bool mayBeRefused = habits.find("strict") != std::string::npos;
        EXPECT_TRUE(isReported || _isForgotten || mayBeRefused);
        if (isReported || gold() != had) EXPECT_EQ(gold() - had, got);
    }

    bool _isForgotten = false; ///< the server no longer knows the run after a reconnect
    double _time = 0;          ///< seconds since this run began
    std::string _log;
};

TEST_P(AnyRun, endsAndIsPaidOnce)
{
    seedChance(unsigned(GetParam()));
    for (int item : {404, 405}) gain(*server, server->goods(item, pick(3)), Told::Silently);
    enterTown();
    std::string lineUp = strByRoleList();
    server->delay(Ms(one(std::vector{0, 60, 400, 900})));
    _isForgotten = oneIn(4);
    if (_isForgotten) server->reply(10099, oneIn(2) ? 1 : -2);
    for (int i = 0; i < kInARow && !HasFailure(); ++i) {
        begin();
        run();
        lift();
        server->delay(Ms(0));
        step(8), settle(); // the server may still be silent
        EXPECT_TRUE(wait([&] { return answer(), inStreet(); }));
        main->closeAllWinodws();
        EXPECT_FALSE(Common::parkourScene || Common::battleReportWin || Clock::isGamePaused());
        EXPECT_EQ(Common::fight.kind, BattleKind::None);
        EXPECT_TRUE(Common::mainUIWin->touchable() && Common::mainUIWin->_joystick->visible());
        EXPECT_EQ(strByRoleList(), lineUp);
        if (!_isForgotten) EXPECT_EQ(Common::gameMoney, gold());
        expectPeace();
        EXPECT_TRUE(canWalk());
    }
    if (HasFailure()) look(fmt::format("run_{}", GetParam())), ADD_FAILURE() << _log;
}

INSTANTIATE_TEST_SUITE_P(, AnyRun, testing::Range(0, players("RUNS", kInARow)));
