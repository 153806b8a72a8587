// Bad connections, and a player who presses again and again until he sees the result.
#include "city/TownTest.h"
#include "data/Rules.h"
#include "data/Team.h"
#include "goods/GoodsTest.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "native/NativeConfirm.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourDataModel.h"
#include "parkour/ParkourRoad.h"
#include "parkour/ParkourView.h"
#include "server/State.h"
#include "server/Tasks.h"
#include "stage/MainRender.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/events/Activities.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/Daily.h"
#include "windows/goals/First.h"
#include "windows/goals/Story.h"
#include "windows/goods/Bag.h"
#include "windows/goods/Shop.h"
#include "windows/goods/VipUpGrade.h"
#include "windows/heroes/role/Role.h"
#include "windows/social/Chat.h"
#include "windows/social/Mail.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

class BadConnection : public GoodsTest
{
protected:
    using Cut = GameServer::Cut;
    const std::vector<std::pair<const char*, std::function<void(int)>>> troubles = {
        {"slow", [this](int) { server->delay(400ms); }},
        {"silent", [this](int) { server->fallSilent(20s); }},
        {"cut before", [this](int code) { server->cut(code, Cut::Before); }},
        {"cut after", [this](int code) { server->cut(code, Cut::After); }},
    };

    /// How often the server has received this code.
    int heard(int code) { return int(std::ranges::count(server->requests(), code, &Request::code)); }
    /// Presses twice a second until the result is seen.
    bool persist(const std::function<void()>& press, const std::function<bool()>& isSeen)
    {
        for (int i = 0; i < 120 && !isSeen(); ++i) {
            if (Common::socketConn->isAlertTip())
                tap("confirm");
            else
                press();
            step(0.5);
            settle();
        }
        return isSeen();
    }
};

TEST_F(BadConnection, allowsTheLogin)
{
    for (auto& [name, begin] : troubles) {
        SCOPED_TRACE(name);
        askForServers();
        begin(10050);
        EXPECT_TRUE(persist(
            [&] {
                if (isShown("joingamebutten")) tap("joingamebutten");
            },
            [] { return Common::isLoginFinish; }));
        server->delay(0ms);
        main->jobs->session.switchAcount();
        settle();
        step(1);
    }
}

TEST_F(BadConnection, neverMakesThePlayerPayTwice)
{
    enterTown();
    constexpr const char* kWords[] = {"早上好", "中午好", "下午好", "晚上好"};
    int trouble = 0;
    bool isTyped = false;
    auto seen = [] { return Common::money + int(Common::gameMoney); };
    auto purse = [&] { return server->player["Money"].toInt() + server->player["GameMoney"].toInt(); };
    const struct {
        const char* name;
        int code;
        std::function<void()> press;
        std::function<int()> seen, kept; ///< what the player sees of it, and what the server has stored
    } deeds[] = {
        {"talk", 10701,
         [&] {
             if (Common::storyWin) return tap(Common::storyWin.window());
             if (List& tasks = list("taskList"); tasks.collection() && tasks.collection()->size()) tap(tasks.row(0));
         },
         [] { return Common::nowTaskId; }, [&] { return mainTask(*server); }},
        {"purchase", 10803,
         [&] {
             if (!Common::equipShopWin) openEquipShopWindow(), settle();
             if (isShown("buyItemBt")) return tap("buyItemBt");
             List& shelf = list("shopList");
             if (shelf.collection() && shelf.collection()->size()) tap(shelf.row(trouble));
         },
         seen, purse},
        {"upgrade", 10113,
         [&] {
             if (!Common::roleWin) openRoleWindow(1 + trouble), settle(); // another hero each time
             if (isShown("btn_strengthenBt"))
                 tap("btn_strengthenBt");
             else if (isShown("btn_goStrengthenBt"))
                 tap("btn_goStrengthenBt");
         },
         seen, purse},
        {"chat", 11701,
         [&] {
             if (!Common::chatWin) openChatWindow(), settle(), step(0.6);
             auto* words = static_cast<TextInput*>(find("chatTxt"));
             if (!std::exchange(isTyped, true)) words->setText(kWords[trouble]);
             if (!words->text().empty()) tap("chatBt");
         },
         [&] {
             int count = 0;
             if (Common::chatWin && list("chatList").collection())
                 for (const Value& line : list("chatList").collection()->list())
                     count += line["Info"] == kWords[trouble];
             return count;
         },
         [&] {
             int count = 0;
             for (const Value& line : featureState(*server, "Talk")["world"])
                 count += line.text().find(kWords[trouble]) != std::string::npos;
             return count;
         }},
    };
    for (auto& [name, begin] : troubles) {
        for (auto& deed : deeds) {
            SCOPED_TRACE(std::string(name) + ", " + deed.name);
            main->closeAllWinodws();
            reachTask(*server, 51); // the first talk again
            push(10604, taskList(*server));
            push(10602, taskMarks(*server));
            step(0.6);
            int before = deed.seen();
            server->clearRequests();
            if (deed.code == 10701) // he has to be listening already
                persist(deed.press, [] { return Common::storyWin.isReady() && !Common::storyWin->isWaiting(); });
            begin(deed.code);
            EXPECT_TRUE(persist(deed.press, [&] { return deed.seen() != before; }));
            step(1);
            settle();
            if (deed.code != 10701) EXPECT_EQ(heard(deed.code), 1); // the end of a talk may be sent several times
            EXPECT_EQ(deed.seen(), deed.kept());
            EXPECT_TRUE(Common::cityWin && !Common::loginWin) << "no new login is needed";
            server->delay(0ms);
        }
        isTyped = false;
        ++trouble;
    }
}

