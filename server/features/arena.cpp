// The arena and the rankings.
#include "server/Tasks.h"

#include "platform/time/Clock.h"

#include <map>

namespace
{

constexpr int kFightsADay = 5, kWait = 60, kPrice = 20, kPage = 20, kBoard = 30;
enum { Done = 0, NoCrystals = -1 };

/// The strength of the heroes in the line-up.
int strength(const Value& heroes)
{
    int sum = 0;
    for (const Value& hero : heroes)
        if (hero["Position"].toInt() > 0) sum += hero["Power"].toInt() + hero["SkillPower"].toInt();
    return sum;
}

/// The arena's state: all players by rank, and the rank for which the day's reward is paid. At first the ranks follow
/// the players' strength.
Value arena(Peer& peer)
{
    Value arena = part(peer, "Arena");
    if (!arena["Ranks"].isList()) {
        std::multimap<int, int, std::greater<>> all{{strength(peer.player["RoleList"]), peer.player["UserId"].toInt()}};
        for (const Value& other : people(peer)) all.emplace(strength(other["Heroes"]), other["UserId"].toInt());
        Value ranks = Value::list();
        for (auto [strength, user] : all) ranks.push(user);
        arena.merge(Value::record({{"Ranks", ranks}, {"GiftRank", ranks.indexOf(peer.player["UserId"]) + 1}}));
    }
    return arena;
}

int ownRank(Peer& peer) { return arena(peer)["Ranks"].indexOf(peer.player["UserId"]) + 1; }

Value entry(Peer& peer, int rank)
{
    int user = arena(peer)["Ranks"][rank - 1].toInt();
    bool own = user == peer.player["UserId"].toInt();
    Value team = Value::list();
    auto outfit = [&](const Value& hero) {
        return own ? hero["FashionId"].toInt() : rivalsOutfit(peer, user, hero["RoleId"].toInt());
    };
    for (const Value& hero : own ? peer.player["RoleList"] : person(peer, user)["Heroes"])
        if (hero["Position"].toInt() > 0)
            team.push(Value::record({{"RoleId", hero["RoleId"]},
                                     {"FashionId", outfit(hero)},
                                     {"Power", hero["Power"].toInt() + hero["SkillPower"].toInt()}}));
    return Value::record({{"UserId", user},
                          {"Rank", rank},
                          {"NowRank", rank},
                          {"StrName", card(peer, user)["Name"]},
                          {"DefMemberList", team}});
}

// Rewards by rank ---------------------------------------------------------------------------------

Value bracket(Peer& peer, int rank)
{
    Value last;
    for (const Value& row : last = peer.data("arenaRewards"))
        if (rank <= row["To"].toInt()) return row;
    return last.back();
}

void listRewards(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("arenaRewards"))
        list.push(Value::record({{"Rank", row["Rank"]}, {"GoodsList", goodsOf(peer, row["GoodsList"])}}));
    peer.push(12009, list);
}

void takeReward(Peer& peer, const Request&)
{
    enum { Already = -2 };
    if (today(peer)["ArenaGift"].toBool()) return peer.push(12008, Already);
    today(peer).set("ArenaGift", true);
    peer.push(12008, Done);
    gain(peer, bracket(peer, arena(peer)["GiftRank"].toInt())["GoodsList"]);
    arena(peer).set("GiftRank", ownRank(peer));
}

// Challenges --------------------------------------------------------------------------------------

int left(Peer& peer) { return kFightsADay + today(peer)["ArenaBought"].toInt() - today(peer)["ArenaFights"].toInt(); }
int wait(Peer& peer) { return std::max(0, int(arena(peer)["Ready"].toReal() - Clock::unixSeconds())); }

/// Offers five opponents, up to 17 ranks above the player; near the top the next five.
void show(Peer& peer, const Request&)
{
    constexpr int kAbove[] = {17, 12, 8, 4, 1}, kNext[] = {5, 4, 3, 2, 1};
    int rank = ownRank(peer), next = 1;
    Value opponents = Value::list(), now = bracket(peer, rank), better = now;
    for (int above : rank > kAbove[0] ? kAbove : kNext)
        if (rank > above) opponents.push(entry(peer, rank - above));
    for (const Value& row : peer.data("arenaRewards")) {
        if (row == now) break;
        better = row;
        next = row["Rank"].toInt();
    }
    peer.push(12001,
              Value::record({{"MemberList", opponents},
                             {"ArenaRoleNum", left(peer)},
                             {"Rank", rank},
                             {"TimeNum", wait(peer)},
                             {"IsArenaGift", today(peer)["ArenaGift"].toBool()},
                             {"NowGiftRank", arena(peer)["GiftRank"]},
                             {"NextMinRank", next},
                             {"NextMaxRank", better["To"]},
                             {"GoodsList", goodsOf(peer, bracket(peer, arena(peer)["GiftRank"].toInt())["GoodsList"])},
                             {"NowGoodsList", goodsOf(peer, now["GoodsList"])},
                             {"NextGoodsList", goodsOf(peer, better["GoodsList"])}}));
}

