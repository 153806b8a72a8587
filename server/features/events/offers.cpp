// Offers for light stones and crystals: month cards, the fund, the sale, the cat.
#include "server/Features.h"
#include "server/features/events/Hub.h"

#include "platform/time/Clock.h"

#include <chrono>
#include <fmt/format.h>

namespace
{

using namespace events;

// Light stones ------------------------------------------------------------------------------------

Value stones(GameServer& server)
{
    // The second number is the total of stones ever spent here, which spendStones adds up.
    return Value::record({{"HaveNum", owned(server, GoodsId::LightStone)},
                          {"StonesNum", featureState(server, "Events")["Stones"].toInt()}});
}

void showStones(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& row : server.data("stoneShop")) {
        list.push(server.goods(row["goods"].toInt()));
        list.back().merge(row);
    }
    Value answer =
        period({{"GoodsList", list},
                {"TwoGoodsInfo", Value::record({{"GoodsList", goodsOf(server, server.data("stoneShop"))}})}});
    answer.merge(stones(server));
    server.push(12622, answer);
}

void spendStones(GameServer& server, const Request& request)
{
    Value row = find(server.data("stoneShop"), "Id", request.number(1));
    // The request gives a number of goods, sold in bundles: with 5 in a bundle, 23 become 4
    // bundles. At least 1 and at most 99 are sold at once. The inner max prevents a division by
    // zero when the row is missing.
    int bundles = std::clamp(request.number(2) / std::max(1, row["Num"].toInt()), 1, 99);
    int price = row["NeedStones"].toInt() * bundles;
    // The row is checked first, so that nothing is taken for an unknown offer.
    if (row.isAbsent() || !take(server, GoodsId::LightStone, price)) return server.push(12623, NotReached);
    // The total must be raised before the answer, which contains it.
    featureState(server, "Events").set("Stones", featureState(server, "Events")["Stones"].toInt() + price);
    server.push(12623, stones(server));
    gain(server, server.goods(row["goods"].toInt(), row["Num"].toInt() * bundles));
}

// Month cards, the fund, the sale, the cat --------------------------------------------------------

std::string cardMark(int card) { return "Card " + std::to_string(card); }

// Counts whole days since 1 January 1970, so that differences are right across months and years:
// from 31 December to 1 January is 1, whatever the hour.
int dayNumber(const Date& date)
{
    std::chrono::sys_days day = std::chrono::year(date.year) / date.month / date.day;
    return int(day.time_since_epoch().count());
}

/// The month cards: for how many days each is valid from the first day on.
Value heldCards(GameServer& server)
{
    // The first day is filled in when it is first needed: from the stored time if there is one,
    // otherwise from today. The validity of the cards is counted from it, so it must not change
    // later while cards are held.
    Value held = featureState(server, "MonthCards"), since = held["Since"]; // in older accounts: a time
    if (!held.has("FirstDay"))
        held.set("FirstDay", dayNumber(since.isAbsent() ? gameDate() : Clock::dateOf(since.toReal())));
    return held;
}
/// Since that first day; the clock may have been set back.
int daysPassed(GameServer& server)
{
    return std::max(0, dayNumber(gameDate()) - heldCards(server)["FirstDay"].toInt());
}

/// For how many days a month card is still valid, with this one: it brings a gift on each of them.
int daysLeft(GameServer& server, int card)
{
    constexpr int kForever = 9999999;
    // The stored number counts from the first day, not from today: with 30 stored and 12 days
    // passed, 18 are left. An expired card gives 0. The value for an unlimited card is returned
    // unchanged, however many days have passed.
    int days = heldCards(server)[std::to_string(card)].toInt();
    return days == kForever ? days : std::max(0, days - daysPassed(server));
}

bool isClaimable(GameServer& server, int card)
{
    return daysLeft(server, card) && !today(server)[cardMark(card)].toBool();
}