TEST_F(BadConnection, doesntLoseTheGoodsOfMails)
{
    constexpr int kPotion = 28;
    enterTown();
    for (Cut cut : {Cut::Before, Cut::After}) {
        featureState(*server, "Mail").clear();
        int potions = owned(*server, kPotion);
        for (const char* title : {"一", "二"})
            sendMail(*server,
                     Value::record({{"Title", title},
                                    {"Goods", Value::list({Value::record({{"goods", kPotion}, {"Num", 5}})})}}));
        openMailWindow();
        settle();
        step(0.5);
        server->cut(12502, cut);
        auto take = [&] {
            if (isShown("pickGoodsBt")) tap("pickGoodsBt");
        };
        EXPECT_TRUE(persist(take, [&] { return featureState(*server, "Mail").empty(); }));
        EXPECT_FALSE(Common::mailWin) << "the last one closes it";
        EXPECT_EQ(owned(*server, kPotion), potions + 10);
        step(3);
        push(10602, Value::list()); // any message now shows that the server has received everything before
    }
}

/// The fight stands still while the game asks to reconnect, and one missing answer isn't taken for a lost connection.
TEST_F(BadConnection, pausesAFightButDoesntEndIt)
{
    enterTown();
    enterStage();
    auto fighters = [&] {
        std::string all;
        for (const HeroClip* army : battle()._allArmyArr) all += fmt::format("{}:{} ", army->_centerX(), army->nowHp());
        return all;
    };
    int ticks = 0;
    every(Common::battleWin.window(), 100ms, [&] { ++ticks; });
    server->drop();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    std::string before = fighters();
    int ticked = ticks;
    main->root()->starTimeDown(2, 2, 2);
    step(3);
    EXPECT_EQ(fighters(), before);
    EXPECT_EQ(ticks, ticked) << "timers stand still, too";
    EXPECT_EQ(Common::superRaidStar, 3) << "and no star of an elite stage is lost";
    main->root()->clearStarTime();
    tap("confirm");
    EXPECT_TRUE(wait([&] { return fighters() != before; }));

    for (HeroClip* foe : battle()._enemyArmyArr) foe->_atk = foe->_mAtk = 1;
    server->clearRequests();
    server->fallSilent(20s);
    askOnce(Common::battleWin.window(), nullptr, 10256, {1, 1});
    step(21);
    settle();
    EXPECT_EQ(heard(10099), 0);
    EXPECT_TRUE(inFight());
}

