// The gold run: from its dungeon down the road and home again.
#include "Runner.h"

#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "server/State.h"
#include "stage/RoleRender.h"
#include "windows/heroes/Team.h"

// Plays the gold run on its real screen, from the dungeon to the report and back to the town, and
// disturbs it on the way. Most tests start a run, cause one event such as a lost answer, a
// reconnect or a pause, and then check that the player ends up where he should. Three things recur
// after a run: the scene is gone, the kind of fight is reset and the line-up is the old one. The
// first test checks the formulas for coins and speed without a screen.
TEST(ParkourRules, coinsAndSpeedGrow)
{
    // Every value here is a multiple of 43.2, rounded down: level 30 goes from 4 times (172) to 11
    // times (475). At level 10 coins are worth nothing until later in the run.
    const struct {
        int lv, values[4];
    } coins[] = {{10, {0, 0, 43, 43}}, {16, {43, 86, 86, 129}}, {20, {86, 129, 172, 216}}, {30, {172, 259, 388, 475}}};
    constexpr int kTimes[] = {0, 60, 120, 175};
    for (const auto& coin : coins)
        for (int i = 0; i < 4; ++i) EXPECT_EQ(ParkourDataModel::coinValue(coin.lv, kTimes[i]), coin.values[i]);
    // The rows fit a speed of 5 plus 1 for each full 12.5 s: 62 s hold 4 such steps and give 9, 63
    // s hold 5 and give 10. At 175 s it is 5 + 14 = 19.
    for (auto [seconds, speed] : {std::pair{12, 5}, {13, 6}, {62, 9}, {63, 10}, {174, 18}, {175, 19}, {180, 19}})
        EXPECT_EQ(ParkourDataModel::speedAfter(seconds), speed) << seconds;
}

TEST_F(Runner, runsFromTheDungeonToTheReportAndHome)
{
    enterTown();
    // Remembered as text, since the run is made by one hero and the whole team must be back
    // afterwards.
    std::string lineUp = strByRoleList();
    server->clearRequests();
    startRun();
    touch(TouchPhase::Began, {-9, 200}); // on a long screen the player may touch beside the stage
    touch(TouchPhase::Ended, {-9, 200});
    EXPECT_TRUE(view().road->isJumping());
    play(10);
    play(80);
    int gold = model().eatMoney();
    EXPECT_GT(gold, 5000);
    // The shield also attracts coins, so both states are expected from the one item.
    model().requestUseGoods(GoodsId::Shield);
    settle();
    EXPECT_TRUE(model().is(HERO_INVINCIBLE) && model().is(HERO_MAGNET));
    step(0.3);
    look("runner");
    play();
    ASSERT_FALSE(isRunning());
    gold = model().eatMoney();
    model().requestAddMoney(); // the run is over: coins that he still touches don't count
    EXPECT_EQ(model().eatMoney(), gold);
    ASSERT_TRUE(wait([&] { return Common::battleReportWin.isReady(); }));
    step(1);
    // Read from the server's own record, so this shows that the coins were really credited and not
    // just displayed.
    int before = server->player["GameMoney"].toInt();
    EXPECT_GE(before, gold);
    press("btn_raidBackCityBt");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_FALSE(Common::parkourScene);
    EXPECT_FALSE(Common::fight.kind == BattleKind::RaceRaid);
    EXPECT_EQ(Common::gpuStage->roleRender->_harmSprire->count(), 0) << "no damage number is left";
    EXPECT_TRUE(Common::mainUIWin->touchable() && Common::mainUIWin->_joystick->visible());
    EXPECT_EQ(strByRoleList(), lineUp);

    // Starts the next run at once. Leaving the game during a run leaves nothing behind.
    startRun();
    play(3);
    main->jobs->session.backLogin();
    settle();
    EXPECT_FALSE(Common::parkourScene || Common::cityWin || Common::fight.kind == BattleKind::RaceRaid);
}

TEST_F(Runner, leadsHomeIfTheRunCantStart)
{
    enterTown();
    // This answer only accepts the request. The run's data comes separately as 10200, which lets
    // the test decide what arrives, and when.
    server->reply(10225, 0);
    // Four failures: no record at all, an unknown status, a record without a runner, and a runner
    // in an outfit that doesn't exist.
    const Value never, unknownOutfit = Value::record({{"RoleId", 1}, {"FashionId", 99}, {"IsHead", true}});
    for (const Value& record : {never, Value(-99), Value::record({{"Infos", Value::list()}}),
                                Value::record({{"Infos", Value::list({unknownOutfit})}})}) {
        askForRun();
        // The record is pushed once the town has made way for the scene, so that the failure meets
        // a run that is already being set up.
        ASSERT_TRUE(wait([&] { return Common::parkourScene && !Common::cityWin; }));
        if (!record.isAbsent()) push(10200, record);
        if (record.isNumber()) EXPECT_FALSE(toast().empty()) << "there is no text for this status";
        // Measured from the arrival of the record. Just the case without any record may use up the
        // client's full waiting time.
        double since = Clock::now();
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        if (!record.isAbsent()) EXPECT_LT(Clock::now() - since, 10e3) << "he needn't wait";
        EXPECT_FALSE(Common::parkourScene || Common::fight.kind == BattleKind::RaceRaid);
    }
}

