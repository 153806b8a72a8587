// The arena and the rankings.
#include "server/Features.h"

#include "platform/time/Clock.h"

#include <map>

namespace
{

// kWait is in seconds and kPrice in the player's Money. kPage is the length of a page of ranks,
// kBoard the last place that a ranking shows.
constexpr int kFightsADay = 5, kWait = 60, kPrice = 20, kPage = 10, kBoard = 30, kOffered = 5;
// Codes that several answers share. Handlers with further outcomes add their own enum.
enum { Done = 0, NoCrystals = -1 };

/// The strength of the heroes in the line-up.
int strength(const Value& heroes)
{
    int sum = 0;
    // Heroes outside the line-up have Position 0 and add nothing.
    for (const Value& hero : heroes)
        if (hero["Position"].toInt() > 0) sum += powerOf(hero);
    return sum;
}

/// The arena's state: all players by rank, the player's best rank, and the rank for which a reward waits, 0 if it is
/// taken. At first the ranks follow the players' strength.
Value arena(GameServer& server)
{
    Value arena = featureState(server, "Arena");
    if (!arena["Ranks"].isList()) {
        // The strongest comes first. A multimap keeps players of equal strength, in the order they
        // were added, so the player stands ahead of his equals: 500 for him, 700 and 500 for
        // others gives 700, him, the other 500.
        std::multimap<int, int, std::greater<>> all{
            {strength(server.player["RoleList"]), server.player["UserId"].toInt()}};
        for (const Value& other : people(server)) all.emplace(strength(other["Heroes"]), other["UserId"].toInt());
        // Only user ids are stored; the rank is the index plus one. From here on fights alone
        // change the order, not strength.
        Value ranks = Value::list();
        for (auto [strength, user] : all) ranks.push(user);
        arena.set("Ranks", ranks);
    }
    return arena;
}

// Ranks count from 1, list indexes from 0. The player is in the list from its creation, so the
// result is at least 1.
int ownRank(GameServer& server) { return arena(server)["Ranks"].indexOf(server.player["UserId"]) + 1; }

// One line of the arena's lists. The rank must lie between 1 and the number of ranked players, as
// the list is read without a check.
Value entry(GameServer& server, int rank)
{
    int user = arena(server)["Ranks"][rank - 1].toInt();
    bool own = user == server.player["UserId"].toInt();
    Value team = Value::list();
    // The player's heroes wear what they have on; for a rival's heroes rivalsOutfit() chooses.
    auto outfit = [&](const Value& hero) {
        return own ? hero["FashionId"].toInt() : rivalsOutfit(server, user, hero["RoleId"].toInt());
    };
    for (const Value& hero : own ? server.player["RoleList"] : person(server, user)["Heroes"])
        if (hero["Position"].toInt() > 0)
            team.push(
                Value::record({{"RoleId", hero["RoleId"]}, {"FashionId", outfit(hero)}, {"Power", powerOf(hero)}}));
    return Value::record({{"UserId", user},
                          {"Rank", rank},
                          {"NowRank", rank},
                          {"StrName", card(server, user)["Name"]},
                          {"DefMemberList", team}});
}

// Rewards by rank ---------------------------------------------------------------------------------

Value bracket(GameServer& server, int rank)
{
    Value last;
    // The rows must be sorted by To, since the first that reaches the rank is taken. If To were 1,
    // 5 and 20, rank 3 would get the second row, and rank 50 the last one through the line after
    // the loop.
    for (const Value& row : last = server.data("arenaRewards"))
        if (rank <= row["To"].toInt()) return row;
    return last.back();
}

void listRewards(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& row : server.data("arenaRewards"))
        list.push(Value::record({{"Rank", row["Rank"]}, {"GoodsList", goodsOf(server, row["GoodsList"])}}));
    server.push(12009, list);
}

