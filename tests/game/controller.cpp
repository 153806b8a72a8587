/*
 * Drives the whole client from the login screen into the town and back, and checks what it keeps
 * in Common when players change, connections drop, the app sleeps or the server pushes values. A
 * message comes either through push(), which also lets the client settle, or straight through
 * dataReceive() when its exact moment matters. Timers move on with step(), so a test decides how
 * far a fade, a wait or a recovery has come. Common is shared by all parts of the game, so tests
 * put the lists, levels and locks they depend on into a known state before they act. For windows,
 * probe() swaps the real ones for Probe objects that write their life into a log.
 */
#include "city/City.h"
#include "data/IncClass.h"
#include "data/LocalStorageSession.h"
#include "data/RoleObj.h"
#include "game/ControllerTest.h"
#include "kestor/Pulse.h"
#include "kit/BaseUI.h"
#include "native/NativeConfirm.h"
#include "native/sdk/ChannelSdk.h"
#include "native/sdk/DevicePushService.h"
#include "native/sdk/LocalChannel.h"
#include "platform/base/Numbers.h"
#include "stage/actors/HeroClipCache.h"
#include "wire/ClientSocket.h"
#include "wire/DataRequestPack.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>

// Reads the saved flag rather than the one in Common, since the two may differ while the app
// sleeps.
static bool stored(const char* name)
{
    return LocalStorageSession::localStorageSession().getLocalObject(name).toBool();
}

TEST(Recovery, growsWithLevelAndMaximum)
{
    // Small results are cut to whole points, down to nothing: level 1 with 50 gives 0.01518 * 50 =
    // 0.759, so 0, and level 50 with 90 gives 0.024 * 90 = 2.16, so 2. A share of 0.1 turns 16.8
    // into 1.68, so 1.
    struct {
        int lv, max;
        double bonus, share;
        int gain;
    } cases[] = {
        {10, 1000, 0, 1, 16}, {10, 1000, 5.5, 1, 22}, {10, 1000, 0, 0.1, 1}, {1, 50, 0, 1, 0}, {50, 90, 0, 1, 2}};
    for (auto [lv, max, bonus, share, gain] : cases) {
        auto hero = make<RoleObj>();
        hero->Lv = lv;
        hero->MaxHp = hero->MaxMp = max;
        hero->setNowHp(7);
        kestor::recover(*hero, bonus, share);
        EXPECT_EQ(hero->NowHp(), 7 + gain) << lv << " " << max;
    }
}

TEST_F(ControllerTest, leadsIntoTheGameAndBackAgainAndAgain)
{
    look("start");
    // Must happen before the first sign-in, because the client takes the heroes from this record.
    // Level 12 is enough to open function 9 but not 22, as checked below.
    for (const Value& hero : peer->player["RoleList"]) hero.set("Lv", 12);
    // The first kick and the first logout are measured against INT_MAX and so cannot fail. The
    // first logout then sets the mark, and the second kick and logout must not leave more objects
    // alive than that.
    int left = INT_MAX;
    for (const char* way : {"kick", "logout", "kick", "logout"}) {
        seedChance(1); // as many passers-by each time
        enterGame();
        EXPECT_EQ(Common::userName, "云游少侠");
        EXPECT_EQ(Common::forceCrit, 2);
        EXPECT_EQ(Common::replyMin, 360);
        for (double raised : {Common::aiHp, Common::cardHp, Common::petHp}) EXPECT_GT(raised, 0);
        EXPECT_TRUE(IncClass::isHaveButton(16)) << "named by the server";
        EXPECT_TRUE(IncClass::isHaveButton(9)) << "opened by level";
        EXPECT_FALSE(IncClass::isHaveButton(22)) << "not yet";
        ASSERT_TRUE(Common::cityWin);
        // The town shines through for one frame, then the mask has gone.
        main->changeWinMovie(true);
        while (Common::cityWin->_isLoading) step();
        step();
        ASSERT_TRUE(main->_mask);
        EXPECT_GT(main->_mask->alpha(), 0);
        EXPECT_LT(main->_mask->alpha(), 0.1);
        step();
        EXPECT_FALSE(main->_mask);

        // Left behind on purpose: after the last round another user signs in and must not find
        // this line.
        Common::privateChatArr.push("secret");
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
        // Gives whatever is still running after the return to the login screen time to end before
        // the objects are counted.
        step(6);
        settle();
        HeroClipCache::idle.clear(); // passers-by, now more, now fewer
        EXPECT_LE(Object::alive(), left) << "the game leaves nothing behind";
        if (left == INT_MAX && way == std::string("logout")) left = Object::alive();
        // The next round is played by another user, so anything carried over would belong to
        // somebody else.
        peer->player.set("UserId", peer->player["UserId"].toInt() + 1);
    }
    enterGame();
    EXPECT_EQ(Common::privateChatArr.size(), 0) << "another player's";
}

