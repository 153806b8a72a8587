// Plain values of the user info, sent under the names that the client has for them; time, messages, random numbers.
#include "server/State.h"

#include "platform/base/Numbers.h"
#include "platform/time/Timer.h"

#include <fmt/format.h>

/// The client's names that aren't simply the user info's with a small first letter.
static constexpr std::pair<const char*, const char*> kMembers[] = {
    {"AIHp", "aiHp"},
    {"AIAtk", "aiAtk"},
    {"AISkillLuck", "aiSkillLuck"},
    {"AISkillTrend", "aiSkillTrend"},
    {"CityStreetId", "streetId"},
    {"IsAutoHp", "isAutoUseHp"},
    {"IsAutoMp", "isAutoUseMp"},
    {"OfflineTime_Exp", "offlineExpTime"},
    {"OfflineTime_GameMoney", "offlineGoldTime"},
    {"PayStatus", "firstStatus"},
    {"TimeNum", "strengthenTimer"},
};

static std::string member(std::string name)
{
    for (auto [key, own] : kMembers)
        if (name == key) return own;
    name[0] = char(std::tolower(name[0]));
    return name;
}

void changeAll(GameServer& server, const Value& values)
{
    Value told = Value::record();
    for (auto& name : values.keys())
        if (std::isupper(name[0])) told.set(member(name), values[name]);
    server.player.merge(values);
    if (!told.empty()) server.push(20000, told, [&server, values] { server.memory["heard"].merge(values); });
}

void change(GameServer& server, std::initializer_list<Value::Pair> values) { changeAll(server, Value::record(values)); }

void earn(GameServer& server, const char* purse, int amount)
{
    constexpr int64_t kMost = 2'000'000'000; // as much as the client can store
    if (amount) change(server, {{purse, std::min(server.player[purse].toInt64() + amount, kMost)}});
}

bool spend(GameServer& server, const char* purse, int amount)
{
    if (amount < 0 || server.player[purse].toInt() < amount) return false;
    earn(server, purse, -amount);
    return true;
}

namespace
{

/// A balance that grows with time up to a limit. The client counts it by itself.
struct Spring {
    const char* purse;
    int seconds;
    int (*most)(GameServer&);
};
constexpr Spring kSprings[] = {{"NowPH", 360, [](GameServer& server) { return server.player["MaxPH"].toInt(); }},
                               {"NowSp", 600, [](GameServer& server) { return vip(server, Privilege::SkillPoints); }}};

/// Counts the time since the last answer: a long one as absence, for the offline rewards, a short one as play, for the
/// next online gift. Returns whether it was an absence.
bool countMinutes(GameServer& server, double seconds)
{
    constexpr int kAway = 10, kMost = 1500; // minutes
    int minutes = int(seconds / 60);
    if (minutes < kAway) {
        server.player.set("GiftWait", server.player["GiftWait"].toReal() + std::max(0.0, seconds));
        return false;
    }
    for (const char* waiting : {"OfflineTime_Exp", "OfflineTime_GameMoney"})
        change(server, {{waiting, std::min(kMost, server.player[waiting].toInt() + minutes)}});
    return true;
}

} // namespace

bool passTime(GameServer& server)
{
    Value since = featureState(server, "Since");
    double now = Clock::unixSeconds();
    for (auto [purse, seconds, limit] : kSprings) {
        int has = server.player[purse].toInt(), most = limit(server);
        double begun = since.has(purse) ? std::min(since[purse].toReal(), now) : now; // the clock may be set back
        int points = std::clamp(int((now - begun) / seconds), 0, std::max(0, most - has));
        server.player.set(purse, has + points);
        since.set(purse, has + points < most ? begun + points * seconds : now);
    }
    bool wasAway = since.has("Seen") && countMinutes(server, now - since["Seen"].toReal());
    since.set("Seen", now);
    Date next = Clock::dateOf(since["NowPH"].toReal() + kSprings[0].seconds);
    server.player.set("StrPHTime", fmt::format("{}/{}/{} {:02}:{:02}:{:02}", next.year, next.month, next.day, next.hour,
                                               next.minute, next.second));
    return wasAway;
}

double secondsUntil(double end, double length)
{
    constexpr double kRounding = 1;
    double left = end - Clock::unixSeconds();
    return left > length + kRounding ? 0 : std::max(left, 0.0);
}

std::string timeText(double unixSeconds)
{
    Date d = Clock::dateOf(unixSeconds);
    return fmt::format("{}-{:02}-{:02} {:02}:{:02}:{:02}", d.year, d.month, d.day, d.hour, d.minute, d.second);
}

int vip(GameServer& server, int privilege)
{
    return server
        .row("SELECT Num FROM vipfunctioneff WHERE VipLv = :lv AND VipEffId = :id",
             {{"lv", server.player["VipLv"]}, {"id", privilege}})["Num"]
        .toInt();
}

void gainVip(GameServer& server, int exp, int leastLv)
{
    constexpr int kHighest = 13;
    auto needed = [](int lv) { return 50 * (lv + 1) * (lv + 2); }; // for the next level
    int before = server.player["VipLv"].toInt(), lv = std::max(before, leastLv);
    exp += server.player["NowVipExp"].toInt();
    for (; lv < kHighest && exp >= needed(lv); ++lv) exp -= needed(lv);
    change(server, {{"NowVipExp", std::min(exp, needed(lv))}, {"MaxVipExp", needed(lv)}});
    if (lv == before) return;
    change(server, {{"VipLv", lv}});
    refresh(server); // a VIP level unlocks some skills earlier
}

void later(GameServer& server, double seconds, std::function<void()> what)
{
    after(&server, Ms(seconds * 1000), [&server, who = server.player, what = std::move(what)] {
        if (server.player == who) what();
    });
}

void showMessage(GameServer& server, const std::string& text) { server.push(20001, text); }

int pick(int count) { return int(chance() * count); }