TEST_F(Runner, wearsWhatTheServerSays)
{
    enterTown();
    Value runner = ::fighter(*server, captain(*server));
    runner.merge(Value::record({{"IsHead", true}, {"FashionId", 2}})); // in the town he wears the first outfit
    server->reply(10225, 0);
    askForRun();
    ASSERT_TRUE(wait([&] { return Common::parkourScene && !Common::cityWin; }));
    push(10200, Value::record({{"Infos", Value::list({runner})}, {"UserLv", 20}, {"MaxGameMoney", 99999}}));
    ASSERT_TRUE(wait([&] { return isRunning() || inStreet(); }));
    ASSERT_TRUE(isRunning());
    // Hero 1 in outfit 2. The outfit from the town would give another name.
    EXPECT_EQ(view().myHero->_resName, "1_2");
}

TEST_F(Runner, aReconnectEndsTheRun)
{
    enterTown();
    std::string lineUp = strByRoleList();
    // The second round also shows that a new run can start after one that was broken off.
    for (int answer : {1, -2}) { // 1 = reconnected, -2 = the fight is over
        startRun();
        play(2);
        push(10099, answer);
        ASSERT_TRUE(wait([&] { return inStreet(); })) << answer;
        EXPECT_FALSE(Common::parkourScene || Common::fight.kind == BattleKind::RaceRaid || Common::battleReportWin)
            << answer;
        EXPECT_TRUE(Common::mainUIWin->touchable() && Common::mainUIWin->_joystick->visible()) << answer;
        EXPECT_EQ(strByRoleList(), lineUp) << answer;
    }
}

TEST_F(Runner, startsAlsoIfAChangeOfTheCaptainIsNeverAnswered)
{
    enterTown();
    // The change of captain stays open for good. The run must start all the same and not wait for
    // it.
    server->reply(11601, Value());
    openTeamWindow();
    settle();
    step(0.4);
    for (const char* card : {"roleInfoBg1", "roleInfoBg2"}) press(card);
    EXPECT_EQ(timesAsked(11601), 1);
    main->closeAllWinodws();
    askForRun();
    server->delay(3s);
    EXPECT_TRUE(wait([&] { return isRunning(); }));
}

TEST_F(Runner, theReportComesHoweverLongTheServerNeedsToTakeThePlayerBack)
{
    enterTown();
    startRun();
    server->cut(19002, GameServer::Cut::After);
    model().requestGameOver();
    // The first confirmation meets another cut and brings the alert back; the second meets a
    // server that says nothing for 15 s. The report has to follow in spite of both.
    for (bool isSlow : {false, true}) {
        ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
        isSlow ? server->fallSilent(15s) : server->cut(19002, GameServer::Cut::After);
        press("confirm");
    }
    EXPECT_TRUE(wait([&] { return isShown("btn_raidBackCityBt"); }));
}