TEST_F(ControllerTest, losesNothingThatIsPushedAroundTheUserInfo)
{
    // Calls dataReceive() directly, without settling, so both messages arrive exactly between two
    // steps of the loading.
    auto say = [&](int gold, const char* line) {
        main->dataReceive(20000, Value::record({{"gameMoney", gold}}));
        main->dataReceive(20014, line);
    };
    // Goes just as far as the list of servers. The tests then hand over the user info themselves,
    // to choose what comes before it and what after.
    auto signIn = [&] {
        tap("joingamebutten");
        step(0.1);
        settle();
    };
    // Waits up to 100 steps of 0.1 for the game to begin, so a login that hangs fails here instead
    // of blocking the test.
    auto play = [&] {
        settle();
        for (int i = 0; i < 100 && !Common::isLoginFinish; ++i) step(0.1);
        EXPECT_TRUE(Common::isLoginFinish);
    };
    signIn();
    main->getUserInfo(peer->player);
    // The user info has been handed over but the game has not begun. Both the newer gold and the
    // chat line must survive until it does.
    say(987654, "while the pictures load");
    play();
    EXPECT_EQ(Common::gameMoney, 987654);
    EXPECT_EQ(Common::privateChatArr.size(), 1);

    main->backLogin();
    step(0.1);
    peer->player.set("UserId", peer->player["UserId"].toInt() + 1);
    signIn();
    // Now the order is reversed. Gold that came before the user info is overwritten by it, but the
    // chat line is kept, as the user info does not replace it. The line from the first player must
    // be gone.
    say(1, "to the next player");
    main->getUserInfo(peer->player);
    play();
    EXPECT_EQ(Common::gameMoney, peer->player["GameMoney"].toInt()) << "the user info is newer";
    EXPECT_EQ(toJson(Common::privateChatArr), R"(["to the next player"])");
}

/// What an update brought is damaged, from the database to the pictures.
struct DamagedUpdate : ControllerTest {
    void SetUp() override
    {
        // Saves the first half of each shipped file under its resolved path, so the file exists
        // but ends midway. This comes before the base SetUp, which builds the game that reads
        // them.
        for (const char* file : {"sqlite.db", "xml/login.xml", "image/ui/login.png", "image/ui/cg.png",
                                 "xml/ui/City.xml", "image/common.ktx"}) {
            Bytes half = Files::load(std::filesystem::path(kPackage) / file).value();
            Files::save(Files::resolvePath(file, true), half.substr(0, half.size() / 2));
        }
        ControllerTest::SetUp();
    }
};

TEST_F(DamagedUpdate, leavesThePackagedGame)
{
    enterGame();
    // The town and its large texture must load in spite of the broken copies, and the player must
    // not be stopped by a question.
    EXPECT_TRUE(Common::cityWin && Common::cityWin->_bigTexture);
    EXPECT_FALSE(NativeConfirm::isAnyOpen());
}

