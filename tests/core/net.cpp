/*
 * Tests the network layer on the local machine: big-endian streams, the AMF format, sockets, and
 * an HTTP client with its server. Client and server share one process and one loop, so nothing
 * moves until a test runs that loop, and each wait is a condition passed to runUntil(). A Hearer
 * writes the events it receives into a string, which lets a test compare their kind, order and
 * number at once.
 */
#include "Folder.h"

#include "platform/net/Amf.h"
#include "platform/net/Http.h"
#include "platform/net/Socket.h"

#include <ctime>
#include <gtest/gtest.h>
#include <random>

struct Hearer : Dispatcher {
    void hear(Dispatcher* sender, std::initializer_list<const char*> types)
    {
        for (const char* type : types)
            listen(sender, type, this, [this, type](Event& event) {
                heard += std::string(type) + (event.data.isText() ? ":" + event.data.text() : "") + " ";
            });
    }
    std::string heard;
};

TEST(ByteStream, writesBigEndianAndReadsItBack)
{
    ByteStream stream;
    stream.writeShort(20006);
    stream.writeInt(-2);
    stream.writeByte(-1);
    stream.writeFloat(1.5F);
    stream.writeDouble(-0.1);
    // 20006 is 0x4E26, -2 as an int is FF FF FF FE, and -1 as a byte is FF: seven bytes, highest
    // first.
    EXPECT_EQ(stream.bytes().substr(0, 7), "\x4E\x26\xFF\xFF\xFF\xFE\xFF");
    EXPECT_EQ(stream.readShort(), 20006);
    EXPECT_EQ(stream.readInt(), -2);
    EXPECT_EQ(stream.readByte(), -1);
    EXPECT_EQ(stream.readFloat(), 1.5F);
    EXPECT_EQ(stream.readDouble(), -0.1);
    EXPECT_THROW(stream.readByte(), std::out_of_range);
}