/// The rank at 21:00 decides the day's reward. Called before the rank changes and before the reward is shown.
void decideReward(GameServer& server)
{
    constexpr int kHour = 21;
    Date now = Clock::date();
    // The latest 21:00 that has passed. At 20:30 on the 5th that is the 4th, from 21:00 on it is
    // the 5th. Before nine on the first of a month the day passed is 0, which has to mean the last
    // day of the month before.
    double last = Clock::unixSecondsOf({now.year, now.month, now.day - (now.hour < kHour), kHour});
    Value state = arena(server);
    // This evening is already settled. Without the check a reward that was taken, with GiftRank 0,
    // would come back.
    if (state["GiftTime"].toReal() == last) return;
    // A rank still waiting from an earlier evening is replaced, so at most one reward waits at a
    // time.
    state.merge(Value::record({{"GiftTime", last}, {"GiftRank", ownRank(server)}}));
}

// Challenges --------------------------------------------------------------------------------------

int left(GameServer& server)
{
    // With two attempts bought and six fights fought, 5 + 2 - 6 leaves one.
    return kFightsADay + today(server)["ArenaBought"].toInt() - today(server)["ArenaFights"].toInt();
}
// Fractions are cut off, so the last part of a second no longer holds a challenge back.
int wait(GameServer& server) { return int(secondsUntil(arena(server)["Ready"].toReal(), kWait)); }

/// Offers five opponents, up to 17 ranks above the player; near the top the next five. The best six can
/// all challenge each other.
void show(GameServer& server, const Request&)
{
    constexpr int kAbove[] = {17, 12, 8, 4, 1}, kNext[] = {5, 4, 3, 2, 1};
    // Has to come before GiftRank is read below, or the window would show yesterday's state after
    // nine.
    decideReward(server);
    server.memory.set("ArenaShown", true);
    int rank = ownRank(server), next = 1, waiting = arena(server)["GiftRank"].toInt();
    int giftRank = waiting ? waiting : rank;
    Value opponents = Value::list(), now = bracket(server, rank), better = now;
    // Rank 30 is offered 13, 18, 22, 26 and 29. Rank 17 is not above the first distance and gets
    // 12 to 16. Rank 3 finds only 1 and 2 here.
    for (int above : rank > kAbove[0] ? kAbove : kNext)
        if (rank > above) opponents.push(entry(server, rank - above));
    // Fills up from below: rank 3 also gets 4, 5 and 6, rank 1 gets 2 to 6. This takes at least
    // six ranked players.
    for (int below = rank + 1; opponents.size() < kOffered; ++below) opponents.push(entry(server, below));
    // Stops at the player's own bracket, so `better` ends as the one just above it. In the top
    // bracket the loop breaks at once, and the player's own bracket is shown as the next.
    for (const Value& row : server.data("arenaRewards")) {
        if (row == now) break;
        better = row;
        next = row["Rank"].toInt();
    }
    // IsArenaGift is true when no reward waits. NowGiftRank is then the present rank, as a
    // preview.
    server.push(12001, Value::record({{"MemberList", opponents},
                                      {"ArenaRoleNum", left(server)},
                                      {"Rank", rank},
                                      {"TimeNum", wait(server)},
                                      {"IsArenaGift", !waiting},
                                      {"NowGiftRank", giftRank},
                                      {"NextMinRank", next},
                                      {"NextMaxRank", better["To"]},
                                      {"GoodsList", goodsOf(server, bracket(server, giftRank)["GoodsList"])},
                                      {"NowGoodsList", goodsOf(server, now["GoodsList"])},
                                      {"NextGoodsList", goodsOf(server, better["GoodsList"])}}));
}

/// At nine an open window shows the new reward. One that already waits stays until the player has taken it.
const AfterAnswer atNine{[](GameServer& server) {
    if (!server.memory["ArenaShown"].toBool() || arena(server)["GiftRank"].toInt()) return;
    // Sets GiftRank only if a new 21:00 has passed. The window is then sent once, because the
    // waiting rank ends the next call early.
    decideReward(server);
    if (arena(server)["GiftRank"].toInt()) show(server, {});
}};

void takeReward(GameServer& server, const Request&)
{
    enum { Already = -2 };
    int rank = arena(server)["GiftRank"].toInt(); // as shown, even if it is past nine by now
    if (!rank) return server.push(12008, Already);
    // Cleared before the goods are given, so a repeated request finds nothing to take.
    arena(server).set("GiftRank", 0);
    server.push(12008, Done);
    gain(server, bracket(server, rank)["GoodsList"]);
}