TEST_F(ControllerTest, beginsNoGameThatWasLeftWhileItLoaded)
{
    auto signIn = [&] {
        tap("joingamebutten");
        step(0.1);
        settle();
    };
    auto kick = [&] {
        push(10099, -11);
        step(0.1);
        tap("confirm");
    };
    // Eight seconds are enough for a load that was not cancelled to finish and start the game
    // behind the login screen. All three conditions are needed, since a town could otherwise exist
    // next to the login window.
    auto isAtLogin = [&] {
        settle();
        step(8);
        return Common::loginWin && !Common::cityWin && !Common::isLoginFinish;
    };
    // The game is left at three points: while its pictures load, while the servers are listed, and
    // when the town exists but the login has not finished. The last enterGame() shows that none of
    // these blocks a normal sign-in.
    signIn();
    main->getUserInfo(peer->player);
    main->switchAcount(); // its pictures load
    EXPECT_TRUE(isAtLogin());
    signIn();
    kick(); // the servers are listed
    EXPECT_TRUE(isAtLogin());
    signIn();
    tap("joingamebutten");
    ASSERT_TRUE(Common::cityWin);
    kick(); // the bar fills
    EXPECT_TRUE(isAtLogin());
    enterGame();
}

TEST_F(ControllerTest, asksForAReconnectAndSendsWhatWaited)
{
    enterGame();
    // The answer to the reconnect request decides what becomes of a message that was waiting.
    // After 0 the session goes on and 11111 is sent behind 10099; after 1 the scene is rebuilt and
    // the message is dropped.
    struct {
        int answer;
        const char* sent;
    } cases[] = {{0, "10099 1001|1|,,,,|1|1 11111 5 "}, {1, "10099 1001|1|,,,,|1|1 "}};
    for (auto [answer, sent] : cases) {
        // Clears the mask of the round before, so that a mask found at the end comes from this
        // answer.
        main->removeWinMovie();
        peer->reply(10099, answer);
        peer->forget();
        peer->drop();
        settle();
        step(0.1);
        // Sent while the connection is down and before the player agrees to reconnect, so it has
        // to wait.
        DataSendPack::SendData(11111, 5);
        tap("confirm");
        settle();
        std::string heard;
        // Other requests may be sent after a reconnect. They are skipped, so the text shows just
        // the order of these two.
        for (const Request& request : peer->sent())
            if (request.code == 10099 || request.code == 11111) heard += request.text() + " ";
        EXPECT_EQ(heard, sent);
        EXPECT_EQ(bool(main->_mask), answer == 1) << "the scene is built anew";
    }
}

TEST_F(ControllerTest, offersAgainToReconnectOnceTheGameIsLoaded)
{
    tap("joingamebutten");
    step(0.1);
    settle();
    tap("joingamebutten");
    settle();
    // The connection is lost after a server was chosen but before the game has begun. Declining
    // the first question must not be final: once loading ends, the question comes again and
    // confirming it reconnects.
    peer->drop();
    settle();
    step(0.1);
    tap("cancel");
    for (int i = 0; i < 100 && !Common::isLoginFinish; ++i) step(0.1);
    step(0.1);
    tap("confirm");
    settle();
    EXPECT_TRUE(peer->connected());
}

TEST_F(ControllerTest, showsWhenAnAnswerIsLateOrTheDeviceStalls)
{
    auto isBusy = [&] { return main->child("busy")->visible(); };
    // The busy sign appears when an answer has been due for five seconds: hidden at 4.9, shown at
    // 5.1. After the answer a further 5.1 seconds must not bring it back, since nothing is waited
    // for any more.
    DataSendPack::SendData(10700, 1);
    step(4.9);
    EXPECT_FALSE(isBusy());
    step(0.2);
    EXPECT_TRUE(isBusy());
    DataRequestPack::Receive(20096, 1); // any answer will do
    EXPECT_FALSE(isBusy());
    step(5.1);
    EXPECT_FALSE(isBusy());

    enterGame();
    EXPECT_TRUE(main->root()->touchable());
    // Moves the clock in one leap instead of in frames, which the game takes for a stall. Touch is
    // off right afterwards and back on after 1.1 seconds.
    Clock::step(2000);
    settle();
    EXPECT_FALSE(main->root()->touchable()) << "no taps on a picture that stood still";
    step(1.1);
    EXPECT_TRUE(main->root()->touchable());

    RoleObj* hero = Common::roleInfoList[2];
    hero->setNowHp(1);
    step(2.05);
    // Two recoveries fall into 2.05 seconds and each is cut to a whole number before it is added.
    // At level 10 with 1000 that would be 2 * 16 = 32, not int(33.6) = 33.
    EXPECT_EQ(hero->NowHp(), 1 + 2 * int((0.015 + 0.00018 * hero->Lv) * hero->AllMaxHp()));
}

