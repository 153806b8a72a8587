/*
 * Checks the client's side of the game protocol by putting a plain socket at the far end, so a
 * test can read the exact request bytes and write replies of its own. The window in the bag slot
 * and the callbacks given with requests append to one string, which therefore records both who got
 * a message and in what order: "10403:5 " reached the window unclaimed, "view=5 " reached a
 * request's callback. Tests about time hold the Clock, step it, and let pendingRequests::watch act
 * on what has become due. The test of DataRequestPack needs no connection and calls the dispatcher
 * directly.
 */
#include "battle/Battle.h"
#include "battle/report/BattleReport.h"
#include "battle/report/TeamBattleReport.h"
#include "city/City.h"
#include "core/Folder.h"
#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "platform/base/Log.h"
#include "platform/net/Amf.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/Rank.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/Feed.h"
#include "windows/bonus/Force.h"
#include "windows/bonus/Magic.h"
#include "windows/bonus/Pet.h"
#include "windows/bonus/PetStore.h"
#include "windows/events/Activities.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/Daily.h"
#include "windows/goals/First.h"
#include "windows/goals/Guide.h"
#include "windows/goals/Newssign.h"
#include "windows/goals/OfflineExp.h"
#include "windows/goals/Story.h"
#include "windows/goods/Alchemy.h"
#include "windows/goods/Bag.h"
#include "windows/goods/Fashionshop.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Shop.h"
#include "windows/goods/Treasure.h"
#include "windows/goods/Vip.h"
#include "windows/heroes/DoubleHit.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/Team.h"
#include "windows/social/Chat.h"
#include "windows/social/employ/Employ.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild3/Guild3.h"
#include "windows/social/Mail.h"
#include "windows/social/TeamName.h"
#include "wire/ClientSocket.h"
#include "wire/DataRequestPack.h"
#include "wire/DataSendPack.h"
#include "wire/GameDebug.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <random>

using namespace std::literals;

/// Writes down the messages it gets.
struct Window : BaseUI {
    // The string is borrowed and has to outlive the window. In Wire it is declared before the bag
    // member, so it is destroyed after it.
    explicit Window(std::string* heard) : BaseUI("Window", false), heard(heard) { _ready = true; }
    void dataReceive(int code, const Value& body) override { *heard += fmt::format("{}:{} ", code, body.toText()); }
    void closeWin() override {} // it has no layout and stays open
    std::string* heard;
};

/// The game's connection, with a plain socket at the other end.
struct Wire : testing::Test {
    // Port 0 lets the system choose a free port, which connect() then reads back from the server.
    // The peer is only known once the "connect" event has been handled, some time after the client
    // has started to connect.
    Wire()
    {
        EXPECT_TRUE(server->listen(0));
        listen(server.get(), "connect", server, [this](Event& event) { peer = event.data.object<Socket>(); });
        Common::socketConn = make<ClientSocket>();
        bag = make<Window>(&heard);
        Common::bagWin.set(bag);
    }
    // The slot and the connection are globals and would carry over into the next test, where the
    // window would still point to this fixture's destroyed string.
    ~Wire() override
    {
        Common::bagWin.clear();
        Common::socketConn = nullptr;
    }
    // Waits for both ends, because the client may count as connected before the server has handed
    // over its socket, and the tests write to the peer right away.
    void connect()
    {
        Common::socketConn->connectServer("127.0.0.1", server->port());
        ASSERT_TRUE(runUntil([&] { return Common::socketConn->isConnect() && peer; }));
    }
    void breakLine()
    {
        peer->close();
        ASSERT_TRUE(runUntil([&] { return !Common::socketConn->isConnect(); }));
        // Without this the next connect() would find a peer already set and could return before
        // the new socket has arrived.
        peer = nullptr;
    }
    // The question is copied, since callers pass temporaries and the answer comes long after they
    // are gone.
    Answer as(const std::string& question)
    {
        return [=, this](const Value& body) { heard += fmt::format("{}={} ", question, body.toText()); };
    }
    // Waits for at least this many bytes but returns all that have arrived, so a comparison with
    // the wanted bytes also fails if the client has sent too much.
    std::string sent(size_t size)
    {
        EXPECT_TRUE(runUntil([&] { return peer->input().available() >= size; }));
        return peer->input().readBytes(peer->input().available());
    }
    void say(std::string_view bytes)
    {
        peer->write(bytes);
        EXPECT_TRUE(runUntil(Socket::quiet)); // until both ends have read everything
    }
    /// Time passes in frames, since a single long step means that the device slept.
    void wait(double ms, bool mayReconnect = true)
    {
        for (; ms > 0; ms -= 1000) {
            Clock::step(std::min(ms, 1000.));
            pendingRequests::watch(mayReconnect);
        }
    }