/// The level at which an opponent fights. It follows from his strength and stays below the captain's.
int levelOf(GameServer& server, const Value& opponent)
{
    // The divisor is at least 1, for a line-up without strength.
    double share = double(strength(opponent["Heroes"])) / std::max(strength(server.player["RoleList"]), 1);
    // With a captain of level 41, a rival half as strong fights at 20, and one equally strong or
    // stronger at 40. For a captain of level 1 the lower limit of 1 applies.
    return std::max(1, int((captain(server)["Lv"].toInt() - 1) * std::min(share, 1.0)));
}

void challenge(GameServer& server, const Request& request)
{
    enum { NoFights = -1, TooEarly = -2, RankChanged = -3, NoTeam = -4 };
    // Both the code of the fight and the status that tells the client to go ahead; refusals are
    // negative.
    constexpr int kDuel = BattleKind::Arena * 100 + 1;
    int user = request.number(1), rank = request.number(2), own = ownRank(server);
    // Any better rank passes, not just the five shown. A player near the top may also go down to
    // rank 6, which matches what show() offers him.
    bool isOffered = rank != own && rank <= std::max(own, kOffered + 1);
    Value team = Value::list();
    // Ids that aren't among the player's heroes drop out, and the team is then too small.
    for (const std::string& id : split(request.field(0), ","))
        if (Value one = hero(server, Value(id).toInt()); one.isRecord()) team.push(one["RoleId"]);
    // The first reason that applies is reported. The rival must still hold the rank that the
    // client saw, as the order may have changed since.
    int status = team.size() != 3                                                 ? int(NoTeam)
                 : arena(server)["Ranks"][rank - 1].toInt() != user || !isOffered ? int(RankChanged)
                 : left(server) < 1                                               ? int(NoFights)
                 : wait(server)                                                   ? int(TooEarly)
                                                                                  : kDuel;
    if (status != kDuel) return server.push(12053, status);
    Value rival = person(server, user), classes = Value::list();
    for (const Value& hero : rival["Heroes"])
        if (hero["Position"].toInt() > 0) classes.push(hero["RoleId"]);
    Value duel = duelWith(rival, BattleKind::Arena, levelOf(server, rival), classes);
    // No attempt is used here. `begin` counts it and starts the wait when the fight really begins,
    // so turning back costs nothing.
    grantFight(server, kDuel, Value::record({{"Team", team}, {"Duel", duel}}));
    server.push(12053, kDuel);
}

const FightBegin begin{BattleKind::Arena, [](GameServer& server) {
                           useAttempt(server, "ArenaFights");
                           arena(server).set("Ready", Clock::unixSeconds() + kWait);
                       }};

/// Pays crystals for each rank above the best so far.
void payBest(GameServer& server, int before, int now)
{
    // Best is the smallest rank number reached. With a best of 40, a climb from 45 to 33 pays 7
    // crystals, and one from 45 to 42 pays none. Before the first payment the rank held before the
    // fight stands in for it.
    int best = arena(server).has("Best") ? arena(server)["Best"].toInt() : before;
    arena(server).set("Best", std::min(best, now));
    if (now < best) gain(server, server.goods(GoodsId::Crystals, best - now));
}

/// A winner takes the rank of his opponent if it is higher.
void ended(GameServer& server, int, bool won)
{
    constexpr int kHonour = 30, kConsolation = 10;
    // Comes before the exchange, so a fight that runs past nine doesn't change the rank rewarded
    // for that evening.
    decideReward(server);
    Value ranks = arena(server)["Ranks"], user = fight(server)["Opponent"];
    int own = ownRank(server) - 1, other = ranks.indexOf(user);
    // The indexes count from 0, and an opponent who isn't ranked gives -1. A victory over somebody
    // lower leaves the order as it is.
    if (won && other >= 0 && other < own) {
        // The two change places: from rank 30 a victory over rank 17 puts the rival at 30. `ranks`
        // is the stored list itself, so ownRank() sees the new order at once.
        ranks.set(own, user);
        ranks.set(other, server.player["UserId"]);
        payBest(server, own + 1, ownRank(server));
    }
    // UpRank is the old rank less the new one, 30 - 17 = 13 in that case, and 0 when nothing
    // moved.
    fightReport(server).merge(Value::record({{"ArenaDot", won ? kHonour : kConsolation},
                                             {"NowRank", ownRank(server)},
                                             {"UpRank", own + 1 - ownRank(server)}}));
    recordDeed(server, TaskSort::ID_27_1v1);
}

