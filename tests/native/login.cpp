/*
 * Drives the login window through good and bad conditions: odd answers to the request for the
 * server list, closed servers, lost connections, long names and the developers' entry. Several
 * tests put a small HTTP service of their own between the game and the local server, by storing
 * its address under serverList before the window asks. Time moves on through step(), while
 * settle() lets pending work finish, so the waits between repeated requests have to be stepped
 * over. The last test leaves the login aside and measures how a list scrolls.
 */
#include "native/login/ListServerItem.h"
#include "native/login/ServerListRequest.h"
#include "native/LoginTest.h"
#include "native/NativeList.h"

using Login = LoginTest;

TEST_F(Login, choosesTheServerToBeginWith)
{
    auto entry = [](int id, bool isNew = false) { return Value::record({{"Id", id}, {"IsNew", int(isNew)}}); };
    Value servers = Value::list({entry(1), entry(2, true), entry(3), entry(5, true), entry(6)});
    // A server played before wins if it is in the list. For 0 or the unknown 9 the last new one is
    // taken, 5 and not 2. Without a new one it is the last entry, 8, and an empty list gives a
    // value whose Id reads as 0.
    struct {
        Value servers;
        int last, chosen;
    } cases[] = {{servers, 3, 3},
                 {servers, 0, 5},
                 {servers, 9, 5},
                 {Value::list({entry(7), entry(8)}), 0, 8},
                 {Value::list(), 1, 0}};
    for (const auto& [list, last, chosen] : cases) EXPECT_EQ(defaultServer(list, last)["Id"].toInt(), chosen);
}

TEST_F(Login, requestsTheServerListUntilItArrives)
{
    // Each request takes the next answer. Text that is no JSON and a list of the wrong kind make
    // the game ask again, while "false" refuses the account and ends the asking. The last one is
    // for the second account.
    std::vector<std::string> answers{"<html>", "{\"ServerList\": 1}", "false", "false"};
    std::vector<double> times;
    std::map<std::string, std::string> query;
    std::string password;
    auto service = make<HttpServer>([&](const HttpServer::Request& request) {
        times.push_back(Clock::now());
        query = request.query;
        if (auto header = request.headers.find("authorization"); header != request.headers.end())
            password = header->second;
        return HttpServer::Response{.body = answers[times.size() - 1]};
    });
    service->listen(0);
    Settings::set("serverList", "http://127.0.0.1:" + std::to_string(service->port()) + "/");
    openLogin();
    Common::loginWin->startLoadZandri("{1}", "a b&isreg=2", "t/ü+");
    settle();
    step(0.1);
    EXPECT_FALSE(Common::loginWin->touchable());
    tap("confirm"); // the missing connection is reported only once
    step(1);
    settle();
    step(2.1);
    settle();
    ASSERT_EQ(times.size(), 3u);
    // The pause doubles from one second to two, with a tenth of a second allowed for the steps.
    EXPECT_NEAR(times[1] - times[0], 1000, 100);
    EXPECT_NEAR(times[2] - times[1], 2000, 100);
    // The values arrive as they were given: the "&isreg=2" within the uid stays part of it and
    // doesn't replace the real isreg.
    EXPECT_EQ(query, (decltype(query){{"sdk", "{1}"}, {"uid", "a b&isreg=2"}, {"sess", "t/ü+"}, {"isreg", "1"}}));
    EXPECT_TRUE(Common::loginWin->touchable()) << "the service refused the account";
    EXPECT_ANY_THROW(find("confirm"));
    // The bar separates the fields of the login request, so a name that contains it is turned
    // down.
    EXPECT_FALSE(Common::loginWin->startLoad("a|b", "secret"));

    Common::loginWin->startLoad("tester", "s@:/");
    settle();
    EXPECT_EQ(query, (decltype(query){{"sdk", ""}, {"uid", "tester"}, {"sess", ""}, {"isreg", "1"}}));
    // The password travels in the header of basic authentication, as the Base64 form of
    // "tester:s@:/", and sess stays empty.
    EXPECT_EQ(password, "Basic dGVzdGVyOnNAOi8=") << "not in the address";
    service->dispose();
}