    Ref<SocketServer> server = make<SocketServer>();
    Ref<Socket> peer;
    std::string heard;
    Ref<Window> bag;
};

// A request is a 2-byte code, a 4-byte body length and the arguments joined by '|', all numbers
// big-endian. The first and last characters of the body change places: 12 and 3 give "12|3", sent
// as "32|1", and "48|1|false" becomes "e8|1|fals4". A body of one character stays as it is.
TEST_F(Wire, writesRequestsByteForByte)
{
    connect();
    DataSendPack::SendData(20006);
    DataSendPack::SendData(10403, 12, 3);
    DataSendPack::SendData(10403, 7);
    DataSendPack::SendData(20013, 48, 1, false);
    // A list is joined by commas and a null Value leaves its field empty, so the separators still
    // count the arguments.
    DataSendPack::SendData(10403, "", Value::list({1, 0.5}), Value());
    GameDebug::reportBugInfo("x", 43);
    // The s suffix keeps the zero bytes, at which a plain literal would be cut off. The bodies
    // stand in literals of their own because a hex escape would swallow digits and letters from a
    // to f that follow it.
    std::string wanted = "\x4E\x26\0\0\0\0"s + "\x28\xA3\0\0\0\x04"s + "32|1" + "\x28\xA3\0\0\0\x01"s + "7" +
                         "\x4E\x2D\0\0\0\x0A"s + "e8|1|fals4" + "\x28\xA3\0\0\0\x07"s + "|1,0.5|" +
                         "\x4E\x82\0\0\0\x13"s + "\nREPID[43]: --> x;#";
    EXPECT_EQ(sent(wanted.size()), wanted);
    // A typed '|' would split the text into two arguments, so it is replaced by the full-width
    // character that looks like it.
    EXPECT_EQ(DataSendPack::typed("a|b"), "a｜b");
}

// Builds a reply, whose header differs from that of a request: the 4-byte length comes first and
// counts the body only, then the 2-byte code and one byte for the type of the body. An integer
// thus takes 7 + 4 = 11 bytes.
static std::string frame(int code, int type, const std::string& body)
{
    ByteStream frame;
    frame.writeInt(int(body.size()));
    frame.writeShort(code);
    frame.writeByte(type);
    frame.writeBytes(body);
    return frame.bytes();
}

TEST_F(Wire, deliversEachCompleteReplyOnce)
{
    connect();
    struct Case {
        std::string bytes, heard;
    };
    // The rows share one connection, so each one also shows that the row before it has left the
    // reader at the start of a reply. Bytes beyond what the type needs, such as "rest" after an
    // integer, are skipped by the length in the header. Bodies that can't be read reach nobody.
    const Case cases[] = {
        {"\0\0\0\x04\x28\xA3\x04\xFF\xFF\xFF\xFF"s, "10403:-1 "},
        {frame(10403, 2, "\0"s), "10403:false "},
        {frame(10403, 4, "\0\0\0\x05rest"s), "10403:5 "},
        {frame(10403, 1, "\x3F\0\0\0"s), "10403:0.5 "},
        {frame(10403, 5, "李四"), "10403:李四 "},
        {frame(10403, 3, encodeAmf(Value::list({1, "b"}))), "10403:1,b "},
        {frame(10403, 3, "\x01"), ""},         // null
        {frame(10403, 9, "what"), ""},         // no such type
        {frame(10403, 4, "ab"), ""},           // too short for its type
        {frame(10403, 6, "\x09\x7F\x01"), ""}, // runs past its body
        {frame(10403, 5, ""), ""},             // empty
        {"\xFF\xFF\xFF\xFF\x28\xA3\x04"s, ""}, // a length below 0
        {frame(10403, 4, "\0\0\0\x01"s) + frame(10404, 2, "\x01"), "10403:1 10404:true "},
    };
    for (const Case& c : cases) {
        heard.clear();
        say(c.bytes);
        EXPECT_EQ(heard, c.heard) << &c - cases;
    }
    heard.clear();
    // The 11 bytes of one reply arrive as 2, 5, 2 and 2, which cuts through the length and through
    // the body. Nothing may be delivered before the last piece.
    for (std::string_view part : {"\0\0"sv, "\0\x04\x28\xA3\x04"sv, "\0\0"sv, "\0\x09"sv}) say(part);
    EXPECT_EQ(heard, "10403:9 ") << "in pieces";

    std::string burst;
    for (int i = 0; i < 1000; ++i) burst += frame(10400, 4, "\0\0\0\x01"s);
    heard.clear();
    peer->write(burst);
    // The bytes need a moment to cross the socket, and then a single run of the loop has to
    // deliver them all: 1000 times "10400:1 " makes 8000 characters.
    std::this_thread::sleep_for(20ms);
    Loop::run();
    EXPECT_EQ(heard.size(), 8000u) << "a burst is read within one frame";

    // The length is 0x01000001, or 16,777,217 bytes. The client closes the connection instead of
    // waiting for a body of that size.
    say("\x01\0\0\x01\x28\xA3\x05"s); // longer than any real reply
    EXPECT_FALSE(Common::socketConn->isConnect());
}

