// The daily dungeons: attempts, difficulties, and the fights behind them.
#include "server/Tasks.h"

#include <fmt/format.h>

namespace
{

enum { Done = 0, NoCrystals = -1, OverLimit = -2, Locked = -1, NoAttempts = -2 };
constexpr int kMorePrice = 20;

struct Dungeon {
    int chapter, sort, attempts, privilege, fightKind;
};
using namespace Raids;
constexpr Dungeon kDungeons[] = {
    {GoldRun, 1, 3, Privilege::GoldRaids, 0},
    {Trial, 2, 3, Privilege::SkillRaids, 0},
    {ExpRaid, 3, 2, Privilege::ExpRaids, 10},
    {MaterialRaid, 4, 2, Privilege::MaterialRaids, 11},
};

const Dungeon& dungeonOf(int chapter)
{
    for (const Dungeon& dungeon : kDungeons)
        if (dungeon.chapter == chapter) return dungeon;
    return kDungeons[0];
}

/// The name of a counter. Trials are counted for each hero class.
std::string key(const char* what, int chapter, int role = 0)
{
    return role ? fmt::format("{} {} {}", what, chapter, role) : fmt::format("{} {}", what, chapter);
}

int used(Peer& peer, int chapter, int role = 0) { return today(peer)[key("Raid", chapter, role)].toInt(); }
int most(Peer& peer, int chapter, int role = 0)
{
    return dungeonOf(chapter).attempts + today(peer)[key("More", chapter, role)].toInt();
}
int bought(Peer& peer, int chapter, int role = 0) { return today(peer)[key("Bought", chapter, role)].toInt(); }

Value record(Peer& peer, int chapter, int role = 0)
{
    return Value::record({{"ChapterId", chapter},
                          {"NowHitNum", used(peer, chapter, role)},
                          {"MaxHitNum", most(peer, chapter, role)},
                          {"RefreshNum", bought(peer, chapter, role)},
                          {"MaxRefreshNum", vip(peer, dungeonOf(chapter).privilege)},
                          {"Hard", part(peer, "Dungeons")[key("Hard", chapter, role)].toInt()}});
}

void list(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Dungeon& dungeon : kDungeons)
        list.push(Value::record({{"ChapterId", dungeon.chapter},
                                 {"ChapterSortId", dungeon.sort},
                                 {"MaxAtkNum", most(peer, dungeon.chapter)},
                                 {"HitNum", most(peer, dungeon.chapter) - used(peer, dungeon.chapter)}}));
    peer.push(11900, list);
}

void show(Peer& peer, const Request& request) { peer.push(request.code, record(peer, request.number(0))); }

/// The team with the hired hero at his place. `places` has his id there (",57,"), `own` the ids of the player's own
/// heroes ("11,13").
Value teamOf(Peer& peer, const Value& hired, const std::string& places, const std::string& own)
{
    Value team = Value::list();
    for (const std::string& id : split(own, ","))
        if (Value chosen = hero(peer, Value(id).toInt()); chosen.isRecord()) team.push(chosen["RoleId"]);
    int place = int(places.find_first_not_of(','));
    if (hired.isRecord()) team.insert(std::min(place, team.size()), hired);
    return team;
}

void begin(Peer& peer, const Request& request)
{
    enum { HireGone = -4 };
    if (isFightGranted(peer, request)) return; // the hero is already paid, too
    int chapter = request.code == 11911 ? ExpRaid : MaterialRaid, hard = request.number(1);
    if (hard < 1 || hard > part(peer, "Dungeons")[key("Hard", chapter)].toInt() + 1)
        return peer.push(request.code, Locked);
    if (used(peer, chapter) >= most(peer, chapter)) return peer.push(request.code, NoAttempts);
    int hireId = Value(replaceAll(request.field(2), ",", "")).toInt();
    Value hired = hireId ? hireHero(peer, hireId) : Value();
    if (hireId && hired.isAbsent()) return peer.push(request.code, HireGone);
    pickTeam(peer, teamOf(peer, hired, request.field(2), request.field(3)));
    grantFight(peer, request, request.code, dungeonOf(chapter).fightKind * 100 + hard);
}

