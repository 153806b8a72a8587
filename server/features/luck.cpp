// The gold wheel and the treasure hunt.
#include "server/State.h"

#include "platform/time/Clock.h"

namespace
{

/// Something that is free again after this time.
struct Free {
    // The key of this wait in the player's "Free" state. With another text a wait that is already
    // running would no longer be found.
    const char* what;
    int seconds;
};
constexpr Free kSpin{"spin", 8 * 3600}, kTenSpins{"ten spins", 24 * 3600}, kDraw{"draw", 8 * 3600},
    kTenDraws{"ten draws", 48 * 3600};

/// Seconds until it is free again; 0 = it is free now.
int untilFree(GameServer& server, const Free& free)
{
    return int(secondsUntil(featureState(server, "Free")[free.what].toReal(), free.seconds));
}

void useFree(GameServer& server, const Free& free)
{
    // What is kept is the moment when the wait ends, not the moment of use, so untilFree() can
    // measure straight to it.
    featureState(server, "Free").set(free.what, Clock::unixSeconds() + free.seconds);
}

/// A random record of a list; "Weight" is its share.
Value draw(const Value& list)
{
    int sum = 0;
    for (const Value& entry : list) sum += entry["Weight"].toInt();
    int left = pick(sum);
    // Each entry takes its weight off the number, and the one that brings it below zero is drawn.
    // With weights 50, 25 and 13, a 60 becomes 10 and then -15: the second entry. Zero itself
    // doesn't count as below, so the first entry gets exactly the 50 numbers from 0 to 49.
    for (const Value& entry : list)
        if ((left -= entry["Weight"].toInt()) < 0) return entry;
    return list.back();
}

// The wheel ---------------------------------------------------------------------------------------

constexpr int kSpinPrice = 10, kTenPrice = 90;

// Paid spins only: spin() leaves this number alone when the turn was free.
int spins(GameServer& server) { return today(server)["Spins"].toInt(); }
int mostSpins(GameServer& server) { return 12 + vip(server, Privilege::GoldWheel); }
int baseGold(GameServer& server) { return 400 + 40 * server.player["UserLv"].toInt(); }

void showWheel(GameServer& server, const Request&)
{
    // Ten spins must fit below the limit as a whole. With a limit of 12 they do after 2 spins, but
    // after 3 the price is sent as 0.
    bool ten = spins(server) + 10 <= mostSpins(server);
    // "BuyMoney1" and "BuyMoney10" carry seconds to wait, not prices.
    server.push(12700, Value::record({{"GameMoney", baseGold(server)},
                                      {"NeedMoney", kSpinPrice},
                                      {"NeedMoney_10", ten ? kTenPrice : 0},
                                      {"NowNum", spins(server)},
                                      {"MaxNum", mostSpins(server)},
                                      {"BuyMoney1", untilFree(server, kSpin)},
                                      {"BuyMoney10", untilFree(server, kTenSpins)}}));
}

// Answers with either a negative code or the list of results, both under 12701. Payment is the
// last check, so a turn refused for its wait or the daily limit costs nothing.
void spin(GameServer& server, const Request& request)
{
    enum { NoCrystals = -1, OverLimit = -2, NotFree = -3 };
    // Pairs of multiplier and weight. The weights add up to 100, so each is a chance in percent;
    // on average a spin brings 2.38 times the base gold.
    constexpr int kMultipliers[][2] = {{1, 50}, {2, 25}, {4, 13}, {6, 7}, {8, 3}, {10, 2}};
    bool ten = request.number(0) == 10, free = request.number(1) == 1;
    int count = ten ? 10 : 1, price = free ? 0 : ten ? kTenPrice : kSpinPrice, gold = 0;
    const Free& which = ten ? kTenSpins : kSpin;
    if (free && untilFree(server, which)) return server.push(12701, NotFree);
    if (!free && spins(server) + count > mostSpins(server)) return server.push(12701, OverLimit);
    if (!spend(server, "Money", price)) return server.push(12701, NoCrystals);
    if (free)
        useFree(server, which);
    else
        today(server).set("Spins", spins(server) + count);
    Value sectors = Value::list(), rows = Value::list();
    for (auto [times, weight] : kMultipliers) sectors.push(Value::record({{"Times", times}, {"Weight", weight}}));
    for (int i = 0; i < count; ++i) {
        int times = draw(sectors)["Times"].toInt();
        rows.push(server.goods(GoodsId::Gold, baseGold(server) * times));
        // The price is spread evenly over the rows: 90 / 10 = 9 for each of ten spins, 0 for free
        // ones. This is a whole-number division, so a price for ten that isn't a multiple of 10
        // would lose its remainder here.
        rows.back().merge(Value::record({{"CritNum", times}, {"LostMoney", price / count}}));
        gold += baseGold(server) * times;
    }
    server.push(12701, rows);
    // The rows only show the gold; it is credited here, once, as their sum.
    gain(server, server.goods(GoodsId::Gold, gold), Told::Silently);
    recordDeed(server, TaskSort::ID_32_UseMoneyTree, 0, count);
}

// The treasure hunt -------------------------------------------------------------------------------

constexpr int kDrawPrice = 88, kTenDrawsPrice = 780, kStars = 10;

void showHunt(GameServer& server, const Request&)
{
    server.push(14000, Value::record({{"Time1", untilFree(server, kDraw)},
                                      {"Time10", untilFree(server, kTenDraws)},
                                      {"ItemNum", owned(server, GoodsId::HuntTicket)},
                                      {"PrizeNum", featureState(server, "Hunt")["Stars"]}}));
}

/// Gives the player a prize. Each draw lights a star. When all are lit, the next prize is a great one.
Value prize(GameServer& server)
{
    Value hunt = featureState(server, "Hunt"), pool = server.data("hunt"), great = Value::list();
    int stars = hunt["Stars"].toInt();
    for (const Value& entry : pool)
        if (entry["PrizeRank"].toInt()) great.push(entry);
    // draw() adds up the weights of the list it is given, so among the great prizes alone their
    // shares keep their proportions.
    Value drawn = draw(stars >= kStars ? great : pool);
    // A great prize puts the stars out even if it came by luck before all were lit. The count
    // therefore never passes kStars, and the eleventh draw after a great prize is great at the
    // latest.
    hunt.set("Stars", drawn["PrizeRank"].toInt() ? 0 : stars + 1);
    Value record = newOrWorth(server, drawn);
    gain(server, record, Told::Silently);
    record.set("PrizeRank", drawn["PrizeRank"].toInt());
    return record;
}

// A draw is paid with crystals, with the free turn or, for a single draw only, with a ticket. The
// free turn is tried before the ticket, so no ticket is used up while a free draw is ready.
void hunt(GameServer& server, const Request& request)
{
    enum { Drawn = 0, NoCrystals = -1, NotFree = -2 };
    bool ten = request.number(0) == 10, free = request.number(1) == 1;
    const Free& which = ten ? kTenDraws : kDraw;
    if (!free && !spend(server, "Money", ten ? kTenDrawsPrice : kDrawPrice)) return server.push(14001, NoCrystals);
    if (free && !untilFree(server, which))
        useFree(server, which);
    else if (free && (ten || !take(server, GoodsId::HuntTicket)))
        return server.push(14001, NotFree);
    Value prizes = Value::list();
    // prize() reads and stores the stars anew each time, so they carry on within the ten: starting
    // at 5 without luck, five draws light the rest and the sixth is great.
    for (int i = 0; i < (ten ? 10 : 1); ++i) prizes.push(prize(server));
    server.push(14001, Drawn);
    server.push(14002, prizes);
    recordDeed(server, Deed::TreasuresFound);
}

const Answers luck{{12700, showWheel}, {12701, spin}, {14000, showHunt}, {14001, hunt}};

} // namespace
