/*
 * Plays whole exchanges between a client's socket and the game server, from the server list and
 * sign-in to talks, fights and a day's change. A test sends a code with fields parted by bars,
 * lets both ends run until the answer is there, and compares it with the player's record on the
 * server. Other tests disturb this: they replace answers, break or slow the connection, cut off a
 * download or send odd fields to every code. The last one records a session twice, with the hooks
 * reversed in between, and expects the same replies.
 */
#include "Caller.h"
#include "server/Features.h"

#include "platform/io/Json.h"
#include "platform/time/Clock.h"
#include "platform/time/Timer.h"

#include <algorithm>
#include <fmt/format.h>

TEST_F(Caller, aNewPlayerSignsInAndDoesTasksInThreeStreets)
{
    Value list;
    for (const char* account : {"player", "u7"}) {
        // Emptied before each request, or the wait below would end at once with the list of the
        // account before.
        list = {};
        httpGet(server, server->address() + "ServerList_Zandri.aspx?sdk=1&sess=3&isreg=1&uid=" + account,
                [&](std::optional<Bytes> body) { list = parseJson(body.value_or("")); });
        ASSERT_TRUE(runUntil([&] { return list.isRecord(); }));
        EXPECT_EQ(list["ServerList"][0]["ServerPort"].toInt(), server->listEntry["ServerPort"].toInt());
        // One side has to be a std::string, since two char pointers would be compared by address
        // and not by text.
        if (account == std::string("player"))
            EXPECT_EQ(list["UserList"][0]["Admin_ServerId"], list["ServerList"][0]["Id"]);
    }
    EXPECT_TRUE(list["UserList"].empty()) << "he has no hero yet";

    // The two requests differ only in the version at the end: 0.1.6 is turned away with -6, 0.1.7
    // gets in.
    EXPECT_EQ(ask(10050, "zandri|u7|1|,,,,|0.1.6", 10050).toInt(), -6);
    EXPECT_EQ(ask(10050, "zandri|u7|1|,,,,|0.1.7", 10050).toInt(), 0);
    Value player = next().body;
    EXPECT_EQ(player["RoleList"].size(), 1) << "a new account";
    server->player.set("Account", "player"); // his first stage comes after all these talks

    Value heroes = ask(10601, "0", 10600);
    EXPECT_TRUE(heroes[0]["IsHead"].toBool());
    int talks = 0, stories = 0;
    Value task = ask(10604, "", 10604)[0];
    // Each round goes to the person of the task, opens the talk and ends it. The answer to the
    // end, 10606, has the next task in second place. A task of another sort ends the loop, except
    // for sort 14, which is done inside the round.
    while (task["TaskSortId"].toInt() == 2) {
        std::string npc = task["Npc"].toText();
        Value mark = ask(10609, npc, 10601)[0];
        ASSERT_EQ(mark["Id"], task["Npc"]);
        EXPECT_EQ(next(10600)[0]["RoleId"].toInt(), 1);
        std::string talk = task["TaskId"].toText() + "|" + mark["TalkType"].toText();
        EXPECT_FALSE(ask(10700, talk, 10700)["StoryInfos"].empty());
        task = ask(10701, talk + "|" + npc, 10606)[1];
        talks++;
        // A story comes between the talks: he leaves by 101, plays it with 10611 and is sent on to
        // street 301. The task that 10611 brings replaces this one, so the loop condition looks at
        // the right task.
        if (task["TaskSortId"].toInt() != 14) continue;
        EXPECT_EQ(ask(10601, "101", 10600)[0]["MapX"].toInt(), 265);
        task = ask(10611, task["TargetId"].toText() + "|1", 10606)[1];
        EXPECT_EQ(ask(20006, "", 10609).toInt(), 301);
        stories++;
    }
    EXPECT_EQ(talks, 4);
    EXPECT_EQ(stories, 1);
    EXPECT_GT(server->player["GameMoney"].toInt(), player["GameMoney"].toInt());
    EXPECT_EQ(heroOfClass(*server, 3)["Position"].toInt(), 3) << "partners have joined on the way";
}

TEST_F(Caller, testsCanReplaceAnswersAndReadRequests)
{
    server->reply(10607, -3);
    EXPECT_EQ(ask(10607, "51", 10607).toInt(), -3);
    // An empty reply keeps the server silent. The pushed greeting is therefore the next message to
    // arrive, although two requests were sent before it.
    server->reply(10604, {});
    send(10604, "");
    send(10403, "12|三");
    server->push(20001, "你好");
    ASSERT_TRUE(runUntil([&] { return server->requests().size() == 3; }));
    EXPECT_EQ(server->requests().back().text(), "10403 12|三");
    EXPECT_EQ(next().body, "你好");

    server->drop();
    EXPECT_TRUE(runUntil([&] { return !socket->connected(); }));
}