/// The level at which an opponent fights. It follows from his strength and stays below the captain's.
int levelOf(Peer& peer, const Value& opponent)
{
    double share = double(strength(opponent["Heroes"])) / std::max(strength(peer.player["RoleList"]), 1);
    return std::max(1, int((captain(peer)["Lv"].toInt() - 1) * std::min(share, 1.0)));
}

void challenge(Peer& peer, const Request& request)
{
    enum { NoFights = -1, TooEarly = -2, RankChanged = -3, NoTeam = -4 };
    constexpr int kDuel = BattleKind::Arena * 100 + 1;
    int user = request.number(1), rank = request.number(2);
    Value team = Value::list();
    for (const std::string& id : split(request.field(0), ","))
        if (Value one = hero(peer, Value(id).toInt()); one.isRecord()) team.push(one["RoleId"]);
    int status = team.size() != 3                                                          ? int(NoTeam)
                 : arena(peer)["Ranks"][rank - 1].toInt() != user || rank >= ownRank(peer) ? int(RankChanged)
                 : left(peer) < 1                                                          ? int(NoFights)
                 : wait(peer)                                                              ? int(TooEarly)
                                                                                           : kDuel;
    if (status > 0) {
        Value rival = person(peer, user), classes = Value::list();
        for (const Value& hero : rival["Heroes"])
            if (hero["Position"].toInt() > 0) classes.push(hero["RoleId"]);
        pickOpponent(peer, BattleKind::Arena, rival, levelOf(peer, rival), classes);
        pickTeam(peer, team);
    }
    peer.push(12053, status);
}

const FightBegin begin{BattleKind::Arena, [](Peer& peer) {
                           countToday(peer, "ArenaFights");
                           arena(peer).set("Ready", Clock::unixSeconds() + kWait);
                       }};

/// A winner takes the rank of his opponent if it is higher.
void ended(Peer& peer, int, bool won)
{
    constexpr int kHonour = 30, kConsolation = 10;
    Value ranks = arena(peer)["Ranks"], user = fight(peer)["Opponent"];
    int own = ownRank(peer) - 1, other = ranks.indexOf(user);
    if (won && other >= 0 && other < own) {
        ranks.set(own, user);
        ranks.set(other, peer.player["UserId"]);
    }
    fightReport(peer).merge(Value::record(
        {{"ArenaDot", won ? kHonour : kConsolation}, {"NowRank", ownRank(peer)}, {"UpRank", own + 1 - ownRank(peer)}}));
    did(peer, TaskSort::ID_27_1v1);
}

void buyFight(Peer& peer, const Request& request)
{
    enum { NotAllowed = -2 };
    if (!vip(peer, Privilege::ArenaAttempts)) return peer.push(12007, NotAllowed);
    if (request.number(1)) return peer.push(12007, kPrice);
    if (!spend(peer, "Money", kPrice)) return peer.push(12007, NoCrystals);
    countToday(peer, "ArenaBought");
    peer.push(12007, Done);
}

void listRanks(Peer& peer, const Request& request)
{
    Value list = Value::list();
    int from = (std::clamp(request.number(1), 1, 1000) - 1) * kPage;
    for (int rank = from + 1; rank <= std::min(from + kPage, arena(peer)["Ranks"].size()); ++rank)
        list.push(entry(peer, rank));
    peer.push(12052, list);
}

// The honour shop ---------------------------------------------------------------------------------

void showShop(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& article : peer.data("honourShop")) list.push(onSale(peer, article));
    peer.push(12050, Value::record({{"ArenaDot", peer.player["ArenaDot"]}, {"GoodsList", list}}));
}

void buy(Peer& peer, const Request& request)
{
    enum { Gone = -1, NoHonour = -2 };
    Value article = find(peer.data("honourShop"), "Id", request.number(0));
    if (article.isAbsent()) return peer.push(12051, Gone);
    if (!spend(peer, "ArenaDot", article["NeedArenaDot"].toInt())) return peer.push(12051, NoHonour);
    peer.push(12051, Done);
    gain(peer, article);
}

// Rankings ----------------------------------------------------------------------------------------

Value board(const Value& all, const char* by, const Value& own, int& ownPlace)
{
    all.sortByNumber(by, true);
    ownPlace = all.indexOf(own) + 1;
    Value list = Value::list();
    for (int i = 0; i < std::min(kBoard, all.size()); ++i)
        list.push(Value::record({{"Rank", i + 1}, {"Name", all[i]["Name"]}, {by, all[i][by]}}));
    return list;
}

void showBoards(Peer& peer, const Request&)
{
    Value all = Value::list(), own = card(peer, peer.player["UserId"].toInt());
    for (const Value& other : people(peer)) all.push(other);
    all.push(own);
    int power, lv;
    Value byPower = board(all, "Power", own, power), byLevel = board(all, "Lv", own, lv);
    peer.push(11200, Value::record(
                         {{"MyPowerRank", power}, {"MyLvRank", lv}, {"RankList", byPower}, {"RankListLv", byLevel}}));
}

const FightEnd duel{BattleKind::Arena, ended};
const Answers answers{{11200, showBoards}, {12001, show}, {12007, buyFight},  {12008, takeReward}, {12009, listRewards},
                      {12050, showShop},   {12051, buy},  {12052, listRanks}, {12053, challenge}};

} // namespace
