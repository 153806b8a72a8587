// Offers for light stones and crystals: month cards, the fund, the sale, the cat.
#include "server/features/events/Hub.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

using namespace events;

// Light stones ------------------------------------------------------------------------------------

constexpr int kLightStone = 56;

Value stones(Peer& peer)
{
    return Value::record(
        {{"HaveNum", owned(peer, kLightStone)}, {"StonesNum", part(peer, "Events")["Stones"].toInt()}});
}

void showStones(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("stoneShop")) {
        list.push(peer.goods(row["goods"].toInt()));
        list.back().merge(row);
    }
    Value answer = period(
        {{"GoodsList", list}, {"TwoGoodsInfo", Value::record({{"GoodsList", goodsOf(peer, peer.data("stoneShop"))}})}});
    answer.merge(stones(peer));
    peer.push(12622, answer);
}

void spendStones(Peer& peer, const Request& request)
{
    Value row = find(peer.data("stoneShop"), "Id", request.number(1));
    int bundles = std::clamp(request.number(2) / std::max(1, row["Num"].toInt()), 1, 99);
    int price = row["NeedStones"].toInt() * bundles;
    if (row.isAbsent() || !take(peer, kLightStone, price)) return peer.push(12623, NotReached);
    part(peer, "Events").set("Stones", part(peer, "Events")["Stones"].toInt() + price);
    peer.push(12623, stones(peer));
    gain(peer, peer.goods(row["goods"].toInt(), row["Num"].toInt() * bundles));
}

// Month cards, the fund, the sale, the cat --------------------------------------------------------

std::string cardMark(int card) { return "Card " + std::to_string(card); }

/// For how many days a month card is still valid.
int daysLeft(Peer& peer, int card)
{
    constexpr int kForever = 9999999;
    Value held = part(peer, "MonthCards");
    if (!held.has("Since")) held.set("Since", Clock::unixSeconds());
    int days = held[std::to_string(card)].toInt();
    return days == kForever ? days : std::max(0, days - int((Clock::unixSeconds() - held["Since"].toReal()) / 86400));
}

bool isClaimable(Peer& peer, int card) { return daysLeft(peer, card) && !today(peer)[cardMark(card)].toBool(); }

void showCards(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("monthCards")) {
        int card = row["PayGameId"].toInt(), days = daysLeft(peer, card);
        list.push(row.copy());
        list.back().merge(Value::record({{"DayNum", days}, {"Status", !days ? 0 : isClaimable(peer, card) ? 1 : 2}}));
    }
    peer.push(12640, list);
}

void claimCard(Peer& peer, const Request& request)
{
    int id = request.number(1);
    Value row = find(peer.data("monthCards"), "PayGameId", id);
    if (!daysLeft(peer, id)) return peer.push(12627, NotReached);
    if (!isClaimable(peer, id)) return peer.push(12627, Already);
    today(peer).set(cardMark(id), true);
    peer.push(12627, id);
    gain(peer, peer.goods(Purse::Crystals, row["GiftMoney"].toInt()));
}

bool cardWaits(Peer& peer)
{
    for (const Value& card : peer.data("monthCards"))
        if (isClaimable(peer, card["PayGameId"].toInt())) return true;
    return false;
}

constexpr int kFund = 1, kFundPrice = 500, kFundVip = 2;

std::string fundMark(int lv) { return "fund " + std::to_string(lv); }

void showFund(Peer& peer, const Request&)
{
    Value list = Value::list();
    int back = 0;
    for (const Value& row : peer.data("fundSteps")) {
        back += row["Money"].toInt();
        list.push(row.copy());
        list.back().merge(Value::record({{"Info", fmt::format("返还{}晶石", row["Money"].toInt())},
                                         {"IsRec", isTaken(peer, fundMark(row["NeedUserLv"].toInt()))}}));
    }
    peer.push(12632, Value::record({{"BankId", kFund},
                                    {"NeedMoney", kFundPrice},
                                    {"BackMoney", back},
                                    {"IsBuy", isTaken(peer, "fund")},
                                    {"UserLvList", list}}));
}

