// The way from the login screen into the game and back, and lost connections.
#include "city/City.h"
#include "data/RoleObj.h"
#include "data/Rules.h"
#include "game/ControllerTest.h"
#include "kestor/Jobs.h"
#include "kit/Ask.h"
#include "kit/assets/EffectTexture.h"
#include "native/login/ListServerItem.h"
#include "native/NativeConfirm.h"
#include "native/sdk/ChannelSdk.h"
#include "platform/io/Json.h"
#include "stage/actors/HeroClipCache.h"
#include "stage/ItemMovie.h"
#include "windows/Setting.h"
#include "windows/social/TeamName.h"
#include "wire/ClientSocket.h"
#include "wire/DataRequestPack.h"
#include "wire/DataSendPack.h"

TEST_F(ControllerTest, leadsIntoTheGameAndBackAgainAndAgain)
{
    look("start");
    for (const Value& hero : server->player["RoleList"]) hero.set("Lv", 12);
    // INT_MAX lets the first two rounds pass. The second round, a logout, sets the measure, and
    // the last two may not leave more objects alive than that.
    int left = INT_MAX;
    for (const char* way : {"kick", "logout", "kick", "logout"}) {
        seedChance(1); // the same number of passers-by each time
        enterGame();
        EXPECT_EQ(Common::userName, "云游少侠");
        EXPECT_EQ(Common::forceCrit, 2);
        EXPECT_EQ(Common::replyMin, 360);
        for (double raised : {Common::aiHp, Common::cardHp, Common::petHp}) EXPECT_GT(raised, 0);
        EXPECT_TRUE(isHaveButton(16)) << "named by the server";
        EXPECT_TRUE(isHaveButton(9)) << "opened by level";
        EXPECT_FALSE(isHaveButton(22)) << "not yet";
        ASSERT_TRUE(Common::cityWin);
        // The mask is almost transparent for one frame, then it disappears.
        main->jobs->scenes.changeWinMovie(true);
        // Added last, this container would lie above the mask, so the next frame has to bring the
        // mask to the top again.
        auto late = make<Container>();
        main->root()->add(late);
        step();
        EXPECT_LT(main->root()->indexOf(late), main->root()->indexOf(main->_mask))
            << "the mask covers unfinished scenes";
        late->removeFromParent(true);
        while (Common::cityWin->_isLoading) step();
        step();
        ASSERT_TRUE(main->_mask);
        EXPECT_GT(main->_mask->alpha(), 0);
        EXPECT_LT(main->_mask->alpha(), 0.1);
        step();
        EXPECT_FALSE(main->_mask);

        Common::privateChatArr.push("secret");
        // The chat line, the gains and the movie are still open business when the player leaves.
        // The movie may not call back afterwards, itemMovie has to go, and the next player may not
        // see the chat.
        for (int i = 0; i < 30; ++i) Common::itemMovie->addItem("item_hp", "灵药", 1, 2);
        bool hasFlown = false;
        main->root()->playNewMovie(Value::list({Value::record({{"IsSkill", true}})}), {}, [&] { hasFlown = true; });
        settle();
        // way is a plain pointer; the std::string makes this compare the text and not the address.
        if (way == std::string("kick")) {
            push(10099, -11);
            step(0.1);
            tap("confirm");
            EXPECT_FALSE(Common::socketConn->isConnect());
        } else {
            ChannelSdk::logout();
            settle();
            step(0.1);
        }
        ASSERT_TRUE(Common::loginWin) << way;
        EXPECT_FALSE(Common::cityWin);
        EXPECT_FALSE(Common::isLoginFinish);
        // One second is enough for itemMovie to go. The five that follow give delayed calls time
        // to show themselves before the flag and the objects are checked.
        step(1);
        EXPECT_FALSE(Common::itemMovie) << "what he has gained";
        step(5);
        settle();
        EXPECT_FALSE(hasFlown) << "new functions fly to their buttons, which are gone";
        HeroClipCache::idle.clear(); // the number of passers-by varies
        EXPECT_LE(Object::liveCount(), left) << "the game leaves nothing behind";
        if (left == INT_MAX && way == std::string("logout")) left = Object::liveCount();
        // The next round signs in as a different player, so nothing kept for the last one fits
        // him.
        server->player.set("UserId", server->player["UserId"].toInt() + 1);
    }
    enterGame();
    EXPECT_EQ(Common::privateChatArr.size(), 0) << "another player's";
}