TEST_F(Caller, aPaidSpinBringsItsGoldAlthoughTheConnectionBreaks)
{
    int gold = server->player["GameMoney"].toInt(), crystals = server->player["Money"].toInt();
    send(12701, "1|0");
    // Nobody is left to receive the answer, so the test watches the player's record. As soon as
    // the crystals are gone, the gold has to be there too.
    socket->dispose();
    ASSERT_TRUE(runUntil([&] { return server->player["Money"].toInt() < crystals; }));
    EXPECT_GT(server->player["GameMoney"].toInt(), gold);
}

/// The delay of a message from a late timer counts from when the timer was due.
TEST_F(Caller, slowConnectionsLoseNothing)
{
    Clock::hold();
    server->delay(400ms);
    after(server.get(), 10ms, [this] { server->push(20001, "你好"); });
    // The input is looked at after 0, 150 and 250 ms, each time before the delay of 400 ms is
    // over. The timer was due at 10 ms but runs only at 150.
    for (double passes : {150, 100, 110}) {
        EXPECT_EQ(socket->input().available(), 0u);
        Clock::step(passes);
        runTimers();
    }
    EXPECT_EQ(next().body, "你好");
    Clock::release();
}

TEST(Answers, aCodeCantBeTakenTwice)
{
    std::string problem;
    try {
        // The server answers 10604 already, so this second entry must throw, and the text must
        // name the code. If nothing is thrown, problem stays empty and the search below fails.
        Answers{{10604, [](GameServer&, const Request&) {}}};
    } catch (const std::logic_error& error) {
        problem = error.what();
    }
    EXPECT_NE(problem.find("10604"), problem.npos);
}

TEST_F(Caller, theServerSurvivesAnyFields)
{
    std::vector<int> codes = Answers::codes();
    // Without this, a list with few or no codes would let the loop below pass while testing next
    // to nothing.
    ASSERT_GT(codes.size(), 150);
    for (const char* fields :
         {"", "0|0|0|0", "1|1|1|1", "-1|-1|-1|-1", "2147483647|-2147483648|99999999999|x", ",,,|,|||,"}) {
        for (int code : codes) send(code, fields);
        // Sending doesn't run the server yet, so clearing here still leaves all the new requests
        // to be counted.
        server->clearRequests();
        ASSERT_TRUE(runUntil([&] { return server->requests().size() == codes.size(); })) << fields;
        ASSERT_TRUE(server->connected()) << fields;
        // The answers aren't looked at, only taken out of the buffer before the next round fills
        // it.
        socket->input().readBytes(socket->input().available());
    }
    EXPECT_GE(server->player["Money"].toInt(), 0);
}

TEST_F(Caller, updatesCanBeCutOff)
{
    // The client is promised ten bytes and gets four. It has to report an error and still hand
    // over the four, "0123".
    server->offer("latest/a.txt", {.body = "0123456789", .cutAfter = 4});
    auto request = make<HttpRequest>(server->listEntry["url"].text() + "latest/a.txt");
    bool failed = false;
    listen(request.get(), "ioError", server.get(), [&] { failed = true; });
    request->start();
    EXPECT_TRUE(runUntil([&] { return failed; }));
    EXPECT_EQ(request->take(), "0123");
}