TEST_F(Wire, dropsHalfAReplyWhenTheConnectionEnds)
{
    DataSendPack::SendData(10401, 1);
    connect();
    // Nine bytes are the header and half of the integer. If the reader kept them, the first two
    // zero bytes of the next connection would complete the body to 0, and everything after them
    // would be read out of step.
    say(frame(10403, 4, "\0\0\0\x01"s).substr(0, 9));
    breakLine();
    DataSendPack::SendData(10402, 2);
    connect();
    say(frame(10403, 4, "\0\0\0\x07"s));
    EXPECT_EQ(heard, "10403:7 ");
    EXPECT_EQ(peer->input().available(), 0u) << "waiting requests are sent when the controller asks";
    Common::socketConn->sendDataAgain();
    // Only the request made while the line was down is sent; the one made before the first connect
    // is gone. The literal is split because "\x012" would be read as a single escape.
    EXPECT_EQ(sent(7), "\x28\xA2\0\0\0\x01"
                       "2"s)
        << "the first request belonged to another address";
}

// Replies carry no request number, so they are matched to the requests of their code in order. If
// an unreadable one were simply ignored, the first request would stay in front and take the answer
// meant for the second, giving "first=2 ".
TEST_F(Wire, anUnreadableReplyStillEndsItsRequest)
{
    connect();
    for (const std::string& nothing : {frame(10400, 3, "\x01"), frame(10400, 9, "what"), frame(10400, 4, "ab"),
                                       frame(10400, 6, "\x09\x7F\x01"), frame(10400, 5, "")}) {
        heard.clear();
        ask(bag, 10400, {1}, as("first"));
        ask(bag, 10400, {2}, as("second"));
        say(nothing + frame(10400, 4, "\0\0\0\x02"s));
        EXPECT_EQ(heard, "second=2 ");
    }
}

TEST_F(Wire, requestsOnTheNewConnectionAreNotLostWithTheOldOne)
{
    connect();
    askView(bag, 10400, {1}, as("view"));
    askOnce(bag, nullptr, 10400, {2}, as("paid"), [this] { heard += "lost "; });
    breakLine();
    connect();
    ask(bag, 10400, {3}, as("new")); // before the server has accepted the reconnect
    Common::socketConn->sendDataAgain();
    // The answers come in the order in which the requests went out on this connection: the new one
    // at once, the view only when sendDataAgain repeated it.
    say(frame(10400, 4, "\0\0\0\x03"s) + frame(10400, 4, "\0\0\0\x01"s));
    EXPECT_EQ(heard, "lost new=3 view=1 ") << "a payment isn't sent again";
}

/// The server answers on the new connection what was asked on the old one, and the player has gone on.
TEST_F(Wire, aLateAnswerLeavesNoWrongContentsInAView)
{
    connect();
    askView(bag, 10400, {1}, as("one"));
    breakLine();
    connect();
    Common::socketConn->sendDataAgain();
    askView(bag, 10400, {2}, as("two"));
    std::string one = frame(10400, 4, "\0\0\0\x01"s), two = frame(10400, 4, "\0\0\0\x02"s);
    // Three answers meet two requests. Counted by order alone, the second 1 falls to the request
    // for 2, so the view has to be read once more before its contents can be relied on.
    say(one + one + two); // it was also asked again
    pendingRequests::watch();
    say(two);
    EXPECT_TRUE(heard.ends_with("two=2 ")) << heard;
    heard.clear();
    pendingRequests::watch();
    // No request is open any more, so this reply goes to the window as "10400:2 ". Had the watch
    // asked again, it would be heard as "two=2 ".
    say(two);
    pendingRequests::watch();
    EXPECT_EQ(heard, "10400:2 ") << "it isn't read again and again";
}