template <int chapter> void began(Peer& peer) { countToday(peer, key("Raid", chapter)); }

template <int chapter> void ended(Peer& peer, int hard, bool won)
{
    Value hardest = part(peer, "Dungeons");
    if (won) hardest.set(key("Hard", chapter), std::max(hard, hardest[key("Hard", chapter)].toInt()));
    did(peer, TaskSort::ID_18_OpenRaid, chapter);
}

// The gold run: the captain runs alone, without enemies
void beginRun(Peer& peer, const Request& request)
{
    constexpr int kLeastLv = 16, kHitsToFall = 6; // below that level the first coins would be worth nothing
    constexpr int kMostGold = 75000;              // at that level; a coin's worth grows with lv * (lv + 4)
    Value last = fight(peer);
    bool isUnderWay = last["Kind"].toInt() == BattleKind::RaceRaid && !last["Report"].isRecord(); // the answer was lost
    if (!isUnderWay && used(peer, GoldRun) >= ::most(peer, GoldRun)) return peer.push(10200, -1);
    if (!isUnderWay) countToday(peer, key("Raid", GoldRun));
    Value runner = fighter(peer, captain(peer));
    runner.set("IsHead", true);
    int lv = std::max(kLeastLv, runner["Lv"].toInt());
    int most = kMostGold / (kLeastLv * (kLeastLv + 4)) * lv * (lv + 4);
    peer.memory.set(
        "fight",
        Value::record({{"IsOn", true}, {"Kind", BattleKind::RaceRaid}, {"Drops", Value::list()}, {"Most", most}}));
    peer.push(10200, Value::record({{"Infos", Value::list({runner})},
                                    {"Speed_Bullet", runner["MaxHp"].toInt() / kHitsToFall},
                                    {"UserLv", lv},
                                    {"MaxGameMoney", most},
                                    {"ItemAegisNum", owned(peer, 405)},
                                    {"ItemMagnetNum", owned(peer, 404)}}));
}

/// Buys another attempt for crystals; the VIP level limits how many a day. If `asks`, only returns the price.
int buyMore(Peer& peer, int chapter, int role, bool asks)
{
    if (bought(peer, chapter, role) >= vip(peer, dungeonOf(chapter).privilege)) return OverLimit;
    if (asks) return kMorePrice;
    if (!spend(peer, "Money", kMorePrice)) return NoCrystals;
    for (const char* counter : {"Bought", "More"}) countToday(peer, key(counter, chapter, role));
    return Done;
}

void more(Peer& peer, const Request& request)
{
    int status = buyMore(peer, request.number(0), 0, request.number(1));
    if (status == Done)
        peer.push(11924, record(peer, request.number(0)));
    else
        peer.push(request.code, status);
}

// The gold run's items ----------------------------------------------------------------------------

constexpr std::pair<int, int> kItems[] = {{404, 10}, {405, 15}}; // price in crystals
constexpr int kMostItems = 9;

void showGoldRun(Peer& peer, const Request&)
{
    Value run = record(peer, GoldRun), items = Value::list();
    for (auto [item, price] : kItems)
        items.push(Value::record({{"GoodsId", item},
                                  {"NowNum", owned(peer, item)},
                                  {"NeedMoeny", price},
                                  {"Info", peer.data("goods")[std::to_string(item)]["Info"]}}));
    run.set("ItemList", items);
    peer.push(11902, run);
}

void buyItem(Peer& peer, const Request& request)
{
    enum { TooMany = -2, Gone = -3 };
    for (auto [item, price] : kItems) {
        if (item != request.number(0)) continue;
        if (owned(peer, item) >= kMostItems) return peer.push(11928, TooMany);
        if (!spend(peer, "Money", price)) return peer.push(11928, NoCrystals);
        gain(peer, peer.goods(item), Told::Silently);
        return peer.push(11928, item);
    }
    peer.push(11928, Gone);
}

// Trials: a street for each hero class and difficulty ---------------------------------------------

