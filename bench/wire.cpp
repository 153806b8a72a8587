// The same 5,000 records as AMF 3 and as JSON text: the first must decode in half the time of the second.
// A thousand replies that arrive at once must reach their window within one frame of 16 ms.
#include "data/Game.h"
#include "kit/BaseUI.h"
#include "platform/base/Log.h"
#include "platform/io/Json.h"
#include "platform/net/Amf.h"
#include "platform/time/Loop.h"
#include "windows/goods/Bag.h"
#include "wire/ClientSocket.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>
#include <thread>

// Mixes whole numbers, fractions, truth values and text. Texts repeat, as in real lists: record
// 410 has a name ending in 10 and the picture equip_110. AMF 3 can send a repeated string as a
// reference, JSON has to spell it out.
static Value records()
{
    Value records = Value::list();
    for (int i = 0; i < 5000; ++i)
        records.push(Value::record({{"Id", i},
                                    {"Name", "烈焰长剑" + std::to_string(i % 100)},
                                    {"Pic", "equip_" + std::to_string(i % 300)},
                                    {"Lv", i % 60},
                                    {"Rate", i * 0.25},
                                    {"IsWear", i % 7 == 0},
                                    {"SortId", 1},
                                    {"Num", i % 99}}));
    return records;
}

static void amf(benchmark::State& state)
{
    // Encoded once outside the loop, so only decoding is timed. DoNotOptimize keeps the compiler
    // from dropping the unused result.
    std::string bytes = encodeAmf(records());
    for (auto _ : state) benchmark::DoNotOptimize(decodeAmf(bytes));
}

static void json(benchmark::State& state)
{
    std::string text = toJson(records());
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::json::parse(text));
}

// Adds up the Num of what it receives. It marks itself ready in the constructor because it has no
// layout to wait for.
struct Receiver : BaseUI {
    Receiver() : BaseUI("Receiver", false) { _ready = true; }
    void dataReceive(int, const Value& body) override { received += body["Num"].toInt(); }
    void closeWin() override {} // it has no layout, and stays
    int received = 0;
};

static void burst(benchmark::State& state)
{
    constexpr int kReplies = 1000;
    setLogSink([](const std::string&) {});
    auto server = make<SocketServer>();
    // Port 0 lets the system choose a free one, which is read back for the client below.
    server->listen(0);
    // The server's end of the connection. The loop below waits for both ends, as they may be ready
    // at different times.
    Ref<Socket> peer;
    listen(server.get(), "connect", server, [&](Event& event) { peer = event.data.object<Socket>(); });
    auto window = make<Receiver>();
    Common::bagWin.set(window);
    Common::socketConn = make<ClientSocket>();
    Common::socketConn->connectServer("127.0.0.1", server->port());
    while (!peer || !Common::socketConn->isConnect()) Loop::run();

    // A reply is the length, a short, a byte and the body. The length counts the body alone, not
    // the short and the byte in between.
    ByteStream replies;
    Bytes body = encodeAmf(Value::record({{"Id", 4711}, {"Name", "烈焰长剑"}, {"Pic", "equip_3"}, {"Num", 1}}));
    for (int i = 0; i < kReplies; ++i) {
        replies.writeInt(int(body.size()));
        replies.writeShort(10400);
        replies.writeByte(6);
        replies.writeBytes(body);
    }
    for (auto _ : state) {
        // Writing and the wait for delivery are kept off the clock. What is timed is a single turn
        // of the loop, which has to read, decode and deliver everything.
        state.PauseTiming();
        peer->write(replies.bytes());
        std::this_thread::sleep_for(std::chrono::milliseconds(2)); // until all has arrived
        window->received = 0;
        state.ResumeTiming();
        Loop::run();
        // Each reply carries a Num of 1, so the sum is the number of replies that arrived.
        if (window->received != kReplies) state.SkipWithError("not all within one frame");
    }
    // Common outlives this function, so the window and the connection are taken out of it.
    Common::bagWin.clear();
    Common::socketConn = nullptr;
}

BENCHMARK(amf);
BENCHMARK(json);
BENCHMARK(burst)->Unit(benchmark::kMillisecond);