/// The service of the server list gives one wrong answer.
TEST_F(Login, staysUsableWhateverTheServersListHolds)
{
    // Answers that are well formed but useless, of the wrong kind, nested three million deep, 17
    // MiB long, or a redirection to a local file. After each of them one more request has to be
    // enough to connect.
    const std::pair<const char*, HttpServer::Response> cases[] = {
        {"no servers", {.body = R"({"ServerList":[],"UserList":[]})"}},
        {"maintenance", {.body = R"({"ServerList":[{"Id":1,"status":4}],"UserList":[]})"}},
        {"other kinds", {.body = R"({"ServerList":{"Id":1},"UserList":0})"}},
        {"brackets", {.body = std::string(3'000'000, '[')}},
        {"no end", {.body = std::string(17 << 20, ' ')}},
        {"a file", {.status = 302, .headers = {{"location", "file:///etc/passwd"}}}},
    };
    openLogin();
    for (const auto& [name, answer] : cases) {
        int asked = 0;
        auto service = make<HttpServer>([&, answer = answer](const HttpServer::Request& request) {
            // The second request is passed on to the real list. The address already ends with a
            // slash, so the one that begins the path is dropped.
            std::string sound = server->address() + request.path.substr(1);
            return ++asked == 1 ? answer : HttpServer::Response{.status = 302, .headers = {{"location", sound}}};
        });
        service->listen(0);
        Settings::set("serverList", "http://127.0.0.1:" + std::to_string(service->port()) + "/");
        // Forgets the list and the connection of the case before, or the loop below would find
        // itself connected at once.
        Common::loginWin->clearSrever();
        if (Common::socketConn) Common::socketConn->closeSocket();
        auto isConnected = [] { return Common::socketConn && Common::socketConn->isConnect(); };
        // Some answers make the window ask again by itself after a second, which 1.1 s covers.
        // Others show a message and wait for a tap, so each try does whatever is possible at the
        // moment.
        for (int tries = 0; tries < 3 && !isConnected(); ++tries) {
            if (NativeConfirm::isAnyOpen()) tap("confirm"); // closes the message that tells why he can't enter
            if (Common::loginWin->touchable()) tap("joingamebutten");
            step(1.1);
            settle();
            step(0.1);
        }
        EXPECT_TRUE(isConnected()) << name;
        EXPECT_EQ(asked, 2) << name;
        service->dispose();
    }
}

TEST_F(Login, aTapOnAClosedServerOnlyShowsTheMessage)
{
    int asked = 0;
    auto service = make<HttpServer>([&](const HttpServer::Request&) {
        ++asked;
        return HttpServer::Response{.body = R"({"ServerList":[{"Id":1,"status":4}],"UserList":[]})"};
    });
    service->listen(0);
    Settings::set("serverList", "http://127.0.0.1:" + std::to_string(service->port()) + "/");
    openLogin();
    // The first tap fetches the list, the second is answered from it, and the third fetches it
    // again, in case the server has opened meanwhile.
    for (int lists : {1, 1, 2}) {
        tap("joingamebutten");
        settle();
        step(0.1);
        EXPECT_EQ(asked, lists);
        tap("confirm");
        step(0.3);
        EXPECT_TRUE(isShown("nowServer")) << "he can choose another one";
    }
    service->dispose();
}

TEST_F(Login, everyServersNameCanBeRead)
{
    openLogin();
    struct {
        int order;
        const char* name;
        bool hasHero;
    } cases[] = {{7, "竹海清风", true},
                 {273, "竹海清风", true},
                 {1024, "名字很长的一个服务器", true},
                 {1024, "名字很长的一个服务器", false}};
    for (auto [order, name, hasHero] : cases) {
        Value server = Value::record({{"Order", order}, {"Name", name}, {"status", 5}});
        if (hasHero) server.set("userInfo", Value::record({{"Pic", 1}, {"Lv", 120}}));
        auto entry = make<ListServerItem>();
        entry->setServerData(server);
        auto& text = static_cast<TextNode&>(*entry->child("text"));
        // The empty space on either side of the centred text: a field 200 wide with a text of 250
        // at scale 0.6 draws 150 and leaves 25. The limits apply to the drawn text and not to its
        // field.
        double side = (text.width() - text.textWidth() * text.scaleX()) / 2;
        constexpr double kRounding = 0.01;
        EXPECT_GE(text.x() + side, 30 - kRounding) << order << name << "covers the server's state";
        EXPECT_LE(text.x() + text.width() - side, (hasHero ? 190 : 220) + kRounding)
            << order << name << "is covered by the head";
    }
}