// The numbers in "edge" sit on both sides of the limits of AMF integers, which have 29 bits: 1 <<
// 28 no longer fits, and 127, 16383 and 2097151 are the last values of one, two and three bytes.
// The repeated names exercise references to earlier strings.
static const Value kReply = Value::record({
    {"Id", 7},
    {"name", "李四"},
    {"rate", -0.5},
    {"big", int64_t(5'000'000'000)},
    {"edge", Value::list({-(1 << 28), (1 << 28) - 1, 1 << 28, 127, 128, 16383, 16384, 2097151, 2097152})},
    {"rows", Value::list({Value::record({{"Id", 1}, {"name", "李四"}}), Value::record(), Value::list(), true, false})},
    {"none", Value()},
});

TEST(Amf, readsWhatTheServerWrites)
{
    Value back = *decodeAmf(encodeAmf(kReply));
    EXPECT_EQ(back.keys(), kReply.keys());
    EXPECT_EQ(back["big"].toReal(), 5e9);
    EXPECT_TRUE(back["rows"].equals(kReply["rows"]));
    for (int i = 0; i < kReply["edge"].size(); ++i) EXPECT_EQ(back["edge"][i].toInt(), kReply["edge"][i].toInt()) << i;

    struct Case {
        std::string_view bytes;
        std::optional<Value> value;
    };
    using namespace std::literals;
    // An expected {} means that decoding fails, while Value() is a successful null. Lengths are
    // written as 2n + 1, so Hero needs 9; with 7 only "Her" is read and the rest is misunderstood.
    // The sv suffix keeps zero bytes inside the data.
    const Case cases[] = {
        {"\x01"sv, Value()},
        {"\x04\xFF\xFF\xFF\xFF"sv, -1},
        {"\x08\x01\x40\x59\0\0\0\0\0\0"sv, 100.0}, // a date
        {"\x0C\x07"sv
         "a\0b"sv,
         std::string("a\0b", 3)},                                                       // bytes
        {"\x0B\x05hi"sv, "hi"},                                                         // XML
        {"\x09\x03\x03k\x04\x05\x01\x06\x00"sv, Value::record({{"k", 5}, {"0", "k"}})}, // both kinds of array
        {"\x0A\x23\x07Hero\x05Id\x05Lv\x04\x01\x04\x02"sv, {}},                         // a name cut short
        {"\x0A\x23\x09Hero\x05Id\x05Lv\x04\x01\x04\x02"sv, Value::record({{"Id", 1}, {"Lv", 2}})},
        {"\x09\x05\x01\x0A\x13\x03T\x03x\x04\x01\x0A\x01\x04\x02"sv, // the same class by reference
         Value::list({Value::record({{"x", 1}}), Value::record({{"x", 2}})})},
        {"\x09\x05\x01\x09\x01\x01\x09\x02"sv, Value::list({Value::list(), Value::list()})}, // one by reference
        {"\x09\x03\x01\x09\x00"sv, {}},                                                      // contains itself
        {"\x0A\x07\x03T\x01"sv, {}},
        {"\x0D\x01\x00"sv, {}},
        {"\x06\x02"sv, {}},
        {"\x05\x00"sv, {}},
        {""sv, {}},
        {"\x09\xFF\xFF\xFF\xFF\x01"sv, {}},
    };
    for (const Case& c : cases) {
        auto value = decodeAmf(c.bytes);
        EXPECT_EQ(value.has_value(), c.value.has_value()) << &c - cases;
        if (value && c.value) EXPECT_TRUE(value->equals(*c.value)) << &c - cases << " " << value->toText();
    }
    std::string deep;
    // Every three bytes open another list inside the last one. Depth has to be limited, or 100,000
    // levels would exhaust the stack.
    for (int i = 0; i < 100'000; ++i) deep += "\x09\x03\x01";
    EXPECT_FALSE(decodeAmf(deep));

    // Each list contains the one before it twice. Written out, a few hundred bytes would fill any memory.
    auto doubled = [](int levels) {
        // The outer list is object 0 and the first inner list, [7], is object 1. Each step adds a
        // list with two references to object i, written as i * 2. Three levels hold 1 + 2 + 4 = 7
        // sevens; sixty would hold 2^60 - 1. The one-byte counts allow at most 63 levels.
        std::string bytes = "\x09" + std::string(1, char(levels * 2 + 1)) + "\x01\x09\x03\x01\x04\x07";
        for (int i = 1; i < levels; ++i)
            bytes += "\x09\x05\x01\x09" + std::string(1, char(i * 2)) + "\x09" + char(i * 2);
        return bytes;
    };
    EXPECT_EQ(decodeAmf(doubled(3))->toText(), "7,7,7,7,7,7,7");
    EXPECT_FALSE(decodeAmf(doubled(60)));
}

TEST(Amf, largeRecordsAreReadInLinearTime)
{
    Value record = Value::record();
    for (int i = 0; i < 10'000; ++i) record.set("member" + std::to_string(i), i);
    std::string bytes = encodeAmf(record);
    // clock() counts processor time, so waiting for other programs does not spoil the measurement.
    std::clock_t begin = std::clock();
    for (int i = 0; i < 20; ++i) record = *decodeAmf(bytes);
    EXPECT_LT((std::clock() - begin) / CLOCKS_PER_SEC, 5);
    // Members behind the removed one must still be found under their names.
    record.remove("member5");
    EXPECT_EQ(record["member9999"].toInt(), 9999);
    EXPECT_EQ(record.size(), 9999);
    EXPECT_FALSE(record.copy().has("member5"));
}

TEST(Amf, damagedBodiesNeverBreakTheReader)
{
    const std::string good = encodeAmf(kReply);
    std::mt19937 random(3);
    for (int i = 0; i < 50'000; ++i) {
        std::string bytes = good;
        for (int n = 1 + int(random() % 5); n > 0; --n) bytes[random() % bytes.size()] = char(random());
        if (i % 4 == 0) bytes.resize(random() % bytes.size());
        // The result does not matter, since some damage still leaves a readable body; the decoder
        // just must not throw or crash.
        decodeAmf(bytes);
    }
}

TEST(Socket, sendsBytesBothWaysAndReportsEachEndOnce)
{
    auto server = make<SocketServer>();
    // Port 0 lets the system choose a free port, which port() then tells. A second server cannot
    // take the same one.
    ASSERT_TRUE(server->listen(0));
    EXPECT_FALSE(make<SocketServer>()->listen(server->port()));
    auto hearer = make<Hearer>();
    Ref<Socket> peer;
    listen(server.get(), "connect", hearer, [&](Event& event) { peer = event.data.object<Socket>(); });

    auto socket = make<Socket>();
    EXPECT_THROW(socket->write("x"), std::runtime_error);
    hearer->hear(socket, {"connect", "close", "ioError"});
    socket->connect("127.0.0.1", server->port());
    // The two ends may learn of the connection in different turns of the loop, so both are
    // awaited.
    ASSERT_TRUE(runUntil([&] { return socket->connected() && peer; }));

    std::string much(3'000'000, 'm');
    socket->write("first");
    socket->write(much);
    peer->write("answer");
    // The writes have only been queued so far. quiet() speaks for all sockets together, so it
    // covers both directions.
    EXPECT_FALSE(Socket::quiet());
    ASSERT_TRUE(runUntil(Socket::quiet));
    EXPECT_EQ(peer->input().available(), much.size() + 5);
    EXPECT_EQ(peer->input().readBytes(5), "first");
    EXPECT_EQ(socket->input().available(), 6u);

    peer->write(much); // is sent although this end closes at once
    peer->close();
    ASSERT_TRUE(runUntil(Socket::quiet));
    EXPECT_FALSE(socket->connected());
    // The six bytes of "answer" were never read, and input remains readable after the connection
    // has ended.
    EXPECT_EQ(socket->input().available(), much.size() + 6);
    EXPECT_THROW(socket->write("x"), std::runtime_error);
    EXPECT_EQ(hearer->heard, "connect close ");

    hearer->heard.clear();
    socket->connect("localhost", server->port());
    ASSERT_TRUE(runUntil([&] { return socket->connected(); }));
    socket->close();
    int port = server->port();
    server->close();
    for (int i = 0; i < 20; ++i) Loop::run();
    // Closing one's own end reports no "close"; that event tells of the other side.
    EXPECT_EQ(hearer->heard, "connect ");

    socket->connect("127.0.0.1", port);
    ASSERT_TRUE(runUntil([&] { return hearer->heard.find("ioError:") != std::string::npos; }));
    socket->connect("127.0.0.1", port);
    // The socket is disposed while it is still connecting. The turns of the loop afterwards give a
    // late result the chance to reach the released object.
    socket->dispose();
    socket = nullptr;
    for (int i = 0; i < 20; ++i) Loop::run();
}

// The server is built by its member initializer before the constructor body runs, so the body can
// listen and put the chosen port into the url.
struct Web : testing::Test {
    Web()
    {
        EXPECT_TRUE(server->listen(0));
        url = "http://127.0.0.1:" + std::to_string(server->port());
    }
    /// Runs one request to its end and returns its events.
    std::string run(const std::string& path, Headers headers = {})
    {
        request = make<HttpRequest>(path.starts_with('/') ? url + path : path, headers);
        hearer->heard.clear();
        // Listening begins before start(), so no event can be missed.
        hearer->hear(request, {"complete", "ioError"});
        request->start();
        EXPECT_TRUE(runUntil([&] { return !hearer->heard.empty(); }));
        return hearer->heard;
    }

    HttpServer::Response answer(const HttpServer::Request& request)
    {
        // The last request is kept so that a test can check how its path and query were decoded.
        asked = request;
        if (request.path == "/file") return {.body = std::string(1'000'000, 'f') + "end"};
        if (request.path == "/endless") return {.body = std::string(17 << 20, 'e')};
        if (request.path == "/cut") return {.body = std::string(1000, 'c'), .cutAfter = 10};
        if (request.path == "/loop") return {.status = 302, .headers = {{"location", "/loop"}}};
        if (request.path == "/away") return {.status = 302, .headers = {{"location", "file:///etc/passwd"}}};
        if (request.path == "/moved") return {.status = 302, .body = "gone", .headers = {{"location", "/file"}}};
        return {.status = 404, .body = "no such page"};
    }

    HttpServer::Request asked;
    Ref<HttpServer> server = make<HttpServer>([this](const HttpServer::Request& request) { return answer(request); });
    Ref<Hearer> hearer = make<Hearer>();
    Ref<HttpRequest> request;
    std::string url;
};

TEST_F(Web, tellsAnswersFromFailures)
{
    EXPECT_EQ(run("/a%20b?x=" + percentEncode("张 &=%") + "&y"), "complete ");
    EXPECT_EQ(asked.path, "/a b");
    EXPECT_EQ(asked.query["x"], "张 &=%");
    // A 404 is still "complete", because the server did answer. "ioError" is left for requests
    // that bring no usable answer.
    EXPECT_EQ(request->status(), 404);
    EXPECT_EQ(request->body(), "no such page");
    EXPECT_EQ(run("/moved"), "complete ");
    EXPECT_EQ(request->body().size(), 1'000'003u);
    // The body has 1,000,003 bytes, so the range is shortened to its last three. Position
    // 1,000,003 is already past the end and gives 416.
    EXPECT_EQ(run("/file", {{"Range", "bytes=1000000-2000000"}}), "complete ");
    EXPECT_EQ(request->status(), 206);
    EXPECT_EQ(request->body(), "end");
    EXPECT_EQ(request->headers().at("content-range"), "bytes 1000000-1000002/1000003");
    run("/file", {{"Range", "bytes=1000003-"}});
    EXPECT_EQ(request->status(), 416);

    EXPECT_EQ(run("/cut"), "ioError:unreachable ");
    EXPECT_EQ(request->body().size(), 10u) << "what arrived can be kept";
    EXPECT_EQ(run("/endless"), "ioError:unreachable ") << "too much to keep";
    // "refused" marks redirects that are not followed, here an endless circle and a target outside
    // HTTP. Broken or oversized transfers and a missing server are "unreachable".
    EXPECT_EQ(run("/loop"), "ioError:refused ");
    EXPECT_EQ(run("/away"), "ioError:refused ");
    server->dispose();
    EXPECT_EQ(run("/file"), "ioError:unreachable ");
}

TEST_F(Web, stopsWhenAborted)
{
    auto probe = make<HttpRequest>(url + "/file");
    int64_t total = 0;
    int reports = 0;
    listen(probe.get(), "progress", hearer, [&](Event& event) {
        total = event.data["total"].toInt64();
        ++reports;
        // The request is aborted from inside its own event. The fifty turns below show that
        // neither more progress nor an end is reported.
        probe->abort();
    });
    hearer->hear(probe, {"complete", "ioError"});
    probe->start();
    ASSERT_TRUE(runUntil([&] { return reports > 0; }));
    for (int i = 0; i < 50; ++i) Loop::run();
    EXPECT_EQ(total, 1'000'003);
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(hearer->heard, "");

    int alive = Object::liveCount(), calls = 0;
    auto owner = make<Hearer>();
    // A body adds 1 and a failure 100, so 101 means one of each. The request of the disposed owner
    // must stay silent, or the sum would be 102. Unlike HttpRequest, httpGet() treats the 404 as a
    // failure.
    auto count = [&](std::optional<Bytes> body) { calls += body ? 1 : 100; };
    httpGet(owner, url + "/file", count);
    httpGet(nullptr, url + "/none", count);
    httpGet(nullptr, url + "/file", count);
    owner->dispose();
    owner = nullptr;
    ASSERT_TRUE(runUntil([&] { return calls == 101; }));
    // The finished and abandoned requests must also be released, which brings the count back to
    // its value before the owner was made.
    EXPECT_TRUE(runUntil([&] { return Object::liveCount() == alive; }));
}