/// A price holds until midnight. The new day brings attempts, so an older question sells none.
void buyFight(GameServer& server, const Request& request)
{
    enum { NotAllowed = -2 };
    if (!vip(server, Privilege::ArenaAttempts)) return server.push(12007, NotAllowed);
    // A nonzero number here asks for the price alone. The note in today() is what allows a
    // purchase until the day ends.
    if (request.number(1)) return today(server).set("ArenaPriced", true), server.push(12007, kPrice);
    if (!today(server)["ArenaPriced"].toBool()) return server.push(12007, Done);
    if (!spend(server, "Money", kPrice)) return server.push(12007, NoCrystals);
    // Counted only after the payment has succeeded; left() adds it to the day's attempts.
    countToday(server, "ArenaBought");
    server.push(12007, Done);
}

void listRanks(GameServer& server, const Request& request)
{
    Value list = Value::list();
    // The clamp keeps page numbers below 1 from giving negative ranks, and huge ones from
    // overflowing. Page 3 covers ranks 21 to 30.
    int from = (std::clamp(request.number(1), 1, 1000) - 1) * kPage;
    for (int rank = from + 1; rank <= std::min(from + kPage, arena(server)["Ranks"].size()); ++rank)
        list.push(entry(server, rank));
    server.push(12052, list);
}

// The honour shop ---------------------------------------------------------------------------------

void showShop(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& article : server.data("honourShop")) list.push(onSale(server, article));
    server.push(12050, Value::record({{"ArenaDot", server.player["ArenaDot"]}, {"GoodsList", list}}));
}

void buy(GameServer& server, const Request& request)
{
    enum { Gone = -1, NoHonour = -2 };
    Value article = find(server.data("honourShop"), "Id", request.number(0));
    if (article.isAbsent()) return server.push(12051, Gone);
    // spend() comes last of the checks, so an unknown article costs nothing.
    if (!spend(server, "ArenaDot", article["NeedArenaDot"].toInt())) return server.push(12051, NoHonour);
    server.push(12051, Done);
    gain(server, article);
}

// Rankings ----------------------------------------------------------------------------------------

Value board(const Value& all, const char* by, const Value& own, int& ownPlace)
{
    // Sorts the caller's list itself, which is why the result is copied into a list of its own.
    all.sortByNumber(by, true);
    ownPlace = all.indexOf(own) + 1;
    // 0 tells the client that the player is not among those shown.
    if (ownPlace > kBoard) ownPlace = 0;
    Value list = Value::list();
    for (int i = 0; i < std::min(kBoard, all.size()); ++i)
        list.push(Value::record({{"Rank", i + 1}, {"Name", all[i]["Name"]}, {by, all[i][by]}}));
    return list;
}

void showBoards(GameServer& server, const Request&)
{
    Value all = Value::list(), own = card(server, server.player["UserId"].toInt());
    for (const Value& other : people(server)) all.push(other);
    all.push(own);
    int power, lv;
    // The two calls run one after the other, and each has copied its lines before the next sorts
    // the same list. They also fill `power` and `lv`, which the message reads.
    Value byPower = board(all, "Power", own, power), byLevel = board(all, "Lv", own, lv);
    server.push(11200, Value::record(
                           {{"MyPowerRank", power}, {"MyLvRank", lv}, {"RankList", byPower}, {"RankListLv", byLevel}}));
}

const FightEnd duel{BattleKind::Arena, ended};
// Each handler answers under the number it is asked by. A status means something only together
// with it: -1 is NoCrystals in 12007, Gone in 12051 and NoFights in 12053.
const Answers answers{{11200, showBoards}, {12001, show}, {12007, buyFight},  {12008, takeReward}, {12009, listRewards},
                      {12050, showShop},   {12051, buy},  {12052, listRanks}, {12053, challenge}};

} // namespace