TEST_F(ControllerTest, keepsMessagesPushedAroundTheUserInfo)
{
    // 20000 carries values for Common by name, 20014 a line that ends up in privateChatArr.
    // Together they show whether both kinds of message survive.
    auto say = [&](int gold, const char* line) {
        main->dataReceive(20000, Value::record({{"gameMoney", gold}}));
        main->dataReceive(20014, line);
    };
    // Gives up after 100 steps of 0.1 s, so a game that never starts fails here and doesn't hang.
    auto play = [&] {
        settle();
        for (int i = 0; i < 100 && !Common::isLoginFinish; ++i) step(0.1);
        EXPECT_TRUE(Common::isLoginFinish);
    };
    askForServers();
    main->jobs->session.getUserInfo(server->player);
    // These come after the user info and are newer, so 987654 has to outlast the start of the
    // game.
    say(987654, "while the pictures load");
    main->dataReceive(20008, 0);
    play();
    step(0.5), settle();
    tap("createBt");
    settle();
    EXPECT_EQ(timesAsked(11401), 1);
    EXPECT_EQ(Common::gameMoney, 987654);
    EXPECT_EQ(Common::privateChatArr.size(), 1);

    main->jobs->session.backLogin();
    step(0.1);
    server->player.set("UserId", server->player["UserId"].toInt() + 1);
    askForServers();
    say(1, "to the last player"); // the server doesn't know yet who has connected
    // The button's login request gets an empty answer. That leaves time to push messages before
    // the user info is handed over by hand below.
    server->reply(10050, {});
    tap("joingamebutten");
    say(1, "to the next player");
    main->dataReceive(20000, Value::record({{"isBindRole", true}})); // the user info doesn't contain this
    main->jobs->session.getUserInfo(server->player);
    play();
    EXPECT_EQ(Common::gameMoney, server->player["GameMoney"].toInt()) << "the user info is newer";
    // Only the line pushed after the button was pressed is left; the one before it is dropped,
    // since it may belong to the last player.
    EXPECT_EQ(toJson(Common::privateChatArr), R"(["to the next player"])");
    EXPECT_TRUE(Common::isBindRole);
}

/// An update with damaged files, from the database to the pictures.
struct DamagedUpdate : ControllerTest {
    // Puts the first half of each packaged file where an update would lie. The base SetUp runs
    // last, so it already meets the damaged copies when it starts the game.
    void SetUp() override
    {
        for (const char* file : {"sqlite.db", "xml/login.xml", "image/ui/login.png", "image/ui/cg.png",
                                 "xml/ui/City.xml", "image/common.ktx", "xml/effect/fingerclick.xml"}) {
            Bytes half = Files::load(std::filesystem::path(kPackage) / file).value();
            Files::save(Files::overridePath(file), half.substr(0, half.size() / 2));
        }
        ControllerTest::SetUp();
    }
};

TEST_F(DamagedUpdate, fallsBackToThePackagedFiles)
{
    enterGame();
    // The town needs its layout and pictures, the finger effect its frames. Both must come from
    // the package, without a message to the player.
    EXPECT_TRUE(Common::cityWin && Common::cityWin->_bigTexture);
    EXPECT_FALSE(EffectTexture::getTextureMovieNoUse("fingerclick").empty());
    EXPECT_FALSE(NativeConfirm::isAnyOpen());
}