class LostAnswer : public BadConnection
{
protected:
    void SetUp() override
    {
        BadConnection::SetUp();
        enterTown();
    }
    /// Presses once. The connection breaks before the answer to `code` arrives, and the player reconnects.
    void lose(int code, const std::function<void()>& press)
    {
        server->clearRequests();
        server->cut(code, Cut::After);
        press();
        ASSERT_TRUE(persist([] {}, [&] { return heard(10099) > 0; })) << code;
        step(1);
        settle();
    }
    ParkourDataModel& enterRun()
    {
        openRaidWindow();
        settle();
        step(1);
        tap("raidBg1");
        settle();
        step(0.5);
        tap("gotoRaidBt1");
        EXPECT_TRUE(wait([] { return Common::parkourScene && Common::parkourScene->dataModel->is(HERO_RUN); }));
        return *Common::parkourScene->dataModel;
    }
    void open(void (*window)())
    {
        window();
        settle();
        step(1);
        settle();
    }
    int bagRow(int goodsId)
    {
        const Collection& rows = *bag().collection();
        for (int i = 0; i < rows.size(); ++i)
            if (rows[i]["GoodsId"].toInt() == goodsId) return i;
        return -1;
    }
};

TEST_F(LostAnswer, aVipCardStillCounts)
{
    constexpr int kCard = 350;
    open([] { openBagWindow(); });
    tapRow(bag(), "GoodsId", kCard);
    lose(10404, [&] { tap("useItemBt"); });
    EXPECT_EQ(bagRow(kCard) >= 0, owned(*server, kCard) > 0);
    EXPECT_EQ(Common::vipLv, server->player["VipLv"].toInt());
    ASSERT_TRUE(Common::vipUpGradeWin);
    Common::vipUpGradeWin.window()->closeWin();
    lose(20006, [] { DataSendPack::SendData(20006); });
    EXPECT_FALSE(Common::vipUpGradeWin) << "the message was shown already";
}

TEST_F(LostAnswer, aPaidTaskIsStillFinished)
{
    constexpr int kTask = 2;
    open([] { openDailyWindow(); });
    Value task = ::find(Common::dailyTaskList, "Id", kTask);
    lose(11302, [&] { askOnce(Common::dailyWin.window(), nullptr, 11302, {kTask, 0}, [](const Value&) {}); });
    ASSERT_GE(today(*server)["Finished"].indexOf(kTask), 0);
    EXPECT_TRUE(task["IsFinish"].toBool()) << "he has paid for it";
}

TEST_F(LostAnswer, theNextOnlineGiftStillComes)
{
    for (int i = 0; i < 20; ++i) { // five minutes
        Clock::step(15e3);
        step(0.1);
        settle();
    }
    step(2.5);
    tap("timeGiftBt");
    settle();
    step(1);
    lose(12621, [&] { tap("pickWriteGiftBt"); });
    ASSERT_EQ(today(*server)["OnlineGifts"].toInt(), 1);
    EXPECT_FALSE(city()._timeGiftBt->visible()) << "this gift was taken, and the next one comes later";
}

TEST_F(LostAnswer, thePlayerIsNotAskedToTopUpAgain)
{
    server->player.set("HasPaid", true);
    open([] { openFirstWindow(); });
    lose(13301, [&] { tap("btn_payMoneyBt"); });
    EXPECT_NE(Common::firstStatus, 0);
}

TEST_F(LostAnswer, theDailyGiftIsOfferedOnce)
{
    constexpr int kButton = 16, kDaily = 2;
    addButton(*server, std::to_string(kButton));
    server->player.set("HasPaid", true);
    change(*server, {{"PayStatus", kDaily}});
    settle();
    open([] { openFirstWindow(); });
    lose(13301, [&] { tap("btn_getrewardBt"); });
    tap("btn_getrewardBt");
    settle();
    EXPECT_FALSE(Common::firstWin) << "the gift was taken";
    EXPECT_FALSE(isHaveButton(kButton));
}