TEST_F(Caller, aTaskIsHandedInAfterItsStage)
{
    reachTask(*server, 56);
    // The answer is the id of the first street of stage 7. The stage has two, so street + 1 is its
    // last, and task 56 can be handed in only after that one.
    int street = ask(11502, "7|0", 10655).toInt(), exp = 0;
    for (int last : {0, 1}) {
        Value fight = ask(10207, std::to_string(street + last), 10200);
        // Asking for the round MaxRound goes straight to the end of the fight, so that a report
        // can follow.
        Value next = ask(10257, fight["BattleId"].toText() + "|" + fight["MaxRound"].toText() + "|0", 10257);
        EXPECT_EQ(next["NowRound"], fight["MaxRound"]);
        int own = 0;
        // The comparison counts as 1 or 0, which gives the number of fighters on the player's
        // side.
        for (const Value& army : fight["Infos"]) own += army["Camps"] == fight["UserCamps"];
        EXPECT_EQ(own, 4) << "three heroes and the pet";
        EXPECT_GT(fight["Infos"].size(), own);
        Value report = ask(19002, "1|0|0|0|0||||", 19000);
        // The local variable next hides the method, hence Caller::next here and below.
        if (!last)
            EXPECT_EQ(Caller::next().body["Exp"], report["Exp"]) << "pushed in the street, since no window opens";
        EXPECT_EQ(report["StreetId"].toInt(), 1) << "home";
        EXPECT_EQ(report["GoodsListFirst"].size(), last ? 3 : 0);
        int gold = server->player["GameMoney"].toInt();
        exp = report["Exp"].toInt();
        // A client that missed the report may ask again: it gets the same Exp, and the gold stays
        // as it was.
        EXPECT_EQ(ask(19002, "1|0|0|0|0||||", 19000)["Exp"], report["Exp"]) << "asked again";
        EXPECT_EQ(server->player["GameMoney"].toInt(), gold) << "and paid once";
        EXPECT_EQ(ask(10607, "56", 10607).toInt(), last ? 0 : -1);
        ask(10207, std::to_string(street + last), 10200);
        EXPECT_LT(ask(19002, "1|0|0|0|0||||", 19000)["Exp"].toInt(), exp / 2) << "a repeated stage gives less";
    }
    EXPECT_EQ(ask(10604, "", 10604)[0]["TaskId"].toInt(), 57);
    server->player["Stages"].set("9", 3);
    // A plain assignment would share the player's record and change along with it, and the
    // differences below would all be 0.
    Value before = server->player.copy();
    EXPECT_EQ(ask(10607, "57", 10607).toInt(), 0) << "stages won before the task count";
    Value told = Caller::next(20002);
    // What the player is told must match what he got: the Num for gold and for crystals equals the
    // growth of each purse.
    for (auto [purse, kind] : {std::pair{"GameMoney", GoodsId::Gold}, {"Money", GoodsId::Crystals}})
        EXPECT_EQ(find(told, "GoodsId", kind)["Num"].toInt(), server->player[purse].toInt() - before[purse].toInt())
            << purse;
}

/// Features add their functions to the hooks in the order in which their files are linked.
TEST_F(Caller, aSessionIsTheSameInWhateverOrderFeaturesAreLinked)
{
    constexpr int kUserInfo = 10001, kMail = 12500, kChanges = 20000, kPage = 301;
    auto session = [&] {
        // The fixture is set up once for each test, so a second session needs its own server,
        // socket and SetUp.
        server = make<GameServer>(kPackage), socket = make<Socket>();
        SetUp();
        // Both sessions begin at the same moment, so times in the replies agree. The steps of 10 s
        // and 600 s lead to ten seconds past midnight.
        Clock::hold(Clock::unixSecondsOf({2023, 11, 30, 23, 50, 0}));
        Value heard = Value::record();
        int step = 0;
        auto act = [&](int code, const std::string& fields) {
            send(code, fields);
            // The mail is asked for after each request as an end mark: whatever arrives before its
            // answer belongs to this step.
            send(kMail, "");
            ++step;
            for (Reply reply = next(); reply.code && reply.code != kMail; reply = next()) {
                std::string key = fmt::format("{} {}", step, reply.code);
                // The order of the features may decide how these fields are spread over messages,
                // so they are kept by name, with the last value of a step.
                if (reply.code == kUserInfo || reply.code == kChanges)
                    for (const std::string& name : reply.body.keys())
                        heard.set(fmt::format("{} {}", step, name), reply.body[name]);
                else
                    heard.set(heard.has(key) ? key + " again" : key, reply.body);
            }
        };
        act(13003, "3|2"); // the guild decides while the player is away
        Clock::step(10e3);
        act(10050, "local|player|1|,,,,|0.1.7");
        act(12618, "7|3");
        gain(*server, Value::record({{"goods", kPage}, {"Num", 200}}));
        // Five minutes are over when the clock is stepped by ten, so the return falls together
        // with the new day.
        featureState(*server, "Outfits").push(Value::record({{"EquipFashionId", 13}, {"Minutes", 5}}));
        act(10150, "1");
        act(10152, "11|13");
        act(10207, "7");
        recordDeed(*server, TaskSort::ID_1_KillArmy, 101, 3);
        act(19002, "1|0|0|0|0||||3");
        Clock::step(600e3); // it is midnight, and the outfit has to be returned
        act(10099, "1001|1|,,,,|1|" + server->player["TimeRub"].toText());
        act(10604, "");
        Clock::release();
        return heard;
    };
    Value one = session();
    // The hooks are shared by the whole program, so the second session, with its new server, runs
    // them in reverse.
    std::ranges::reverse(OnDeed::all());
    std::ranges::reverse(AfterAnswer::all());
    std::ranges::reverse(NewDay::all());
    std::ranges::reverse(OnReturn::all());
    std::ranges::reverse(UserInfoPart::all());
    Value other = session();
    // The loop looks only at keys of the first session. The equal count makes sure that the second
    // has no others.
    EXPECT_EQ(one.keys().size(), other.keys().size());
    for (const std::string& key : one.keys()) EXPECT_EQ(toJson(one[key]), toJson(other[key])) << key;
}