TEST_F(ControllerTest, reportsADamagedPackage)
{
    // The game starts from the good package, and the roots are switched only then. So the settings
    // window is the one that meets the damaged picture, and there is no other copy to fall back
    // to.
    enterGame();
    std::filesystem::path package = folder.path / "package";
    Files::save(package / "xml/ui/Setting.xml", "<container url='image/ui/setting.ktx'/>");
    Files::save(package / "image/ui/setting.ktx", "no atlas");
    Files::setRoots(package, folder.storage());
    openSettingWindow();
    settle();
    EXPECT_FALSE(Common::settingWin);
    EXPECT_TRUE(NativeConfirm::isAnyOpen());
}

TEST_F(ControllerTest, startsNoGameThatWasLeftWhileLoading)
{
    auto kick = [&] {
        push(10099, -11);
        step(0.1);
        tap("confirm");
    };
    // Lets eight seconds pass before it looks, so that a game started late by a forgotten answer
    // would be noticed. Calling it moves the clock on for whatever follows.
    auto isAtLogin = [&] {
        settle();
        step(8);
        return Common::loginWin && !Common::cityWin && !Common::isLoginFinish;
    };
    askForServers();
    server->delay(1s);
    tap("joingamebutten");
    ChannelSdk::logout(); // while the server is answering
    // Twenty steps of 0.1 s outlast the delay of one second, so the answer does arrive, but after
    // the logout.
    for (int i = 0; i < 20; ++i) step(0.1), settle();
    EXPECT_TRUE(isAtLogin());
    server->delay(0ms);
    askForServers();
    main->jobs->session.getUserInfo(server->player);
    main->jobs->session.switchAcount(); // while its pictures are being loaded
    EXPECT_TRUE(isAtLogin());
    askForServers();
    kick(); // while the servers are listed
    EXPECT_TRUE(isAtLogin());
    askForServers();
    tap("joingamebutten");
    ASSERT_TRUE(Common::cityWin);
    // The repeated sign-in may not turn the game back to waiting for a user info: the money pushed
    // next has to arrive at once.
    Common::loginWin->startLoadZandri("local", "player", "token"); // the channel reports him again
    main->dataReceive(20000, Value::record({{"gameMoney", 7}}));
    EXPECT_EQ(Common::gameMoney, 7);
    kick(); // while the loading bar fills
    EXPECT_TRUE(isAtLogin());
    enterGame();
}

/// The channel has accounts of its own, and may report another one without a logout.
TEST_F(ControllerTest, listsTheHeroesOfTheAccountThatHasSignedInLast)
{
    // Opens the server list, reads what the entry of server1 knows about the player's hero, and
    // closes the list again, so it can be called once for each account.
    auto hero = [&] {
        tap("nowServer");
        tap("section0");
        Value shown = static_cast<ListServerItem*>(find("server1"))->serverData()["userInfo"];
        tap("close");
        return shown;
    };
    askForServers();
    EXPECT_TRUE(hero().isRecord());
    // Only the account changes, without a logout. It has no hero on server1, so the record of the
    // previous one must be gone from the list.
    Settings::set("channelUserId", "new");
    ChannelSdk::login();
    settle();
    EXPECT_FALSE(hero().isRecord());
}

/// On a slow line the player presses again, and both requests are answered.
TEST_F(ControllerTest, anotherAnswerToTheLoginDoesntDisturbTheGame)
{
    askForServers();
    // The presses fall at 0 and 3.2 s, the answers at 3.3 and 6.5 s. So the second press comes
    // just before the first answer, and the second answer reaches a game that has already begun.
    server->delay(3300ms);
    for (int presses = 0; presses < 2; ++presses) {
        tap("joingamebutten");
        step(3.2);
    }
    for (int i = 0; i < 80; ++i) step(0.1), settle();
    EXPECT_EQ(timesAsked(10050), 2);
    ASSERT_TRUE(Common::newssignWin.isReady());
    // A town built anew by the second answer would cover this window.
    EXPECT_GT(main->root()->indexOf(Common::newssignWin.window()), main->root()->indexOf(Common::cityWin.window()));
    EXPECT_FALSE(Common::isLoginOpenCity) << "the next town would continue the lesson anew";
    server->delay(0ms);
    server->drop();
    settle();
    step(0.1);
    tap("confirm");
    settle();
    EXPECT_TRUE(Common::cityWin) << "a reconnect continues the game";
}