/// After a lost connection a request is sent again. The server has already done it, which is no refusal.
TEST_F(LostAnswer, aRepeatedRequestIsNotShownAsRefused)
{
    open([] { openMailWindow(); });
    lose(12502, [&] { tap("pickGoodsBt"); });
    EXPECT_NE(toast(), "该邮件已不存在");
    Common::mailWin->closeWin();

    open([] { openAchieveWindow(); });
    lose(10901, [&] {
        tap(static_cast<Container*>(static_cast<Container*>(find("container_achieveBox"))->childAt(0))
                ->child("takeBt"));
    });
    EXPECT_NE(toast(), "该成就尚未达成");
}

/// After a reconnect during a fight the server sends the heroes again, but the fight keeps its own team.
TEST_F(LostAnswer, theFightKeepsItsTeam)
{
    Common::mainUIWin->jobs->lineup.changeTeamInfo({4, 2});
    lose(20006, [] { DataSendPack::SendData(20006); });
    EXPECT_EQ(getLeaderRole()->RoleId, 4);
    EXPECT_EQ(Common::mainUIWin->getRolePos(1), 0);
}

/// The item is used up once, and the shown number is right.
TEST_F(LostAnswer, theRunShowsHowManyItemsAreLeft)
{
    constexpr int kMagnet = 404;
    gain(*server, server->goods(kMagnet, 3), Told::Silently);
    ParkourDataModel& run = enterRun();
    lose(10256, [&] { run.requestUseGoods(kMagnet); });
    ASSERT_TRUE(Common::parkourScene);
    EXPECT_EQ(run.initParkourData["ItemMagnetNum"].toInt(), owned(*server, kMagnet));
}

TEST_F(LostAnswer, theRunPausesUntilTheReconnect)
{
    enterRun();
    server->drop();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    double before = Common::parkourScene->view->road->distance();
    step(3);
    EXPECT_EQ(Common::parkourScene->view->road->distance(), before);
}

TEST_F(LostAnswer, aHiredHeroIsPaidOnce)
{
    joinGuild(*server, guilds(*server)[2]);
    settle();
    openRaidWindow();
    settle();
    step(1);
    tap("raidBg3");
    settle();
    step(0.5);
    tap("raidRoom3_1");
    settle();
    Value hire;
    for (const Value& other : people(*server))
        if (hire.isAbsent() && other["Online"].toBool() && other["Lv"].toInt() <= server->player["UserLv"].toInt() + 8)
            hire = other["Heroes"][0];
    auto start = [&] { Common::raidWin->employGoToRaid("," + hire["Id"].toText() + ",", "11"); };
    int before = server->player["GameMoney"].toInt();
    lose(11911, start);
    int gold = server->player["GameMoney"].toInt();
    ASSERT_LT(gold, before) << sent(11900) << hire["Id"].toText();
    start();
    settle();
    EXPECT_EQ(server->player["GameMoney"].toInt(), gold) << "he was paid already";
}

/// The fight was begun with another team than the usual one. Paying revives the heroes who fought.
TEST_F(LostAnswer, theTeamOfTheFightIsRevived)
{
    openTowerWindow();
    settle();
    step(1);
    for (const char* control : {"TowBox_1", "selectRole4", "fightTowerBt"}) {
        tap(control);
        settle();
        step(0.5);
    }
    ASSERT_TRUE(wait([&] { return inFight(); }));
    for (HeroClip* army : battle()._myArmyArr) kill(*battle()._enemyArmyArr.first(), *army);
    ASSERT_TRUE(wait([&] { return Common::battleReportWin && isShown("addHp"); }));
    for (HeroClip* foe : battle()._enemyArmyArr) foe->_atk = foe->_mAtk = 0;
    lose(19004, [&] { tap("addHp"); });
    step(5);
    settle();
    EXPECT_FALSE(Common::fight.isLost) << "he has just paid";
    ASSERT_TRUE(inFight() && battle()._myHero);
    EXPECT_EQ(battle()._myHero->_roleId, 4);
}