/// A window that writes down what happens to it, with a layout that ships.
struct Probe : BaseUI {
    Probe(const char* layout, std::string& log) : BaseUI(layout, false), log(log) {}
    void refreshData() override { log += className() + " "; }
    void closeWin() override
    {
        // Visibility is read before the base class closes the window, so a second close of the
        // same window writes nothing.
        if (visible()) log += "-" + className() + " ";
        BaseUI::closeWin();
    }
    // A reference to the test's own string, shared by its probes, so the entries of different
    // windows stand in the order in which they happened.
    std::string& log;
};

/// In place of the built windows.
static void probe(std::initializer_list<const char*> layouts, std::string& log)
{
    for (const char* layout : layouts)
        WindowMaker(layout, [layout, &log](const Value& arguments) {
            // Writes down what the window was asked to open with, before it exists. The layout is
            // captured by value because the maker runs long after this loop.
            log += fmt::format("{}({}) ", layout, arguments.toText());
            return make<Probe>(layout, log);
        });
}

TEST_F(ControllerTest, opensEachWindowOnceAndHonoursTheLock)
{
    std::string log;
    enterGame();
    probe({"Role", "Bag", "EquipShop", "Team", "Vip", "First", "Pet", "MoneyTree", "Alchemy", "VipUpGrade",
           "Fashionshop"},
          log);
    // The rows run in sequence and build on each other: the bag takes the lock that stops the role
    // and cook windows, and closing all of them frees it for the last row. Changing the order
    // changes the expected texts.
    struct {
        const char* name;
        std::function<void()> open;
        const char* opened;
    } cases[] = {
        {"no lock", [&] { main->openTeamWindow(); }, "Team() "},
        {"open already", [&] { main->openTeamWindow(); }, ""},
        {"takes the lock", [&] { main->openBagWindow(3, 28); }, "Bag(3) "},
        {"locked", [&] { main->openRoleWindow(2); }, ""},
        {"locked too", [&] { main->openCookWindow(); }, ""},
        {"never asks for the lock", [&] { main->openEquipShopWindow(); }, "EquipShop(0) "},
        {"unbuilt", [&] { main->openMazeWindow(); }, ""},
        {"without VIP", [&] { main->openVipWindow(); }, "First() "},
        {"all the same", [&] { main->openVipWindow(false); }, "Vip() "},
        {"not unlocked", [&] { main->openPetWindow(); }, ""},
        {"always the first page", [&] { main->openMoneyTreeWindow(4); }, "MoneyTree(0) "},
        {"outfits", [&] { main->openFashionShopWindow(); }, "Fashionshop() "},
        {"stays", [&] { main->openVipUpGradeWindow(1, 2); }, "VipUpGrade(1,2) "},
        {"all close in their order",
         [&] {
             // The windows close in a fixed order, not in the order of opening: Team was opened
             // before Bag but closes after it. VipUpGrade and Fashionshop are not closed here.
             Common::newGuideSortId = 21;
             main->closeAllWinodws();
         },
         "-Bag -EquipShop -Team -Vip -MoneyTree -First "},
        {"unlocked", [&] { main->openRoleWindow(2); }, "Role(2,0,0) "},
    };
    // Without VIP levels the VIP window gives way to First, and with an empty button list the pet
    // window stays locked. Windows left open from entering would falsify the rows, so they are
    // closed too.
    Common::vipLv = 0;
    Common::buttonList = Value::list();
    main->closeAllWinodws();
    for (const auto& [name, open, opened] : cases) {
        log.clear();
        open();
        EXPECT_EQ(log, opened) << name;
    }
}