TEST_F(ControllerTest, doesntReconnectBeforeTheLogin)
{
    askForServers();
    // Nobody has signed in yet, so a new connection is just a connection: the callback may not
    // run, and 10099, the request that resumes a game, may not be sent.
    onReconnect(main, [] { ADD_FAILURE(); });
    Common::socketConn->reConnet(); // as for another server of the list
    settle();
    tap("joingamebutten");
    settle();
    EXPECT_TRUE(Common::cityWin);
    for (const Request& request : server->requests()) EXPECT_NE(request.code, 10099);
}

/// The player signs in, but doesn't want the download that comes before the game.
TEST_F(ControllerTest, letsThePlayerSignInAgainOnAnyServer)
{
    // A pack that is still to be downloaded makes the game ask first, and quxiaoBt declines. Both
    // rounds receive the user info but never get into the game.
    server->player.set("PackList", Value::list({Value::record({{"DownPack", 2}})}));
    server->player.set("MaxPack", 2);
    for (const Value& hero : server->player["RoleList"]) hero.set("Lv", 5);
    askForServers();
    for (int times = 0; times < 2; ++times) {
        tap("joingamebutten");
        step(0.1);
        tap("quxiaoBt");
        step(3);
    }
    EXPECT_EQ(Common::getNewGuideSkillArr.size(), 1) << "the new skill of this level is taught once";
    tap("nowServer");
    // From here on just the change of server counts. It has to connect without sending anything,
    // even though the player has signed in before.
    server->clearRequests();
    tap("server12");
    settle();
    EXPECT_TRUE(server->connected());
    for (const Request& request : server->requests()) ADD_FAILURE() << request.text();
}

TEST_F(ControllerTest, entersTheGameIfTheLoginIsAnsweredWhileAServerIsBeingPressed)
{
    askForServers();
    tap("nowServer");
    // The user info arrives while the list is open. The press that follows may not take the player
    // to another server, as his game is already on its way.
    main->jobs->session.getUserInfo(server->player);
    tap("server12");
    EXPECT_TRUE(Common::cityWin);
    step(8);
    EXPECT_TRUE(Common::isLoginFinish);
}

TEST_F(ControllerTest, reconnectsAndSendsWaitingRequests)
{
    enterGame();
    // With answer 0 the game goes on: first 10099, then the waiting 11111, then the 12345 of the
    // callback. With answer 1 the scene is built again, and neither of the two is sent.
    struct {
        int answer;
        const char* sent;
    } cases[] = {{0, "10099 1001|1|,,,,|1|1 11111 5 12345 "}, {1, "10099 1001|1|,,,,|1|1 "}};
    onReconnect(main, [] { DataSendPack::SendData(12345); });
    for (auto [answer, sent] : cases) {
        // A mask left by the entry or the previous case would spoil the check of _mask at the end.
        main->jobs->scenes.removeWinMovie();
        server->reply(10099, answer);
        server->clearRequests();
        server->drop();
        settle();
        step(0.1);
        // The line is already down, so this request has to wait until 10099 is answered.
        DataSendPack::SendData(11111, 5);
        tap("confirm");
        settle();
        std::string heard;
        for (const Request& request : server->requests())
            if (request.code == 10099 || request.code == 11111 || request.code == 12345) heard += request.text() + " ";
        EXPECT_EQ(heard, sent);
        EXPECT_EQ(bool(main->_mask), answer == 1) << "the scene is built again";
    }
}

