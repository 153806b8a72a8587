// The same 5,000 records as AMF 3 and as JSON text: the first must decode in half the time of the second.
#include "platform/io/Xml.h"
#include "platform/net/Amf.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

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
    std::string bytes = encodeAmf(records());
    for (auto _ : state) benchmark::DoNotOptimize(decodeAmf(bytes));
}

static void json(benchmark::State& state)
{
    std::string text = toJson(records());
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::json::parse(text));
}

BENCHMARK(amf);
BENCHMARK(json);