TEST_F(ControllerTest, reactsToEachValueThatTheServerChanges)
{
    std::string log;
    enterGame();
    main->closeAllWinodws();
    probe({"Bag", "Skill", "VipUpGrade"}, log);
    main->openBagWindow();
    main->openVipUpGradeWindow();
    // The bag opened above holds the lock, which would keep the skill window from opening.
    Common::isLockUI = false;
    main->openSkillWindow();
    settle();
    log.clear();

    // Both windows refresh once for each of the two values that are accepted, hence two pairs in
    // the log. The unknown name and the name of a window are passed over without a refresh.
    push(20000, Value::record({{"money", 12}, {"noSuchValue", 1}, {"cityWin", 1}, {"gameMoney", 34}}));
    EXPECT_EQ(log, "Bag Skill Bag Skill ");
    EXPECT_EQ(Common::money + Common::gameMoney, 46);
    Common::vipUpGradeWin.window()->closeWin();

    log.clear();
    // Two rises arrive without settling in between. The first opens the window with the old and
    // new level, 3 and 5; the second must not open another on top of it.
    peer->push(20000, Value::record({{"vipLv", 5}}));
    push(20000, Value::record({{"vipLv", 6}}));
    EXPECT_TRUE(log.starts_with("VipUpGrade(3,5) ")) << log;
    EXPECT_EQ(log.find("(5,6)"), log.npos) << "one at a time";
    EXPECT_TRUE(Common::vipIsOpenStrengthenTen);

    // These values are sent in hundredths: 150 becomes 1.5 and 5 becomes 0.05. For forceCrit a 0
    // means the default of 2, not no effect.
    struct {
        const char* name;
        Value value;
        double* stored;
        double expected;
    } hundredths[] = {{"forceCrit", 150, &Common::forceCrit, 1.5},
                      {"forceCrit", 0, &Common::forceCrit, 2},
                      {"forceSuckHp", 5, &Common::forceSuckHp, 0.05}};
    for (const auto& [name, value, stored, expected] : hundredths) {
        push(20000, Value::record({{name, value}}));
        EXPECT_DOUBLE_EQ(*stored, expected) << name;
    }
    push(20000, Value::record({{"nowPH", 100}, {"maxPH", 110}}));
    // Ten points are missing, and each takes the 360 of replyMin: 10 * 360 = 3600.
    EXPECT_EQ(Common::allReplyTime, 3600);
}

TEST_F(ControllerTest, keepsListsAsTheServerChangesThem)
{
    enterGame();
    auto ids = [](const Value& list, const char* key) {
        std::string text;
        for (const Value& entry : list) text += entry[key].toText() + (entry["New"].toBool() ? "+ " : " ");
        return text;
    };
    auto activity = [](int id, int kind) { return Value::record({{"Id", id}, {"ActivityId", kind}, {"New", true}}); };
    Common::activityList =
        Value::list({Value::record({{"Id", 1}}), Value::record({{"Id", 2}}), Value::record({{"Id", 3}})});
    // Entry 2 goes because its kind is 0, and 9 is neither found nor added. 3 is replaced and 7 is
    // new, so both carry the plus sign that ids() writes for New.
    push(20022, Value::list({activity(2, 0), activity(9, 0), activity(3, 3), activity(7, 7)}));
    EXPECT_EQ(ids(Common::activityList, "Id"), "1 3+ 7+ ");

    auto task = [](int id, int userTask) {
        return Value::record({{"TaskId", id}, {"UserTaskId", userTask}, {"New", true}});
    };
    Common::dailyTaskList =
        Value::list({Value::record({{"TaskId", 1}}), Value::record({{"TaskId", 2}}), Value::record({{"TaskId", 3}})});
    // Here UserTaskId decides: 0 removes task 1, anything else updates or adds, and the untouched
    // task 2 keeps its place without a plus sign.
    push(20025, Value::list({task(1, 0), task(3, 5), task(4, 6)}));
    EXPECT_EQ(ids(Common::dailyTaskList, "TaskId"), "2 3+ 4+ ");

    push(20002,
         Value::list({Value::record({{"SortId", 13}, {"Pic", "skill2_15"}, {"Name", "冰刺"}, {"Num", 1}}),
                      Value::record({{"GoodsSortId", 3}, {"Pic", "material_1"}, {"Name", "强化石"}, {"Num", 2}})}));
    // The first of the two gains is filed as a skill under "2"; the material does not add to that
    // list.
    EXPECT_EQ(Common::getNewSkillObj["2"].size(), 1);
    step(0.7);
    look("gained");
    push(20001, "背包空间不足，请及时清理");
    step(0.2);
    look("toast");
}

