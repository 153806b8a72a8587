// Daily sign-in: a reward for each day of the month, and gifts for the first seven days of an account.
#include "server/features/events/Hub.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

using namespace events;

Value signs(Peer& peer)
{
    Date now = Clock::date();
    std::string month = fmt::format("{}-{}", now.year, now.month);
    Value signs = part(peer, "Signs");
    if (signs["Month"].text() != month) signs.merge(Value::record({{"Month", month}, {"Days", 0}}));
    return signs;
}

int missed(Peer& peer) { return Clock::date().day - 1 - signs(peer)["Days"].toInt() + today(peer)["Signed"].toInt(); }

Value signGoods(Peer& peer, int number)
{
    Value rows = peer.data("signGifts"), row = rows[(number - 1) % rows.size()];
    return peer.goods(row["goods"].toInt(), row["Num"].toInt());
}

/// The VIP level from which this reward is doubled; 0 = never.
int doubledFrom(int number) { return number % 5 == 2 ? 1 + number / 10 : 0; }

void showSigns(Peer& peer, const Request&)
{
    Date now = Clock::date();
    Value tiles = Value::list();
    for (int day = 1; day <= daysInMonth(); ++day)
        tiles.push(Value::record({{"RecNum", day}, {"GoodsInfo", signGoods(peer, day)}, {"VipLv", doubledFrom(day)}}));
    peer.push(12601, Value::record({{"Month", now.month},
                                    {"DayNum", signs(peer)["Days"]},
                                    {"FillNum", std::max(0, missed(peer))},
                                    {"IsRec", today(peer)["Signed"].toBool()},
                                    {"GoodsList", goodsOf(peer, peer.data("monthGifts"))},
                                    {"RecList", tiles}}));
}

/// The client itself shows what a sign-in brings.
void sign(Peer& peer, const Request& request)
{
    constexpr int kMissedDay = 50;
    bool fills = request.code == 12610, may = fills ? missed(peer) > 0 : !today(peer)["Signed"].toBool();
    if (!may || (fills && !spend(peer, "Money", kMissedDay)))
        return peer.push(request.code, Value::record({{"IsRec", false}, {"IsAll", false}}));
    int days = signs(peer)["Days"].toInt() + 1;
    signs(peer).set("Days", days);
    if (!fills) today(peer).set("Signed", 1);
    bool all = days == daysInMonth();
    peer.push(request.code, Value::record({{"IsRec", true}, {"IsAll", all}}));
    gain(peer, signGoods(peer, days), Told::Silently);
    if (int vipLv = doubledFrom(days); vipLv && peer.player["VipLv"].toInt() >= vipLv)
        gain(peer, signGoods(peer, days));
    if (all) gain(peer, peer.data("monthGifts"), Told::Silently);
}

// Gifts for the first seven days ------------------------------------------------------------------

int dayOfAccount(Peer& peer) { return part(peer, "Events")["Day"].toInt(); }

void showSeven(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("sevenGifts")) {
        int day = list.size() + 1;
        list.push(Value::record({{"DayNum", day},
                                 {"IsReceive", isTaken(peer, "day " + std::to_string(day))},
                                 {"IsTime", day <= dayOfAccount(peer)},
                                 {"GoodsList", goodsOf(peer, row)}}));
    }
    peer.push(12603, list);
}

void claimDay(Peer& peer, const Request& request)
{
    int day = request.number(1);
    bool isReached = day >= 1 && day <= std::min(7, dayOfAccount(peer));
    if (claim(peer, 12604, "day " + std::to_string(day), isReached, day)) gain(peer, peer.data("sevenGifts")[day - 1]);
}

bool hasDay(Peer& peer)
{
    for (int day = 1; day <= std::min(7, dayOfAccount(peer)); ++day)
        if (!isTaken(peer, "day " + std::to_string(day))) return true;
    return false;
}

const Activity month{1, [](Peer&peer) { return !today(peer)["Signed"].toBool(); }}, week{2, hasDay};
const Answers signIns{{12601, showSigns}, {12602, sign}, {12603, showSeven}, {12604, claimDay}, {12610, sign}};

} // namespace