Value streets(Peer& peer, int role)
{
    Value list = Value::list();
    for (int hard = 0; hard < 3; ++hard) {
        Value row = peer.row(
            "SELECT Id FROM citystreet WHERE ChapterId = :chapter AND IsMain = 1 ORDER BY Id LIMIT 1 OFFSET :hard",
            {{"chapter", 30 + role}, {"hard", hard}});
        list.push(row["Id"].toInt());
    }
    return list;
}

Value trial(Peer& peer, int role)
{
    Value now = record(peer, Trial, role);
    now.set("AtkList", streets(peer, role));
    return now;
}

void showTrial(Peer& peer, const Request& request)
{
    peer.push(11926, trial(peer, std::clamp(request.number(0), 1, 5)));
}

/// The hero class whose trial takes place in this street; not 1 to 5 if none does.
int roleOfTrial(Peer& peer, int street)
{
    return peer.row("SELECT ChapterId FROM citystreet WHERE Id = :id", {{"id", street}})["ChapterId"].toInt() - 30;
}

void beginTrial(Peer& peer, const Request& request)
{
    enum { NoHero = -3 };
    if (isFightGranted(peer, request)) return;
    int hard = request.number(0), street = request.number(1), role = roleOfTrial(peer, street);
    auto refuse = [&](int status) { peer.push(11925, status); };
    if (role < 1 || role > 5 || hard > part(peer, "Dungeons")[key("Hard", Trial, role)].toInt() + 1)
        return refuse(Locked);
    if (heroOfClass(peer, role).isAbsent()) return refuse(NoHero);
    if (used(peer, Trial, role) >= most(peer, Trial, role)) return refuse(NoAttempts);
    countToday(peer, key("Raid", Trial, role));
    pickTeam(peer, Value::list({role}));
    outing(peer).set("Trial", street);
    grantFight(
        peer, request, 11925,
        peer.row("SELECT Id FROM citylayout WHERE CityStreetId = :id ORDER BY IsBegin DESC", {{"id", street}})["Id"]);
}

void moreTrials(Peer& peer, const Request& request)
{
    int role = std::clamp(request.number(0), 1, 5), status = buyMore(peer, Trial, role, request.number(1));
    peer.push(11927, Value::record({{"Result", status}, {"Obj", status ? Value(status) : trial(peer, role)}}));
}

void trialWon(Peer& peer, const Deed& deed)
{
    if (deed.what != TaskSort::ID_20_MoveToNext) return;
    int role = roleOfTrial(peer, deed.target);
    if (role < 1 || role > 5) return;
    int hard = streets(peer, role).indexOf(deed.target) + 1;
    Value hardest = part(peer, "Dungeons");
    hardest.set(key("Hard", Trial, role), std::max(hard, hardest[key("Hard", Trial, role)].toInt()));
    did(peer, TaskSort::ID_19_OpenTrialRaid, role);
}

/// The reward of a trial: stones for the breakthroughs of skills, more for higher difficulties.
void payTrial(Peer& peer, int, bool won)
{
    constexpr int kStone = 42;
    int street = peer.player["CityStreetId"].toInt(), role = roleOfTrial(peer, street);
    if (won && role >= 1 && role <= 5)
        fightReport(peer)["GoodsList"].push(peer.goods(kStone, streets(peer, role).indexOf(street) + 1));
}

const OnDeed trials{trialWon};
const FightEnd trialFight{BattleKind::Street, payTrial};
const FightBegin expBegin{BattleKind::ExpRaid, began<ExpRaid>},
    materialBegin{BattleKind::MaterialRaid, began<MaterialRaid>};
const FightEnd goldRun{BattleKind::RaceRaid, ended<GoldRun>}, expRaid{10, ended<ExpRaid>},
    materialRaid{11, ended<MaterialRaid>};
const Answers dungeons{
    {11900, list},      {11902, showGoldRun}, {11910, show},    {11912, show},     {11911, begin},
    {11913, begin},     {11920, more},        {11921, more},    {11922, more},     {11925, beginTrial},
    {11926, showTrial}, {11927, moreTrials},  {11928, buyItem}, {10225, beginRun},
};

} // namespace