/// The player opens one view after the other. The server answers slowly but in order; some requests stay unanswered,
/// and some connections break.
TEST_F(Wire, aViewShowsTheAnswerToItsLastRequest)
{
    connect();
    Clock::hold();
    // The fixed seed makes each run take the same course, so a failure can be repeated.
    std::mt19937 random(7);
    auto oneIn = [&](unsigned count) { return random() % count == 0; };
    std::string asked; // requests that aren't answered yet, one digit each
    // Collects what the client has sent, including views that the watch has asked for again. A
    // request here is 6 bytes of header and one digit, so its last byte is the tab.
    auto hear = [&] {
        constexpr size_t kFrame = 7;
        EXPECT_TRUE(runUntil(Socket::quiet));
        while (peer->input().available() >= kFrame) asked += peer->input().readBytes(kFrame).back();
    };
    auto answer = [&] {
        say(frame(10400, 4, "\0\0\0"s + char(asked[0] - '0')));
        asked.erase(0, 1);
    };
    for (int look = 0; look < 300; ++look) {
        std::string tab = std::to_string(random() % 9 + 1);
        hear();
        // The server forgets its oldest request without a word, and from then on the order of
        // answers no longer fits the order of requests.
        if (!asked.empty() && oneIn(5)) asked.erase(0, 1);
        askView(bag, 10400, {tab}, as(tab));
        hear();
        for (int i = 0; i < 3; ++i) {
            wait(oneIn(10) ? 4500 : 300);
            if (!asked.empty() && oneIn(2)) answer();
            pendingRequests::watch();
        }
        if (oneIn(20)) {
            breakLine();
            connect();
            // What the server hadn't answered died with the old connection; only what
            // sendDataAgain repeats can be answered now.
            asked.clear();
            Common::socketConn->sendDataAgain();
        }
        if (!oneIn(4)) continue; // the player goes on before the answer arrives
        // The watch may ask for the view again after an answer, so this goes on until a round
        // brings no new request. Only then must the last thing shown belong to the current tab.
        for (hear(); !asked.empty(); hear()) {
            answer();
            pendingRequests::watch();
        }
        ASSERT_TRUE(heard.ends_with(tab + "=" + tab + " ")) << "it shows " << heard << "instead of " << tab;
        // Each entry has four characters, such as "5=5 ", so the tab and its contents are two
        // apart. A message that no request had claimed would break this pattern and fail as well.
        for (size_t i = 0; i < heard.size(); i += 4) ASSERT_EQ(heard[i], heard[i + 2]) << "another one's: " << heard;
        heard.clear();
    }
    Clock::release();
}

/// A pushed message may be taken for an answer, but only if it has the same code.
TEST_F(Wire, pushedMessagesLeaveNoWrongContentsInAView)
{
    connect();
    askView(bag, 10400, {1}, as("one"));
    ask(bag, 10403, {}, as("pushed"));
    say(frame(10403, 4, "\0\0\0\x05"s));
    askView(bag, 10400, {2}, as("two"));
    // The pushed 10403 has already ended the request for it, so the true answer is now left over
    // and goes to the window. That shows a mismatch, and the watch asks for the view again: the
    // last reply is heard as "two=2 ", not as "10400:2 ".
    say(frame(10400, 4, "\0\0\0\x01"s) + frame(10403, 4, "\0\0\0\x05"s) + frame(10400, 4, "\0\0\0\x02"s));
    heard.clear();
    pendingRequests::watch();
    say(frame(10400, 4, "\0\0\0\x02"s));
    EXPECT_EQ(heard, "two=2 ");
}

TEST_F(Wire, aPaymentWaitsForItsAnswer)
{
    connect();
    Clock::hold();
    auto button = make<Quad>(10, 10);
    // Returns whether the payment was sent. Another row makes another request, which the one still
    // waiting doesn't hold up, although both use the same button.
    auto press = [&](int row) {
        return askOnce(bag, button, 10400, {row}, as(std::to_string(row)), [this] { heard += "lost "; });
    };
    EXPECT_TRUE(press(1));
    EXPECT_LT(button->alpha(), 1);
    EXPECT_FALSE(press(1));
    EXPECT_TRUE(press(2)) << "another row";
    say(frame(10400, 4, "\0\0\0\x05"s) + frame(10400, 4, "\0\0\0\x06"s));
    EXPECT_EQ(button->alpha(), 1);
    EXPECT_TRUE(press(1));
    Clock::step(10);
    say(frame(10403, 4, "\0\0\0\0"s)); // the connection is alive, but this request stays unanswered
    // The payment is now 14,910 ms old and still blocks another press. After the next 200 ms, at
    // 15,110 ms, it has been given up, the button is restored and "lost " is heard.
    wait(14900);
    EXPECT_FALSE(press(1));
    wait(200);
    EXPECT_EQ(button->alpha(), 1);
    EXPECT_EQ(heard, "1=5 2=6 10403:0 lost ");
    Clock::release();
}

