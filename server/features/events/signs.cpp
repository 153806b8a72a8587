// Daily sign-in: a reward for each day of the month, and gifts for the first seven days of an account.
#include "server/features/events/Hub.h"

#include "platform/time/Clock.h"

namespace
{

using namespace events;

// Runs the monthly sign-in and the gifts for the first seven days of use. The month's record holds
// only how many days were signed, not which, so a sign-in fills the next tile, and a missed day is
// bought through the same handler under another code. The record must be read through this
// function, which sets the count back to 0 when the month changes. Today's record tells whether
// the free sign-in is used. The seven gifts follow the hub's count of days and are marked by
// claim.
Value signs(GameServer& server)
{
    Value signs = featureState(server, "Signs");
    if (signs["Month"].text() != thisMonth()) signs.merge(Value::record({{"Month", thisMonth()}, {"Days", 0}}));
    return signs;
}

int missed(GameServer& server)
{
    // Today is not counted as missed, whether signed or not. On the 10th, with 5 days signed
    // before today, it is 10 - 1 - 5 + 0 = 4; after today's sign-in, 10 - 1 - 6 + 1 = 4 again.
    return gameDate().day - 1 - signs(server)["Days"].toInt() + today(server)["Signed"].toInt();
}

Value signGoods(GameServer& server, int number)
{
    // Days count from 1, rows from 0. A table shorter than the month starts again: with 30 rows,
    // day 31 brings the first reward.
    Value rows = server.data("signGifts"), row = rows[(number - 1) % rows.size()];
    return server.goods(row["goods"].toInt(), row["Num"].toInt());
}

/// The VIP level from which this reward is doubled; 0 = never.
int doubledFrom(int number) { return number % 5 == 2 ? 1 + number / 10 : 0; }

void showSigns(GameServer& server, const Request&)
{
    Date now = gameDate();
    Value tiles = Value::list();
    for (int day = 1; day <= daysInMonth(now); ++day)
        tiles.push(
            Value::record({{"RecNum", day}, {"GoodsInfo", signGoods(server, day)}, {"VipLv", doubledFrom(day)}}));
    server.push(12601, Value::record({{"Month", now.month},
                                      {"DayNum", signs(server)["Days"]},
                                      {"FillNum", std::max(0, missed(server))},
                                      {"IsRec", today(server)["Signed"].toBool()},
                                      {"GoodsList", goodsOf(server, server.data("monthGifts"))},
                                      {"RecList", tiles}}));
}

/// The client itself shows what a sign-in brings.
void sign(GameServer& server, const Request& request)
{
    constexpr int kMissedDay = 50;
    bool fills = request.code == 12610, may = fills ? missed(server) > 0 : !today(server)["Signed"].toBool();
    // The price is paid only when a missed day is filled and there is one to fill; the order of
    // the conditions ensures this.
    if (!may || (fills && !spend(server, "Money", kMissedDay)))
        return server.push(request.code, Value::record({{"IsRec", false}, {"IsAll", false}}));
    // The reward follows the count, not the date: after 6 signed days the next one brings reward
    // 7.
    int days = signs(server)["Days"].toInt() + 1;
    signs(server).set("Days", days);
    // Filling a missed day leaves today's free sign-in open. The mark is a number because missed
    // adds it.
    if (!fills) today(server).set("Signed", 1);
    // The count gets this far only if no day is left out or the missed ones were filled.
    bool all = days == daysInMonth(gameDate());
    server.push(request.code, Value::record({{"IsRec", true}, {"IsAll", all}}));
    gain(server, signGoods(server, days), Told::Silently);
    // The second portion makes the reward double. Day 12 needs VIP level 1 + 12 / 10 = 2; day 13
    // is never doubled.
    if (int vipLv = doubledFrom(days); vipLv && server.player["VipLv"].toInt() >= vipLv)
        gain(server, signGoods(server, days));
    if (all) gain(server, server.data("monthGifts"), Told::Silently);
}

// Gifts for the first seven days ------------------------------------------------------------------

int dayOfAccount(GameServer& server) { return featureState(server, "Events")["Day"].toInt(); }

void showSeven(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& row : server.data("sevenGifts")) {
        // The place in the table is the day, so reordering the rows would change which gift a mark
        // belongs to.
        int day = list.size() + 1;
        list.push(Value::record({{"DayNum", day},
                                 {"IsReceive", isTaken(server, "day " + std::to_string(day))},
                                 {"IsTime", day <= dayOfAccount(server)},
                                 {"GoodsList", goodsOf(server, row)}}));
    }
    server.push(12603, list);
}

void claimDay(GameServer& server, const Request& request)
{
    int day = request.number(1);
    // Days of use count, not calendar days, so a pause loses nothing. The bounds also keep the
    // index into the table between 0 and 6.
    bool isReached = day >= 1 && day <= std::min(7, dayOfAccount(server));
    if (claim(server, 12604, "day " + std::to_string(day), isReached, day))
        gain(server, server.data("sevenGifts")[day - 1]);
}

bool hasDay(GameServer& server)
{
    for (int day = 1; day <= std::min(7, dayOfAccount(server)); ++day)
        if (!isTaken(server, "day " + std::to_string(day))) return true;
    return false;
}

const Activity month{1, [](GameServer&server) { return !today(server)["Signed"].toBool(); }}, week{2, hasDay};
const Answers signIns{{12601, showSigns}, {12602, sign}, {12603, showSeven}, {12604, claimDay}, {12610, sign}};

} // namespace