TEST_F(ControllerTest, opensFunctionsByTheirRoute)
{
    enterGame();
    auto ids = [](const Value& list) {
        std::string text;
        Value rows = list.copy(); // the town sorts its own
        rows.sortByNumber("Id");
        for (const Value& row : rows) text += row["Id"].toText() + " ";
        return text;
    };
    struct Case {
        const char* name;
        int firstStatus, offline;
        std::function<void()> open;
        const char *town, *others, *news;
    };
    auto level = [](int lv) { return Value::list({Value::record({{"RoleId", 1}, {"Lv", lv}})}); };
    // The three texts are the ids in the town, in the other list and in the news. They need not
    // agree: 32 opens without news, and 28 is news without being in either list.
    const Case cases[] = {
        {"by level", 0, 0, [&] { push(20011, level(8)); }, "4 9 20 21 ", "24 25 26 32 ", "4 9 20 21 24 25 28 "},
        {"not the highest hero", 0, 0,
         [&] {
             push(20011, Value::list({Value::record({{"RoleId", 2}, {"Lv", 99}})}));
         },
         "", "", ""},
        {"by the server", 0, 5, [&] { push(20017, "16,39,27,0,,999"); }, "16 39 ", "27 ", "27 "},
        {"first gift taken, nothing to collect", 3, 0, [&] { push(20017, "16,39"); }, "", "", ""},
    };
    for (const Case& c : cases) {
        // The lists are emptied for each case, since functions opened by the case before would
        // otherwise show up again in its texts.
        Common::buttonList = Value::list();
        Common::otherbuttonList = Value::list();
        Common::getNewFunctionArr = Value::list();
        Common::firstStatus = c.firstStatus;
        Common::offlineExpTime = Common::offlineGoldTime = c.offline;
        // The step from 7 to 8 is what opens functions. The other heroes are set back to 1,
        // because the second case raises hero 2 to 99.
        Common::roleInfoList[1]->Lv = 7;
        for (int role : {2, 3, 4}) Common::roleInfoList[role]->Lv = 1;
        Common::cityWin->_isLoading = true; // nothing flies in meanwhile
        Common::cityWin->_loadingNum = 0;
        c.open();
        EXPECT_EQ(ids(Common::buttonList), c.town) << c.name;
        EXPECT_EQ(ids(Common::otherbuttonList), c.others) << c.name;
        EXPECT_EQ(ids(Common::getNewFunctionArr), c.news) << c.name;
    }
}

TEST_F(ControllerTest, keepsThePlayersSwitchesWhileItSleeps)
{
    App& app = App::instance();
    // Music is off by the player's choice before the app sleeps, so waking must bring back the
    // sound but not the music.
    Common::isHaveMusic = false;
    app.raise("deactivate");
    EXPECT_FALSE(Common::isHaveSound);
    EXPECT_EQ(Screen::instance().frameRate(), 4);
    // Switching the music during sleep must not reach the player's choice: the saved flag stays
    // false, and the last call, which turns it on, has no effect after waking.
    main->musicEnable(true);
    main->musicEnable(false);
    EXPECT_FALSE(stored("isHaveMusic"));
    main->musicEnable(true);
    app.raise("activate");
    EXPECT_TRUE(Common::isHaveSound);
    EXPECT_FALSE(Common::isHaveMusic);
    EXPECT_EQ(Screen::instance().frameRate(), 60);

    // An orientation that is not accepted ends as rotatedRight, while rotatedLeft is taken as it
    // is.
    app.setOrientation("upsideDown");
    EXPECT_EQ(app.orientation(), "rotatedRight");
    app.setOrientation("rotatedLeft");
    EXPECT_EQ(app.orientation(), "rotatedLeft");

    // Two presses in a row must raise one question. A second one would still be open after the
    // first is cancelled.
    app.raise("back");
    app.raise("back");
    settle();
    step(0.1);
    look("exit");
    tap("cancel");
    step(0.1);
    EXPECT_FALSE(NativeConfirm::isAnyOpen()) << "one question";
}