/// The text doesn't say what it is about. It comes 2 s after the payment.
TEST_F(Wire, aTextMayRefuseAPayment)
{
    connect();
    Clock::hold();
    auto button = make<Quad>(10, 10);
    auto press = [&](const char* name) {
        return askOnce(bag, button, 10403, {1}, as(name), [this] { heard += "lost "; });
    };
    std::string text = frame(20001, 5, "现在不行"), done = frame(10403, 4, "\0\0\0\0"s);
    // After a text the payment has about 3 s left, counted from the first text: an answer after
    // 2900 ms still counts, while after 3100 ms the payment is already lost and the answer goes to
    // the window as an ordinary message. If the second text, 1500 ms later, started the time anew,
    // the second row would end in "one=0 " too.
    const struct {
        double answeredAfter; ///< ms after the text
        const char* heard;
    } cases[] = {{2900, "one=0 "}, {3100, "lost 10403:0 "}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.heard);
        heard.clear();
        EXPECT_TRUE(press("one"));
        wait(2000);
        say(text);
        wait(1500);
        EXPECT_FALSE(press("one"));
        say(text); // another one gives it no more time
        wait(row.answeredAfter - 1500);
        say(done);
        EXPECT_EQ(button->alpha(), 1);
        EXPECT_EQ(heard, row.heard);
        wait(2000);
    }
    heard.clear();
    // Neither a plain request nor a payment without a button is cut short by a text, and neither
    // is a button's payment made after it. The 4000 ms are longer than the 3 s after a text but
    // shorter than the usual wait of 15 s.
    ask(bag, 10403, {2}, as("view"), [this] { heard += "lost "; });
    askOnce(bag, nullptr, 10403, {3}, as("revive"), [this] { heard += "lost "; });
    wait(1000);
    say(text);
    EXPECT_TRUE(press("later"));
    wait(4000);
    EXPECT_FALSE(press("later")) << "it was sent after the text";
    EXPECT_EQ(heard, "") << "only buttons are hurried";
    Clock::release();
}

/// The server may push what a request has changed before it answers, after it, or instead of it.
TEST_F(Wire, anEffectEndsItsRequestToo)
{
    connect();
    Clock::hold();
    auto button = make<Quad>(10, 10);
    auto press = [&](const char* name) {
        // The first code is that of the answer and the second that of the effect. Either ends the
        // wait and frees the button, but an effect still goes to the window, and an answer that
        // follows it still reaches the callback.
        return askOnce(bag, button, {10403, 10402}, {1}, as(name), [this] { heard += "lost "; });
    };
    std::string effect = frame(10402, 4, "\0\0\0\x05"s), done = frame(10403, 4, "\0\0\0\0"s),
                refused = frame(10403, 4, "\xFF\xFF\xFF\xFF");
    const struct {
        std::string first, second, heard;
    } cases[] = {{done, effect, "one=0 10402:5 "},
                 {effect, done, "10402:5 one=0 "},
                 {effect, "", "10402:5 "},
                 {refused, "", "one=-1 "},
                 {effect, refused, "10402:5 one=-1 "}}; // the effect was another one's
    for (const auto& row : cases) {
        SCOPED_TRACE(row.heard);
        heard.clear();
        EXPECT_TRUE(press("one"));
        say(row.first);
        EXPECT_FALSE(awaitsAnswer(bag, {10403}));
        EXPECT_EQ(button->alpha(), 1);
        say(row.second);
        // Longer than a payment waits for its answer, so a request that hadn't really ended would
        // add "lost " to what was heard.
        wait(20000);
        EXPECT_EQ(heard, row.heard);
    }
    heard.clear();
    press("one");
    say(effect);
    press("two");
    // The effect has ended the first payment, so the refusal must go to the second one, which is
    // still waiting, though the first is older and has the same code.
    say(refused);
    EXPECT_FALSE(awaitsAnswer(bag, {10403})) << "it doesn't wait for a server that only answers to refuse";
    EXPECT_EQ(heard, "10402:5 two=-1 ");
    Clock::release();
}

