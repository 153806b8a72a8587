// The gold wheel and the treasure hunt.
#include "server/State.h"

#include "platform/time/Clock.h"

namespace
{

/// Seconds until something is free again; 0 = it is free now.
int untilFree(Peer& peer, const std::string& what)
{
    return std::max(0, int(part(peer, "Free")[what].toReal() - Clock::unixSeconds()));
}

void useFree(Peer& peer, const std::string& what, int hours)
{
    part(peer, "Free").set(what, Clock::unixSeconds() + hours * 3600);
}

/// A random record of a list; "Weight" is its share.
Value draw(const Value& list)
{
    int sum = 0;
    for (const Value& entry : list) sum += entry["Weight"].toInt();
    int left = pick(sum);
    for (const Value& entry : list)
        if ((left -= entry["Weight"].toInt()) < 0) return entry;
    return list.back();
}

// The wheel ---------------------------------------------------------------------------------------

constexpr int kSpinPrice = 10, kTenPrice = 90;

int spins(Peer& peer) { return today(peer)["Spins"].toInt(); }
int mostSpins(Peer& peer) { return 10 + vip(peer, Privilege::GoldWheel); }
int baseGold(Peer& peer) { return 400 + 40 * peer.player["UserLv"].toInt(); }

void showWheel(Peer& peer, const Request&)
{
    bool ten = spins(peer) + 10 <= mostSpins(peer);
    peer.push(12700, Value::record({{"GameMoney", baseGold(peer)},
                                    {"NeedMoney", kSpinPrice},
                                    {"NeedMoney_10", ten ? kTenPrice : 0},
                                    {"NowNum", spins(peer)},
                                    {"MaxNum", mostSpins(peer)},
                                    {"BuyMoney1", untilFree(peer, "spin")},
                                    {"BuyMoney10", untilFree(peer, "ten spins")}}));
}

void spin(Peer& peer, const Request& request)
{
    enum { NoCrystals = -1, OverLimit = -2, NotFree = -3 };
    constexpr int kMultipliers[][2] = {{1, 50}, {2, 25}, {4, 13}, {6, 7}, {8, 3}, {10, 2}};
    bool ten = request.number(0) == 10, free = request.number(1) == 1;
    int count = ten ? 10 : 1, price = free ? 0 : ten ? kTenPrice : kSpinPrice, gold = 0;
    std::string which = ten ? "ten spins" : "spin";
    if (free && untilFree(peer, which)) return peer.push(12701, NotFree);
    if (!free && spins(peer) + count > mostSpins(peer)) return peer.push(12701, OverLimit);
    if (!spend(peer, "Money", price)) return peer.push(12701, NoCrystals);
    if (free)
        useFree(peer, which, ten ? 24 : 8);
    else
        today(peer).set("Spins", spins(peer) + count);
    Value sectors = Value::list(), rows = Value::list();
    for (auto [times, weight] : kMultipliers) sectors.push(Value::record({{"Times", times}, {"Weight", weight}}));
    for (int i = 0; i < count; ++i) {
        int times = draw(sectors)["Times"].toInt();
        rows.push(peer.goods(Purse::Gold, baseGold(peer) * times));
        rows.back().merge(Value::record({{"CritNum", times}, {"LostMoney", price / count}}));
        gold += baseGold(peer) * times;
    }
    peer.push(12701, rows);
    gain(peer, peer.goods(Purse::Gold, gold), Told::Silently);
    showWheel(peer, request);
    did(peer, TaskSort::ID_32_UseMoneyTree, 0, count);
}

// The treasure hunt -------------------------------------------------------------------------------

constexpr int kTicket = 55, kDrawPrice = 88, kTenDrawsPrice = 780, kStars = 10;

void showHunt(Peer& peer, const Request&)
{
    peer.push(14000, Value::record({{"Time1", untilFree(peer, "draw")},
                                    {"Time10", untilFree(peer, "ten draws")},
                                    {"ItemNum", owned(peer, kTicket)},
                                    {"PrizeNum", part(peer, "Hunt")["Stars"]}}));
}

/// Each draw lights a star. When all are lit, the next prize is a great one.
Value prize(Peer& peer)
{
    Value hunt = part(peer, "Hunt"), pool = peer.data("hunt"), great = Value::list();
    int stars = hunt["Stars"].toInt();
    for (const Value& entry : pool)
        if (entry["PrizeRank"].toInt()) great.push(entry);
    Value drawn = draw(stars >= kStars ? great : pool);
    hunt.set("Stars", drawn["PrizeRank"].toInt() ? 0 : stars + 1);
    Value record = peer.goods(drawn["goods"].toInt(), drawn["Num"].toInt());
    record.set("PrizeRank", drawn["PrizeRank"].toInt());
    return record;
}

void hunt(Peer& peer, const Request& request)
{
    enum { Drawn = 0, NoCrystals = -1, NotFree = -2 };
    bool ten = request.number(0) == 10, free = request.number(1) == 1;
    std::string which = ten ? "ten draws" : "draw";
    if (!free && !spend(peer, "Money", ten ? kTenDrawsPrice : kDrawPrice)) return peer.push(14001, NoCrystals);
    if (free && !untilFree(peer, which))
        useFree(peer, which, ten ? 48 : 8);
    else if (free && (ten || !take(peer, kTicket)))
        return peer.push(14001, NotFree);
    Value prizes = Value::list();
    for (int i = 0; i < (ten ? 10 : 1); ++i) prizes.push(prize(peer));
    peer.push(14001, Drawn);
    peer.push(14002, prizes);
    gain(peer, prizes, Told::Silently);
    showHunt(peer, request);
    did(peer, Deed::TreasuresFound);
}

const Answers luck{{12700, showWheel}, {12701, spin}, {14000, showHunt}, {14001, hunt}};

} // namespace