TEST_F(ControllerTest, offersAgainToReconnectOnceTheGameIsLoaded)
{
    askForServers();
    tap("joingamebutten");
    settle();
    server->drop();
    settle();
    step(0.1);
    // Declined while the game is loading, the question has to come back once isLoginFinish is set;
    // otherwise the player would be left without a connection.
    tap("cancel");
    for (int i = 0; i < 100 && !Common::isLoginFinish; ++i) step(0.1);
    step(0.1);
    tap("confirm");
    settle();
    EXPECT_TRUE(server->connected());
}

/// Notices that arrive before or during the loading picture are shown afterwards, then they disappear.
TEST_F(ControllerTest, noticesWaitForTheEndOfTheLoadingPicture)
{
    enterGame();
    // The gain case dereferences Common::itemMovie, so it has to exist before the loop.
    main->makeItemMovie();
    const struct {
        const char* what;
        std::function<void()> tell;
    } cases[] = {
        {"message", [&] { main->alertMessage("背包已满"); }},
        {"gain", [] { Common::itemMovie->addItem("item_hp", "灵药", 1, 2); }},
        {"tip", [&] { main->root()->showTip("生命增加"); }},
        {"reward",
         [&] {
             main->root()->showBattleReport(Value::record({{"Exp", 5}, {"GameMoney", 5}}));
         }},
        {"power", [&] { main->root()->playCombatPowerEffect(12, "down"); }},
    };
    // Lets the notices of the entry itself run out, since the loop expects exactly one line.
    step(6);
    for (const auto& [what, tell] : cases)
        for (bool isBefore : {true, false}) {
            // Gains are lines of itemMovie; the other four kinds are lines of the root's notices.
            const Container& lines =
                what == std::string("gain") ? static_cast<Container&>(*Common::itemMovie) : *main->root()->notices;
            if (isBefore) tell(), step(0.35);
            // Any container stands for the loading picture; notices wait as long as the pointer is
            // set.
            main->_cityLoading = make<Container>();
            if (!isBefore) tell();
            // Six seconds are also enough for a visible notice to disappear, as the end of the
            // loop shows. A notice whose time ran on behind the picture would be gone by now.
            step(6);
            main->_cityLoading = nullptr;
            step(0.35);
            ASSERT_EQ(lines.count(), 1) << what << isBefore;
            EXPECT_GT(lines.childAt(0)->alpha(), 0.7) << what << isBefore;
            step(6);
            EXPECT_EQ(lines.count(), 0) << what << isBefore;
        }
}

TEST_F(ControllerTest, showsWhenAnAnswerIsLateOrTheDeviceStalls)
{
    auto isBusy = [&] { return main->child("busy")->visible(); };
    // The sign appears after five seconds without an answer: not yet at 4.9, but at 5.1.
    DataSendPack::SendData(10700, 1);
    step(4.9);
    EXPECT_FALSE(isBusy());
    step(0.2);
    EXPECT_TRUE(isBusy());
    DataRequestPack::Receive(20096, 1); // any answer ends the waiting
    EXPECT_FALSE(isBusy());
    // Nothing is being waited for any more, so another five seconds may not bring the sign back.
    step(5.1);
    EXPECT_FALSE(isBusy());

    enterGame();
    EXPECT_TRUE(main->root()->touchable());
    // The clock jumps in one go, with no frames in between, as on a device that stalls. Touches
    // are refused after it and accepted again about a second later.
    Clock::step(2000);
    settle();
    EXPECT_FALSE(main->root()->touchable()) << "taps on a frozen picture don't count";
    step(1.1);
    EXPECT_TRUE(main->root()->touchable());

    RoleObj* hero = Common::roleInfoList[2];
    hero->setNowHp(1);
    step(2.05);
    // Heroes recover once a second, and 2.05 s hold two such turns. Each gain is cut to a whole
    // number before it is added: at level 12 with a maximum of 1000 it is int(17.16) = 17, so 1
    // becomes 35.
    EXPECT_EQ(hero->NowHp(), 1 + 2 * int((0.015 + 0.00018 * hero->Lv) * hero->AllMaxHp()));
}