/// The answer to a view is the number of purchases that the server has heard of.
TEST_F(Wire, aRepeatedPressNeverShowsWhatWasTrueBeforeAPurchase)
{
    connect();
    int bought = 0, asked = 0;
    bool answersPayments = true;
    // Plays the server for all requests that have arrived, but returns its answers unsent so that
    // a case can hold them back. The two codes differ only in their low byte, 0xA0 for the view
    // and 0xA3 for the payment. A payment counts as bought even when it isn't answered.
    auto serve = [&] {
        constexpr size_t kFrame = 7;
        std::string answers;
        EXPECT_TRUE(runUntil(Socket::quiet));
        while (peer->input().available() >= kFrame) {
            bool isView = peer->input().readBytes(kFrame)[1] == char(10400 & 0xFF);
            isView ? ++asked : ++bought;
            if (isView || answersPayments)
                answers += frame(isView ? 10400 : 10403, 4, "\0\0\0"s + char(isView ? bought : 0));
        }
        return answers;
    };
    auto pay = [&] { askOnce(bag, nullptr, 10403, {1}, [](const Value&) {}); };
    // The number is how often the view must have been requested. If nothing happens between the
    // two presses, one request serves both; after a payment the first answer may be out of date,
    // so the second press has to ask again. A plain SendData with the code of a payment counts as
    // one too.
    const struct {
        const char* name;
        std::function<void()> act;
        int asked = 2;
    } cases[] = {{"nothing", [] {}, 1},
                 {"a payment", pay},
                 {"a purchase without an answer", [] { DataSendPack::SendData(10403, 1); }},
                 {"a payment whose answer comes first",
                  [&] {
                      std::string late = serve();
                      pay();
                      say(serve());
                      say(late);
                  }},
                 {"a payment whose answer is lost",
                  [&] {
                      // This stays off for the next row as well, whose payment therefore gets no
                      // answer on either connection.
                      answersPayments = false;
                      pay();
                  }},
                 {"a payment before a reconnect", [&] {
                      pay();
                      serve();
                      breakLine();
                      connect();
                  }}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.name);
        heard.clear();
        asked = 0;
        askView(bag, 10400, {1}, as("first"));
        row.act();
        askView(bag, 10400, {1}, as("again"));
        Common::socketConn->sendDataAgain();
        say(serve());
        EXPECT_TRUE(heard.ends_with(fmt::format("again={} ", bought))) << heard;
        EXPECT_EQ(asked, row.asked);
        // Some rows leave a payment waiting, which would otherwise take part in the next one. The
        // count of purchases isn't reset and goes on through all rows.
        pendingRequests::forget();
    }
}

/// It may show what was true before the payment, whichever answer comes first.
TEST_F(Wire, aViewIsReadAgainIfAPaymentCameBetween)
{
    connect();
    askView(bag, 10400, {1}, as("view"));
    // The window has to show something first, since no payment is accepted before that. In the
    // loop it is then accepted although the view is being read again.
    say(frame(10400, 4, "\0\0\0\0"s));
    for (bool isPaidFirst : {true, false}) {
        auto button = make<Quad>(10, 10);
        auto pay = [&] { return askOnce(bag, button, 10403, {1}, as("paid")); };
        std::string paid = frame(10403, 4, "\0\0\0\0"s), view = frame(10400, 4, "\0\0\0\x01"s);
        heard.clear();
        askView(bag, 10400, {1}, as("view"));
        EXPECT_TRUE(pay());
        for (const std::string& answer : {isPaidFirst ? paid : view, isPaidFirst ? view : paid}) {
            say(answer);
            // Once both answers are in, whatever their order, the watch sends the view again. That
            // request holds back the next payment until its answer of 2 has arrived.
            pendingRequests::watch();
        }
        EXPECT_FALSE(pay()) << "the view shows the price before the payment";
        say(frame(10400, 4, "\0\0\0\x02"s));
        EXPECT_EQ(heard, isPaidFirst ? "paid=0 view=1 view=2 " : "view=1 paid=0 view=2 ");
        EXPECT_TRUE(pay());
        say(paid);
    }
}

TEST_F(Wire, whoPaysSeveralTimesInARowDoesntWaitForTheView)
{
    connect();
    auto button = make<Quad>(10, 10);
    auto pay = [&] { return askPerTap(bag, button, 10403, {1}, as("paid")); };
    askView(bag, 10400, {1}, as("view"));
    EXPECT_FALSE(pay()) << "the window shows nothing yet";
    say(frame(10400, 4, "\0\0\0\0"s));
    askView(bag, 10400, {1}, as("view"));
    EXPECT_TRUE(pay());
    for (int code : {10400, 10403}) {
        say(frame(code, 4, "\0\0\0\0"s));
        pendingRequests::watch();
    }
    // The view is being read again at this point, as in the test above, where askOnce refuses.
    // askPerTap asks only that the window has shown its contents once.
    EXPECT_TRUE(pay());
    say(frame(10400, 4, "\0\0\0\x01"s));
    EXPECT_EQ(heard, "view=0 view=0 paid=0 view=1 ");
}

/// Some lists may never come, and whoever waits for one presses again.
TEST_F(Wire, aPaymentWaitsOnlyForAWhileForWhatItsWindowShows)
{
    connect();
    Clock::hold();
    auto button = make<Quad>(10, 10);
    auto pay = [&] { return askOnce(bag, button, 10403, {1}); };
    // The payment is refused at 0 ms and again at 2600 ms, when the view has just been asked for
    // once more. At 5200 ms it is accepted, although the view was never answered.
    for (int i = 0; i < 2; ++i) {
        askView(bag, 10400, {1}, as("view"));
        EXPECT_FALSE(pay());
        ask(bag, 10402, {}, as("other"));
        wait(2600);
    }
    EXPECT_TRUE(pay());
    Clock::release();
}