TEST_F(ControllerTest, followsTheChannel)
{
    LocalChannel& channel = LocalChannel::instance();
    Settings::set("channelRefuses", true);
    // An old token must not outlive a refused login, or the client could go on with it.
    ChannelSdk::mToken = "old";
    tap("joingamebutten");
    step(0.1);
    EXPECT_EQ(ChannelSdk::mToken, "");
    EXPECT_TRUE(Common::loginWin->touchable()) << "the player may try again";
    Settings::set("channelRefuses", {});
    enterGame();
    EXPECT_EQ(channel.role["userName"].text(), "云游少侠");
    // Any text but "true" must leave the sound off, both in Common and in the saved settings. The
    // order matters for the last pair, which has to turn it on again.
    for (auto [text, sound] : {std::pair{"false", false}, {"maybe", false}, {"true", true}}) {
        channel.switchSound(text);
        step();
        EXPECT_EQ(Common::isHaveSound, sound) << text;
        EXPECT_EQ(stored("isHaveSound"), sound) << text;
    }
    ChannelSdk::login(); // from the channel's own screen
    step();
    EXPECT_TRUE(Common::loginWin) << "another account wants to play";
    EXPECT_EQ(ChannelSdk::mToken, "token");
}

TEST_F(ControllerTest, asksOneQuestionAtATime)
{
    enterGame();
    main->removeWinMovie();
    std::string log;
    // Empties the log before it asks, so each check sees the answer to its own question alone.
    auto ask = [&](bool isAllowClose = true, int state = 1) {
        log.clear();
        main->openTipBox(
            "是否花费<font color='#F600FF'>50晶石</font>购买体力?", [&] { log += "yes "; }, [&] { log += "no "; },
            isAllowClose, true, state);
        settle();
    };
    auto tapOutside = [&] {
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) touch(phase, {5, 5});
    };
    ask();
    look("question");
    // A second question while the first is open is ignored: confirming runs the callback of the
    // first and nothing else.
    main->openTipBox("?", [&] { log += "second "; });
    tap("enterBt1");
    EXPECT_EQ(log, "yes ");
    ask();
    tap("closeBt");
    EXPECT_EQ(log, "no ");
    // In state 3 the renew button takes the place of a refusal and calls the same callback as the
    // close button.
    ask(true, 3);
    tap("renewBt");
    EXPECT_EQ(log, "no ");
    ask();
    // A tap outside closes the box without running either callback, so callers cannot count on
    // getting an answer. With isAllowClose false the box stays open.
    tapOutside();
    EXPECT_EQ(log, "");
    EXPECT_FALSE(Common::tipBoxWin);
    ask(false);
    tapOutside();
    EXPECT_TRUE(Common::tipBoxWin);
}

TEST(DevicePushService, registersTheAppOfItsChannel)
{
    Settings::set("pushChannels", Value::record({{"north", Value::record({{"id", "12"}, {"key", "34"}})}}));
    auto& service = DevicePushService::instance();
    for (const char* package : {"org.game.south", "", "org.game.north"}) {
        // Checked before each call, so the third pass proves that the first two packages
        // registered nothing. The third, whose name ends in the configured channel "north", is
        // checked after the loop.
        EXPECT_FALSE(service.extension.registered);
        Settings::set("packageName", package);
        service.registerService();
    }
    ASSERT_TRUE(service.extension.registered);
    EXPECT_EQ(service.extension.registered->id + service.extension.registered->key, "1234");
}