void buyFund(Peer& peer, const Request&)
{
    enum { VipTooLow = -3 };
    if (isTaken(peer, "fund")) return peer.push(12634, Already);
    if (peer.player["VipLv"].toInt() < kFundVip) return peer.push(12634, VipTooLow);
    if (!spend(peer, "Money", kFundPrice)) return peer.push(12634, NoCrystals);
    markTaken(peer, "fund");
    peer.push(12634, Done);
}

void claimFund(Peer& peer, const Request& request)
{
    enum { NoFund = -3 };
    int lv = request.number(2);
    Value row = find(peer.data("fundSteps"), "NeedUserLv", lv);
    if (!isTaken(peer, "fund")) return peer.push(12633, NoFund);
    if (claim(peer, 12633, fundMark(lv), row.isRecord() && level(peer) >= lv, lv))
        gain(peer, peer.goods(Purse::Crystals, row["Money"].toInt()));
}

bool fundWaits(Peer& peer)
{
    for (const Value& step : peer.data("fundSteps")) {
        int lv = step["NeedUserLv"].toInt();
        if (isTaken(peer, "fund") && lv <= level(peer) && !isTaken(peer, fundMark(lv))) return true;
    }
    return false;
}

std::string saleMark(int offer) { return "sale " + std::to_string(offer); }

void showSale(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("sale")) {
        list.push(peer.goods(row["goods"].toInt()));
        list.back().merge(row);
        list.back().set("IsBuy", isTaken(peer, saleMark(row["ShopId"].toInt())));
    }
    peer.push(12630, list);
}

void buyOffer(Peer& peer, const Request& request)
{
    enum { Over = -3, NoVip = -4 };
    Value row = find(peer.data("sale"), "ShopId", request.number(0));
    bool isGold = row["NowGameMoney"].toInt() > 0;
    if (row.isAbsent() || level(peer) < row["NeedUserLv"].toInt()) return peer.push(12631, Over);
    if (peer.player["VipLv"].toInt() < row["NeedVipLv"].toInt()) return peer.push(12631, NoVip);
    if (isTaken(peer, saleMark(request.number(0)))) return peer.push(12631, Already);
    if (!spend(peer, isGold ? "GameMoney" : "Money", row[isGold ? "NowGameMoney" : "NowMoney"].toInt()))
        return peer.push(12631, NoCrystals);
    markTaken(peer, saleMark(request.number(0)));
    peer.push(12631, request.number(0));
    gain(peer, row);
}

constexpr int kCatHours = 1;

int catMost(Peer& peer) { return 100 * (1 + peer.player["VipLv"].toInt()); }
int catWait(Peer& peer) { return std::max(0, int(part(peer, "Events")["Cat"].toReal() - Clock::unixSeconds())); }

void showCat(Peer& peer, const Request&)
{
    Value list = Value::list(), all = people(peer);
    for (int i = 1; i <= 6; ++i)
        list.push(Value::record({{"Name", all[i * 11]["Name"]}, {"Money", i * 37 % 180 + 20}}));
    peer.push(12635, Value::record({{"MaxMoney", catMost(peer)}, {"TimeNum", catWait(peer)}, {"InfoList", list}}));
}

/// Returns the stake and up to half of it more.
void feedCat(Peer& peer, const Request& request)
{
    enum { WrongStake = -2, TooEarly = -3 };
    int stake = request.number(1);
    if (stake < 1 || stake > catMost(peer)) return peer.push(12636, WrongStake);
    if (catWait(peer)) return peer.push(12636, TooEarly);
    if (!spend(peer, "Money", stake)) return peer.push(12636, NoCrystals);
    int back = stake * (100 + pick(51)) / 100;
    part(peer, "Events").set("Cat", Clock::unixSeconds() + kCatHours * 3600);
    peer.push(12636, Value::record({{"TimeNum", kCatHours * 3600}, {"GetMoney", back}}));
    gain(peer, peer.goods(Purse::Crystals, back));
}

const Activity exchange{8}, monthCards{15, cardWaits}, sale{18}, fund{19, fundWaits}, cat{20};
const Answers offers{{12622, showStones}, {12623, spendStones}, {12627, claimCard}, {12630, showSale},
                     {12631, buyOffer},   {12632, showFund},    {12633, claimFund}, {12634, buyFund},
                     {12635, showCat},    {12636, feedCat},     {12640, showCards}};

} // namespace