/// The first answer may have been meant for another request, so the view is read once more.
TEST_F(Wire, aPaymentDoesntWaitOnceItsWindowShowsTheChosenPage)
{
    connect();
    auto button = make<Quad>(10, 10);
    auto pay = [&] { return askOnce(bag, button, 10403, {1}); };
    askView(bag, 10400, {1}, as("one"));
    askView(bag, 10400, {2}, as("two"));
    // Page 1 has been left, so its answer isn't shown and doesn't allow the payment either: the
    // price on the chosen page isn't known yet. The answer for page 2 does both.
    say(frame(10400, 4, "\0\0\0\x01"s));
    pendingRequests::watch();
    EXPECT_FALSE(pay());
    say(frame(10400, 4, "\0\0\0\x02"s));
    EXPECT_EQ(heard, "two=2 ");
    EXPECT_TRUE(pay());
}

/// What was sent before the sleep is read within a moment.
TEST_F(Wire, aLineThatHasDiedDuringASleepIsSoonReplaced)
{
    connect();
    Clock::hold();
    ask(bag, 10400, {1}, as("one"));
    // Ten minutes in one step, not through wait(), are what a sleeping device looks like. The
    // connection then gets about 5 s to prove itself: it is still there after 4900 ms and closed
    // after 5100 ms.
    Clock::step(600e3);
    pendingRequests::watch();
    wait(4900);
    EXPECT_TRUE(Common::socketConn->isConnect());
    wait(200);
    EXPECT_FALSE(Common::socketConn->isConnect());
    Clock::release();
}

/// During a fight the game doesn't reconnect. The player can't pay again until the old connection is known to be dead,
/// and a late answer still counts.
TEST_F(Wire, aFightPaysOnceOnASilentConnection)
{
    connect();
    Clock::hold();
    auto pay = [&] { return askOnce(bag, nullptr, 10400, {1}, as("paid"), [this] { heard += "lost "; }); };
    pay();
    // Beyond the 15 s after which a payment is given up elsewhere. Here it must stay, since the
    // answer may still be on its way and a second press could pay twice.
    wait(20000, false);
    EXPECT_FALSE(pay());
    say(frame(10403, 4, "\0\0\0\0"s)); // messages sent before the answer arrive before it
    wait(100, false);
    EXPECT_FALSE(pay());
    say(frame(10400, 4, "\0\0\0\x05"s));
    EXPECT_TRUE(pay());
    // The second payment still blocks the button after 34 s of silence and is reported lost by 36
    // s, when the connection counts as dead.
    wait(34000, false);
    EXPECT_FALSE(pay());
    wait(2000, false);
    EXPECT_EQ(heard, "10403:0 paid=5 lost ");
    Clock::release();
}

TEST_F(Wire, damagedRepliesNeverBreakTheReader)
{
    connect();
    std::string good;
    // One reply of each type, all with the same AMF body, so the damage can hit any of the ways to
    // read a body as well as the headers.
    for (int type = 1; type <= 6; ++type)
        good += frame(10400, type, encodeAmf(Value::list({1, Value::record({{"a", "b"}, {"c", 0.5}})})));
    std::mt19937 random(11);
    for (int i = 0; i < 300; ++i) {
        std::string bytes = good;
        for (int n = 0; n < 4; ++n) {
            size_t at = random() % bytes.size();
            bytes[at] = char(random());
        }
        peer->write(bytes);
        Loop::run();
        // A damaged length can leave the reader waiting for a body that never ends, and later
        // rounds would then only fill it. A new connection after at most 20 rounds gives it a
        // clean start. The contents don't matter here, only that the reader survives them.
        if (i % 20 == 19 || !Common::socketConn->isConnect()) {
            peer->close();
            peer = nullptr;
            runUntil([&] { return !Common::socketConn->isConnect(); });
            connect();
        }
    }
}