void showCards(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& row : server.data("monthCards")) {
        int card = row["PayGameId"].toInt(), days = daysLeft(server, card);
        // The row is copied so that the player's own numbers don't get into the common table.
        // Status is 0 for a card that isn't valid, 1 if today's gift waits and 2 if it has been
        // claimed.
        list.push(row.copy());
        list.back().merge(Value::record({{"DayNum", days}, {"Status", !days ? 0 : isClaimable(server, card) ? 1 : 2}}));
    }
    server.push(12640, list);
}

void claimCard(GameServer& server, const Request& request)
{
    int id = request.number(1);
    Value row = find(server.data("monthCards"), "PayGameId", id);
    // This must come before the next check, since isClaimable is also false for an expired card,
    // which would then be answered with Already.
    if (!daysLeft(server, id)) return server.push(12627, NotReached);
    if (!isClaimable(server, id)) return server.push(12627, Already);
    today(server).set(cardMark(id), true);
    server.push(12627, id);
    gain(server, server.goods(GoodsId::Crystals, row["GiftMoney"].toInt()));
}

bool cardWaits(GameServer& server)
{
    for (const Value& card : server.data("monthCards"))
        if (isClaimable(server, card["PayGameId"].toInt())) return true;
    return false;
}

constexpr int kFund = 1, kFundPrice = 500, kFundVip = 2;

// The level is part of the mark, as in "fund 20"; the bare "fund" marks the purchase itself.
std::string fundMark(int lv) { return "fund " + std::to_string(lv); }

void showFund(GameServer& server, const Request&)
{
    Value list = Value::list();
    int back = 0;
    for (const Value& row : server.data("fundSteps")) {
        // Adds up the payments of all steps, whether claimed or not, to show what the fund returns
        // in total.
        back += row["Money"].toInt();
        list.push(row.copy());
        list.back().merge(Value::record({{"Info", fmt::format("返还{}晶石", row["Money"].toInt())},
                                         {"IsRec", isTaken(server, fundMark(row["NeedUserLv"].toInt()))}}));
    }
    server.push(12632, Value::record({{"BankId", kFund},
                                      {"NeedMoney", kFundPrice},
                                      {"BackMoney", back},
                                      {"IsBuy", isTaken(server, "fund")},
                                      {"UserLvList", list}}));
}

void buyFund(GameServer& server, const Request&)
{
    enum { VipTooLow = -3 };
    if (isTaken(server, "fund")) return server.push(12634, Already);
    if (server.player["VipLv"].toInt() < kFundVip) return server.push(12634, VipTooLow);
    // The price is taken last, after the other reasons for a refusal, so a refused purchase costs
    // nothing.
    if (!spend(server, "Money", kFundPrice)) return server.push(12634, NoCrystals);
    markTaken(server, "fund");
    server.push(12634, Done);
}

void claimFund(GameServer& server, const Request& request)
{
    enum { NoFund = -3 };
    int lv = request.number(2);
    Value row = find(server.data("fundSteps"), "NeedUserLv", lv);
    // Checked apart from claim, which could only answer NotReached and not tell a player without
    // the fund why.
    if (!isTaken(server, "fund")) return server.push(12633, NoFund);
    // A level that isn't in the table finds no record and is refused. If granted, the level itself
    // is the answer.
    if (claim(server, 12633, fundMark(lv), row.isRecord() && level(server) >= lv, lv))
        gain(server, server.goods(GoodsId::Crystals, row["Money"].toInt()));
}

bool fundWaits(GameServer& server)
{
    for (const Value& step : server.data("fundSteps")) {
        int lv = step["NeedUserLv"].toInt();
        // The same conditions as in claimFund; if they differed, the hub would show a mark with
        // nothing to claim, or none where something waits.
        if (isTaken(server, "fund") && lv <= level(server) && !isTaken(server, fundMark(lv))) return true;
    }
    return false;
}

std::string saleMark(int offer) { return "sale " + std::to_string(offer); }

void showSale(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& row : server.data("sale")) {
        list.push(onSale(server, row));
        list.back().set("IsBuy", isTaken(server, saleMark(row["ShopId"].toInt())));
    }
    server.push(12630, list);
}