TEST_F(Runner, continuesAfterTheAppWasInTheBackground)
{
    // A minute passes while the app is inactive, and the first frame afterwards reports all 60 s
    // at once. Code that took this frame at its word would move everything by a minute.
    auto sleep = [&] {
        App::instance().raise("deactivate");
        Clock::step(60'000);
        App::instance().raise("activate");
        App::instance().frame(60, false);
        pass(1);
    };
    enterTown();
    steer(1);
    step(0.2);
    double place = city()._myHero->x();
    sleep();
    // The stick is still held, so he may walk on a little, but not for a minute.
    EXPECT_NEAR(city()._myHero->x(), place, 150);
    steer(0);
    int street = Common::streetId;

    startRun();
    play(1);
    model().requestUseGoods(GoodsId::Shield);
    settle();
    int hp = model().myHeroData["NowHp"].toInt(), rockets = 0;
    // The missiles due in that minute must not appear together on waking.
    listen(&model(), ParkourDataModel::MISSILE_APPEAR, &view(), [&] { ++rockets; });
    sleep();
    // The shield lasts for much less than a minute, so it still works just because its time stood
    // still as well.
    EXPECT_TRUE(isRunning() && model().is(HERO_INVINCIBLE));
    EXPECT_LE(rockets, 1);
    EXPECT_EQ(model().myHeroData["NowHp"].toInt(), hp);
    // The shield has to go first, or the blow would not count. A loss of all his life then ends
    // the run.
    model().heroStatus &= ~HERO_INVINCIBLE;
    model().requestSubHeroHP(hp);
    EXPECT_FALSE(isRunning());
    EXPECT_EQ(Common::gpuStage->roleRender->_harmSprire->count(), 0) << "no damage number stands still";
    ASSERT_TRUE(wait([&] { return Common::battleReportWin.isReady(); }));
    step(1);
    press("btn_raidBackCityBt");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_EQ(Common::streetId, street);

    // The same in an ordinary fight: neither the leader's place nor the number of foes may jump,
    // and he must not have been beaten meanwhile.
    enterStage();
    place = leader()._centerX();
    steer(1);
    step(0.2);
    int foes = battle()._enemyArmyArr.size();
    double life = leader().nowHp();
    sleep();
    EXPECT_NEAR(leader()._centerX(), place, 300);
    EXPECT_EQ(battle()._enemyArmyArr.size(), foes);
    EXPECT_GT(leader().nowHp(), life * 0.8);
    steer(0);
}

TEST_F(Runner, isAsFastOnASlowDeviceButAFreezeHardlyCounts)
{
    enterTown();
    startRun();
    // The second number is the time that counts. At a speed of 5, a frame of 1/8 s moves the road
    // by 5 * 60 / 8 = 37.5, as on a fast device; a freeze of 2 s counts as 8/60 s and moves it by
    // just 40.
    for (auto [frame, counts] : {std::pair{1 / 60.0, 1 / 60.0}, {1 / 8.0, 1 / 8.0}, {2.0, 8 / 60.0}}) {
        double from = view().road->distance();
        Clock::step(1000 * frame);
        App::instance().frame(frame, false);
        EXPECT_NEAR(from - view().road->distance(), model().speed() * 60 * counts, 0.1) << frame;
    }
}

TEST_F(Runner, anItemIsUsedUpOnceIfTheConnectionBreaks)
{
    enterTown();
    startRun();
    // From 2 shields 1 remains, although the reconnect comes between the request and its answer.
    // With none, the count must not fall below 0 and there is no protection.
    for (int had : {2, 0}) {
        model().initParkourData.set("ItemAegisNum", had);
        model().requestUseGoods(GoodsId::Shield);
        main->dispatch(Kestor::LINE_IS_BACK); // the item's answer may be lost
        settle();                             // the answer arrives after all
        EXPECT_EQ(model().initParkourData["ItemAegisNum"].toInt(), std::max(had - 1, 0));
        EXPECT_EQ(model().is(HERO_INVINCIBLE), had > 0);
        // Longer than the effect lasts, so the next round begins without it.
        pass(11.5);
    }
}

TEST_F(Runner, anItemCanBeRequestedAgainIfNoAnswerComes)
{
    enterTown();
    startRun();
    server->reply(10256, Value());
    // The total of requests so far: the second attempt is held back because the first is still
    // open, the third is sent because the client has given up waiting.
    for (int sent : {1, 1, 2}) {
        model().requestUseGoods(GoodsId::Magnet);
        settle();
        EXPECT_EQ(timesAsked(10256), sent);
        play(8);
    }
}

TEST_F(Runner, anItemCanBeUsedWhileAnotherOneWorks)
{
    enterTown();
    constexpr int kMagnet = GoodsId::Magnet, kShield = GoodsId::Shield;
    constexpr unsigned kBoth = HERO_RUN | HERO_MAGNET | HERO_INVINCIBLE, kPull = HERO_RUN | HERO_MAGNET;
    // The item just used is the one that is blocked a second later, and the other is free. A
    // magnet used during a shield ends the protection within the next second, while a shield used
    // during a magnet keeps both effects.
    const struct {
        int working, item;
        unsigned status, nextSecond;
        std::string free; ///< the items that can be used a second later
    } cases[] = {{0, kMagnet, kPull, kPull, "405 "},
                 {0, kShield, kBoth, kBoth, "404 "},
                 {kMagnet, kShield, kBoth, kBoth, "404 "},
                 {kShield, kMagnet, kBoth, kPull, "405 "}};
    for (const auto& row : cases) {
        SCOPED_TRACE(std::to_string(row.working) + " " + std::to_string(row.item));
        auto run = make<ParkourDataModel>();
        run->takeRecord(Value::record({{"Infos", Value::list({Value::record({{"IsHead", true}, {"MaxHp", 9}})})}}));
        run->requestStarting();
        // The server's answer is given by hand, so the effect begins at once and at a known time.
        auto use = [&](int item) {
            run->requestUseGoods(item);
            run->goodsUsed(std::to_string(item) + ",0");
        };
        if (row.working) use(row.working);
        pass(2.5);
        // The times below count from here: the effects still hold after 1.1 + 8.5 = 9.6 s and are
        // over after 11.2 s.
        use(row.item);
        EXPECT_EQ(run->heroStatus, row.status);
        pass(1.1);
        EXPECT_EQ(run->heroStatus, row.nextSecond);
        std::string free;
        // An item is free if asking for it sends a request in block 102; the log is cleared before
        // each try so that they don't mix.
        for (int item : {kMagnet, kShield}) {
            server->clearRequests();
            run->requestUseGoods(item);
            settle();
            if (!asked(102).empty()) free += std::to_string(item) + " ";
            run->goodsUsed({}); // any answer allows the next request
        }
        EXPECT_EQ(free, row.free);
        pass(8.5);
        EXPECT_EQ(run->heroStatus, row.nextSecond);
        pass(1.6);
        EXPECT_EQ(run->heroStatus, unsigned(HERO_RUN));
        run->requestGameOver();
    }
}