TEST(DataRequestPack, findsTheReceiverOfEachBlock)
{
    struct Block {
        WindowSlot& slot;
        int first, last;
    };
    namespace C = Common;
    // Both ends of a block belong to it. Many blocks stop at 98, and there the code ending in 99
    // has no receiver.
    const Block blocks[] = {
        {C::doubleHitWin, 20024, 20024},    {C::roleWin, 10100, 10199},
        {C::battleWin, 10200, 10299},       {C::bagWin, 10400, 10499},
        {C::storyWin, 10700, 10799},        {C::equipShopWin, 10800, 10899},
        {C::achieveWin, 10900, 10999},      {C::alchemyWin, 11000, 11099},
        {C::skillWin, 11100, 11199},        {C::rankWin, 11200, 11299},
        {C::dailyWin, 11300, 11399},        {C::teamNameWin, 11400, 11499},
        {C::bigMapWin, 11500, 11599},       {C::teamWin, 11600, 11699},
        {C::chatWin, 11700, 11799},         {C::cardWin, 11800, 11899},
        {C::raidWin, 11900, 11998},         {C::arenaWin, 12000, 12098},
        {C::feedWin, 12100, 12198},         {C::vipWin, 12200, 12298},
        {C::forceWin, 12300, 12398},        {C::mailWin, 12500, 12598},
        {C::activitiesWin, 12600, 12698},   {C::moneyTreeWin, 12700, 12798},
        {C::fashionshopWin, 12800, 12898},  {C::mazeWin, 12900, 12998},
        {C::guildWin, 13000, 13098},        {C::newssignWin, 13100, 13198},
        {C::towerWin, 13200, 13298},        {C::firstWin, 13300, 13398},
        {C::magicWin, 13400, 13498},        {C::offlineExpWin, 13500, 13598},
        {C::guild3Win, 13600, 13698},       {C::petStoreWin, 13700, 13798},
        {C::petWin, 13800, 13898},          {C::guideWin, 13900, 13998},
        {C::treasureWin, 14000, 14098},     {C::employWin, 18000, 18098},
        {C::battleReportWin, 19000, 19099}, {C::teamBattleReportWin, 19100, 19198},
    };
    std::string heard, log;
    setLogSink([&](const std::string& line) {
        if (line.starts_with("No Win")) log += line.substr(line.find(':') + 1) + " ";
    });
    // Gives what the window heard, "dropped" if the dispatcher logged that it found no window, or
    // nothing at all if the message was taken by something that isn't a test window.
    auto ask = [&](int code) {
        heard.clear();
        log.clear();
        DataRequestPack::Receive(code, 1);
        return heard + (log.empty() ? "" : "dropped");
    };
    for (const Block& block : blocks) {
        auto window = make<Window>(&heard);
        EXPECT_EQ(ask(block.first), "dropped");
        block.slot.set(window);
        for (int code : {block.first, block.last}) EXPECT_EQ(ask(code), fmt::format("{}:1 ", code));
        // The code after 20024 is left out because it isn't unclaimed: it belongs to gameMain, as
        // the list further down shows.
        if (block.first != 20024) EXPECT_EQ(ask(block.last + 1), "dropped");
        window->setVisible(false);
        EXPECT_EQ(ask(block.last), "dropped") << "hidden";
        block.slot.clear();
    }

    auto main = make<Kestor>();
    Common::gameMain = main;
    // gameMain takes these ranges without a window, but 20024 in their midst still goes to its own
    // slot, which is empty by now, so it is dropped.
    for (int code : {10000, 10099, 20000, 20023, 20025, 20100}) EXPECT_EQ(ask(code), "") << code;
    for (int code : {0, 9999, 10350, 20024, 20101}) EXPECT_EQ(ask(code), "dropped") << code;

    struct Town : City {
        // Being ready isn't enough for the city: it gets messages only after _isinitComplete is
        // set as well.
        Town() { _ready = true; }
    };
    auto city = make<Town>();
    Common::cityWin.set(city);
    EXPECT_EQ(ask(10600), "dropped") << "still setting itself up";
    city->_isinitComplete = true;
    EXPECT_EQ(ask(10600), "");
    Common::cityWin.clear();
    // The sink refers to strings on this function's stack and must be gone before they are.
    setLogSink({});
}

/// Answers arrive a while after their requests, or all at once after a silence.
TEST_F(Wire, onASlowConnectionEachAnswerReachesItsRequest)
{
    const struct {
        const char* name;
        double between, first, second; ///< ms between the requests, until the first answer, and until the second one
    } lines[] = {{"slow", 2300, 300, 2300}, {"hung", 3000, 6000, 0}, {"hung for long", 9000, 3000, 0}};
    connect();
    Clock::hold();
    for (const auto& line : lines) {
        heard.clear();
        auto pay = [&](int i) { askOnce(bag, nullptr, 10403, {i}, as(fmt::format("row{}", i))); };
        pay(1);
        Clock::step(line.between);
        pay(2);
        Clock::step(line.first);
        say(frame(10403, 4, "\0\0\0\x01"s));
        Clock::step(line.second);
        pendingRequests::watch();
        say(frame(10403, 4, "\0\0\0\x02"s));
        EXPECT_EQ(heard, "row1=1 row2=2 ") << line.name;
    }
    Clock::release();
}