void buyOffer(GameServer& server, const Request& request)
{
    enum { Over = -3, NoVip = -4 };
    Value row = find(server.data("sale"), "ShopId", request.number(0));
    // An offer with a positive price in NowGameMoney is paid in that currency, any other in
    // crystals.
    bool isGold = row["NowGameMoney"].toInt() > 0;
    // An unknown offer gets the same answer as a level that is too low.
    if (row.isAbsent() || level(server) < row["NeedUserLv"].toInt()) return server.push(12631, Over);
    if (server.player["VipLv"].toInt() < row["NeedVipLv"].toInt()) return server.push(12631, NoVip);
    if (isTaken(server, saleMark(request.number(0)))) return server.push(12631, Already);
    // Paying comes after the other checks, and the mark only after a successful payment, so an
    // offer that was too expensive can still be bought later.
    if (!spend(server, isGold ? "GameMoney" : "Money", row[isGold ? "NowGameMoney" : "NowMoney"].toInt()))
        return server.push(12631, NoCrystals);
    markTaken(server, saleMark(request.number(0)));
    server.push(12631, request.number(0));
    gain(server, row);
}

constexpr int kCatRest = 3600; // seconds

// 100 crystals without VIP, 400 at VIP level 3.
int catMost(GameServer& server) { return 100 * (1 + server.player["VipLv"].toInt()); }
int catWait(GameServer& server) { return int(secondsUntil(featureState(server, "Events")["Cat"].toReal(), kCatRest)); }

void showCat(GameServer& server, const Request&)
{
    Value list = Value::list(), all = people(server);
    // These entries are not real stakes: the names are those of every eleventh person, and the
    // amounts are computed, always between 20 and 199. The first is 37 + 20 = 57, the fifth 185 %
    // 180 + 20 = 25.
    for (int i = 1; i <= 6; ++i)
        list.push(Value::record({{"Name", all[i * 11]["Name"]}, {"Money", i * 37 % 180 + 20}}));
    server.push(12635,
                Value::record({{"MaxMoney", catMost(server)}, {"TimeNum", catWait(server)}, {"InfoList", list}}));
}

/// Returns the stake and up to half of it more.
void feedCat(GameServer& server, const Request& request)
{
    enum { WrongStake = -2, TooEarly = -3 };
    int stake = request.number(1);
    if (stake < 1 || stake > catMost(server)) return server.push(12636, WrongStake);
    // The stake is paid only after this check, so feeding too early costs nothing.
    if (catWait(server)) return server.push(12636, TooEarly);
    if (!spend(server, "Money", stake)) return server.push(12636, NoCrystals);
    // Multiplies before dividing, since 125 / 100 alone would already lose the extra. A stake of
    // 30 with 25 percent more gives 3750 / 100 = 37; fractions are dropped, so a stake of 1
    // returns 1.
    int back = stake * (100 + pick(51)) / 100;
    // Stores the time at which the cat can be fed again, not the time of this feeding.
    featureState(server, "Events").set("Cat", Clock::unixSeconds() + kCatRest);
    server.push(12636, Value::record({{"TimeNum", kCatRest}, {"GetMoney", back}}));
    gain(server, server.goods(GoodsId::Crystals, back));
}

// Those without a function are in the list but never marked.
const Activity exchange{8}, monthCards{15, cardWaits}, sale{18}, fund{19, fundWaits}, cat{20};
const Answers offers{{12622, showStones}, {12623, spendStones}, {12627, claimCard}, {12630, showSale},
                     {12631, buyOffer},   {12632, showFund},    {12633, claimFund}, {12634, buyFund},
                     {12635, showCat},    {12636, feedCat},     {12640, showCards}};

} // namespace

void giveWeekCard(GameServer& server)
{
    constexpr int kCard = 3, kDays = 7;
    // Days are stored from the first day on, so the days passed must be added. With 10 passed and
    // 3 left, 20 is stored and 10 are left; for an expired card 17 is stored and 7 are left.
    heldCards(server).set(std::to_string(kCard), daysPassed(server) + daysLeft(server, kCard) + kDays);
}