TEST_F(Login, showsTheLoadingBarIfTheGameIsReadyFirst)
{
    Common::loginWin = make<NativeLogin>();
    main->addNativeComonent(Common::loginWin);
    // Called before settle(), so the window has to remember the wish until its pictures have
    // arrived.
    Common::loginWin->startLoading(); // its pictures are still being loaded
    settle();
    step(0.1);
    EXPECT_THROW(find("joingamebutten"), std::runtime_error) << "the loading bar shows in its place";
}

TEST_F(Login, connectsAgainAfterThePlayerHadGivenUp)
{
    openLogin();
    signIn();
    server->drop();
    settle();
    step(0.1);
    // Declines the offer to connect again. The login window must still be able to open a new
    // connection.
    tap("cancel");
    EXPECT_FALSE(Common::socketConn->isConnect());
    tap("joingamebutten");
    settle();
    EXPECT_TRUE(Common::socketConn->isConnect());
}

TEST_F(Login, letsDevelopersInWithoutAChannel)
{
    Store store(Store::fileOf("userAccount"));
    store.set("pass", "clear");
    Settings::set("developer", "1");
    openLogin();
    // Opening the window removes the stored pass from the file, yet the request at the end still
    // carries it.
    EXPECT_TRUE(Store(Store::fileOf("userAccount")).get("pass").isAbsent());
    tap("登录");
    EXPECT_TRUE(find("TestBox")) << "without an account nothing happens";
    tap("account");
    TextInput::focused()->type("tester");
    tap("登录");
    step(0.1);
    EXPECT_EQ(Store(Store::fileOf("userAccount")).get("name").text(), "tester");
    server->clearRequests();
    tap("joingamebutten");
    EXPECT_EQ(server->requests().at(0).text(),
              "10000 tester|clear|" + std::to_string(Common::serverId) + "|,,,,|0.1.7");
    // TearDown() doesn't take this setting back, so it is done here for the tests that follow.
    Settings::set("developer", {});
}

TEST_F(Login, listsFollowTheFingerAtHalfItsSpeed)
{
    auto list = make<NativeList>(540, 100, std::make_unique<TileLayout>(30));
    native()->add(list);
    for (int i = 0; i < 12; ++i) list->addElement(make<Quad>(238, 44));
    Node* sixth = list->childAt(5);
    // Two columns fit into 540, with 238 + 30 = 268 from one to the next. Rows are 44 + 10 = 54
    // apart, so the sixth element is in the second column of the third row, at 2 * 54 = 108.
    EXPECT_EQ((Point{sixth->x(), sixth->y()}), (Point{268, 108}));
    EXPECT_EQ(list->height(), 100);

    auto drag = [&](double from, double to) {
        touch(TouchPhase::Began, {50, from});
        step(0.5);
        touch(TouchPhase::Moved, {50, to});
        // Read while the finger is still down, before the list can spring back or run on.
        double y = list->view().y;
        step(0.5);
        touch(TouchPhase::Ended, {50, to});
        step(1);
        return y;
    };
    EXPECT_EQ(drag(90, 10), 40);
    EXPECT_EQ(list->view().y, 40) << "slow: it stays";
    // Moving 400 down scrolls by -200, from 40 to -160. Beyond the edge the list still follows the
    // finger, and it returns after the release.
    EXPECT_EQ(drag(10, 410), -160);
    EXPECT_EQ(list->view().y, 0) << "back from beyond the end";

    touch(TouchPhase::Began, {50, 90});
    step();
    touch(TouchPhase::Moved, {50, 70});
    touch(TouchPhase::Ended, {50, 70});
    step(2);
    // Six rows without the last gap are 314 high, less the 100 in view: the end is at 214.
    EXPECT_EQ(list->view().y, 6 * 54 - 10 - 100) << "a flick goes to the end";
}
