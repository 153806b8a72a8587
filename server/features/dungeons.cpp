// The daily dungeons: attempts, difficulties, and the fights behind them.
#include "server/Features.h"

#include "data/HeroClass.h"

#include <fmt/format.h>

namespace
{

// The numbers -1 and -2 each have two names, and the answer decides which applies: purchases use
// NoCrystals and OverLimit, starts use Locked and NoAttempts. Refusals stay below zero because the
// same answers carry a price, an item or a fight as a positive number.
enum { Done = 0, NoCrystals = -1, OverLimit = -2, Locked = -1, NoAttempts = -2 };
constexpr int kMorePrice = 20;

// `chapter` is the number that requests and counters use, `sort` only goes to the client.
// `attempts` are the free ones of a day, `privilege` selects the VIP limit for bought ones, and
// `fightKind` forms the id of a fight in begin().
struct Dungeon {
    int chapter, sort, attempts, privilege, fightKind;
};
using namespace Raids;
constexpr Dungeon kDungeons[] = {
    {GoldRun, 1, 3, Privilege::GoldRaids, BattleKind::RaceRaid},
    {Trial, 2, 3, Privilege::SkillRaids, BattleKind::Street},
    {ExpRaid, 3, 2, Privilege::ExpRaids, BattleKind::ExpRaid},
    {MaterialRaid, 4, 2, Privilege::MaterialRaids, BattleKind::MaterialRaid},
};

// A chapter that isn't in the table gets the first row, so callers can use the reference without a
// check. Keep the table from becoming empty.
const Dungeon& dungeonOf(int chapter)
{
    for (const Dungeon& dungeon : kDungeons)
        if (dungeon.chapter == chapter) return dungeon;
    return kDungeons[0];
}

/// The name of a counter. Trials are counted for each hero class.
std::string key(const char* what, int chapter, int role = 0)
{
    // For chapter 4, "Raid" gives "Raid 4", and with class 2 "Raid 4 2". The "Hard" names are also
    // kept in the "Dungeons" state, so another format would no longer find the progress stored
    // there.
    return role ? fmt::format("{} {} {}", what, chapter, role) : fmt::format("{} {}", what, chapter);
}

int used(GameServer& server, int chapter, int role = 0) { return today(server)[key("Raid", chapter, role)].toInt(); }
int bought(GameServer& server, int chapter, int role = 0)
{
    return today(server)[key("Bought", chapter, role)].toInt();
}
/// Tickets from the bag ("More") and crystals add attempts. Each has a limit of its own.
int most(GameServer& server, int chapter, int role = 0)
{
    // The "More" counter has no class in its name, so a ticket for trials counts for all classes,
    // while a bought attempt counts for one. With 3 free attempts, one ticket and two bought for
    // class 2, that class has 6 and the others have 4.
    return dungeonOf(chapter).attempts + today(server)[key("More", chapter)].toInt() + bought(server, chapter, role);
}

// MaxHitNum is the whole allowance of the day, not what is left; list() sends the difference
// instead.
Value record(GameServer& server, int chapter, int role = 0)
{
    return Value::record({{"ChapterId", chapter},
                          {"NowHitNum", used(server, chapter, role)},
                          {"MaxHitNum", most(server, chapter, role)},
                          {"RefreshNum", bought(server, chapter, role)},
                          {"MaxRefreshNum", vip(server, dungeonOf(chapter).privilege)},
                          {"Hard", featureState(server, "Dungeons")[key("Hard", chapter, role)].toInt()}});
}

void list(GameServer& server, const Request&)
{
    Value list = Value::list();
    // The counters are read without a class here. Trials are counted under their class when they
    // begin, so they don't lower this HitNum; trial() gives the numbers of one class.
    for (const Dungeon& dungeon : kDungeons)
        list.push(Value::record({{"ChapterId", dungeon.chapter},
                                 {"ChapterSortId", dungeon.sort},
                                 {"MaxAtkNum", most(server, dungeon.chapter)},
                                 {"HitNum", most(server, dungeon.chapter) - used(server, dungeon.chapter)}}));
    server.push(11900, list);
}

void show(GameServer& server, const Request& request) { server.push(request.code, record(server, request.number(0))); }

/// The team with the hired hero at his place. `places` has his id there (",57,"), `own` the ids of the player's own
/// heroes ("11,13").
Value teamOf(GameServer& server, const Value& hired, const std::string& places, const std::string& own)
{
    Value team = Value::list();
    // Own heroes are passed on as their RoleId, the hired one as a whole record. Ids that the
    // player doesn't have are left out.
    for (const std::string& id : split(own, ","))
        if (Value chosen = hero(server, Value(id).toInt()); chosen.isRecord()) team.push(chosen["RoleId"]);
    // The number of leading commas is the place: ",57," gives 1, so the hired hero goes between
    // two own ones. A hired record implies an id other than 0 in `places`, so a character that
    // isn't a comma is found. If fewer own heroes were found, he goes to the end.
    int place = int(places.find_first_not_of(','));
    if (hired.isRecord()) team.insert(std::min(place, team.size()), hired);
    return team;
}

void begin(GameServer& server, const Request& request)
{
    enum { HireGone = -4 };
    int chapter = request.code == 11911 ? ExpRaid : MaterialRaid, hard = request.number(1);
    // One step beyond the hardest win is open: after a win at 3, difficulties 1 to 4 are allowed;
    // without a win, only 1.
    if (hard < 1 || hard > featureState(server, "Dungeons")[key("Hard", chapter)].toInt() + 1)
        return server.push(request.code, Locked);
    if (used(server, chapter) >= most(server, chapter)) return server.push(request.code, NoAttempts);
    // Without its commas, `places` is just the hired hero's id, or 0 if nobody is hired. Kind 7 at
    // difficulty 3 would give fight 703.
    int hireId = Value(replaceAll(request.field(2), ",", "")).toInt(),
        fight = dungeonOf(chapter).fightKind * 100 + hard;
    bool mayPick = ownGuild(server).isRecord(); // others fight with their line-up
    Value hired = hireId && mayPick ? heroForHire(server, hireId) : Value();
    // Players without a guild also end here if they ask for a hired hero, since `hired` stays
    // absent for them.
    if (hireId && hired.isAbsent()) return server.push(request.code, HireGone);
    Value team = mayPick ? teamOf(server, hired, request.field(2), request.field(3)) : Value::list();
    // No attempt is counted here; began() does that when the fight begins. Without a hired hero
    // the price is 0.
    grantFight(server, fight, Value::record({{"Team", team}}), "GameMoney", hired["NeedGameMoney"].toInt());
    server.push(request.code, fight);
}

// The handlers get no chapter, so it is a template argument, fixed where they are registered
// below.
template <int chapter> void began(GameServer& server) { useAttempt(server, key("Raid", chapter)); }

template <int chapter> void ended(GameServer& server, int hard, bool won)
{
    Value hardest = featureState(server, "Dungeons");
    // The maximum keeps a later win at a lower difficulty from closing the higher ones again. The
    // deed below counts lost fights too.
    if (won) hardest.set(key("Hard", chapter), std::max(hard, hardest[key("Hard", chapter)].toInt()));
    recordDeed(server, TaskSort::ID_18_OpenRaid, chapter);
}

// The gold run: the captain runs alone, without enemies
void beginRun(GameServer& server, const Request& request)
{
    constexpr int kLeastLv = 16, kHitsToFall = 6; // below that level the first coins would be worth nothing
    constexpr int kMostGold = 75000;              // at that level; a coin's worth grows with lv * (lv + 4)
    Value last = fight(server);
    // Such a repeated request passes the limit and starts the run anew without using a second
    // attempt.
    bool isUnderWay = last["Kind"].toInt() == BattleKind::RaceRaid && !last["Report"].isRecord(); // the answer was lost
    if (!isUnderWay && used(server, GoldRun) >= most(server, GoldRun)) return server.push(10225, -1);
    if (!isUnderWay) fightBegan(server, BattleKind::RaceRaid);
    Value runner = fighter(server, captain(server));
    runner.set("IsHead", true);
    // The raised level is used for the gold limit and also sent as UserLv, so both rest on the
    // same number.
    int lv = std::max(kLeastLv, runner["Lv"].toInt());
    // The division comes first and drops the fraction: 75000 / 320 is 234. Level 16 thus gives 234
    // * 320 = 74880, and level 30 gives 234 * 30 * 34 = 238680.
    int reachable = kMostGold / (kLeastLv * (kLeastLv + 4)) * lv * (lv + 4);
    server.memory.set(
        "fight",
        Value::record({{"IsOn", true}, {"Kind", BattleKind::RaceRaid}, {"Drops", Value::list()}, {"Most", reachable}}));
    server.push(10200, Value::record({{"Infos", Value::list({runner})},
                                      {"Speed_Bullet", runner["MaxHp"].toInt() / kHitsToFall},
                                      {"UserLv", lv},
                                      {"MaxGameMoney", reachable},
                                      {"ItemAegisNum", owned(server, GoodsId::Shield)},
                                      {"ItemMagnetNum", owned(server, GoodsId::Magnet)}}));
}

/// Buys another attempt for crystals; the VIP level limits how many a day. If `asks`, only returns the price.
int buyMore(GameServer& server, int chapter, int role, bool asks)
{
    // The limit comes before the price, so a player who has used it up is told so even when only
    // asking. The purchase is counted only after the crystals are spent.
    if (bought(server, chapter, role) >= vip(server, dungeonOf(chapter).privilege)) return OverLimit;
    if (asks) return kMorePrice;
    if (!spend(server, "Money", kMorePrice)) return NoCrystals;
    countToday(server, key("Bought", chapter, role));
    return Done;
}

void more(GameServer& server, const Request& request)
{
    int status = buyMore(server, request.number(0), 0, request.number(1));
    // A purchase is answered with the new record under 11924; a price or a refusal goes back under
    // the request's own code.
    if (status == Done)
        server.push(11924, record(server, request.number(0)));
    else
        server.push(request.code, status);
}

// The gold run's items ----------------------------------------------------------------------------

constexpr std::pair<int, int> kItems[] = {{GoodsId::Magnet, 10}, {GoodsId::Shield, 15}}; // price in crystals
constexpr int kMostItems = 9;

void showGoldRun(GameServer& server, const Request&)
{
    Value run = record(server, GoldRun), items = Value::list();
    for (auto [item, price] : kItems)
        items.push(Value::record({{"GoodsId", item},
                                  {"NowNum", owned(server, item)},
                                  {"NeedMoeny", price},
                                  {"Info", server.data("goods")[std::to_string(item)]["Info"]}}));
    run.set("ItemList", items);
    server.push(11902, run);
}

void buyItem(GameServer& server, const Request& request)
{
    enum { TooMany = -2, Gone = -3 };
    // The price comes from the table, not from the request, and items outside it are answered with
    // Gone.
    for (auto [item, price] : kItems) {
        if (item != request.number(0)) continue;
        if (owned(server, item) >= kMostItems) return server.push(11928, TooMany);
        if (!spend(server, "Money", price)) return server.push(11928, NoCrystals);
        gain(server, server.goods(item), Told::Silently);
        return server.push(11928, item);
    }
    server.push(11928, Gone);
}

// Trials: a street for each hero class and difficulty ---------------------------------------------

Value streets(GameServer& server, int role)
{
    // The position in this list is the difficulty minus 1. For class 2, the first three main
    // streets of chapter 32 are taken in order of Id. A row that isn't found still takes its
    // place, so the positions don't shift.
    Value list = Value::list();
    for (int hard = 0; hard < 3; ++hard) {
        Value row = server.row(
            "SELECT Id FROM citystreet WHERE ChapterId = :chapter AND IsMain = 1 ORDER BY Id LIMIT 1 OFFSET :hard",
            {{"chapter", 30 + role}, {"hard", hard}});
        list.push(row["Id"].toInt());
    }
    return list;
}

Value trial(GameServer& server, int role)
{
    Value now = record(server, Trial, role);
    now.set("AtkList", streets(server, role));
    return now;
}

void showTrial(GameServer& server, const Request& request)
{
    // Class 0 would make key() leave out the class and read other counters, hence the lower bound
    // of 1.
    server.push(11926, trial(server, std::clamp(request.number(0), 1, HeroClass::kCount)));
}

void beginTrial(GameServer& server, const Request& request)
{
    enum { NoHero = -3 };
    int hard = request.number(0), street = request.number(1), role = roleOfTrial(server, street);
    auto refuse = [&](int status) { server.push(11925, status); };
    if (!role || hard > featureState(server, "Dungeons")[key("Hard", Trial, role)].toInt() + 1) return refuse(Locked);
    if (heroOfClass(server, role).isAbsent()) return refuse(NoHero);
    if (used(server, Trial, role) >= most(server, Trial, role)) return refuse(NoAttempts);
    // The hero of the trial's class fights alone. As in begin(), the attempt is counted later, by
    // trialBegan().
    grantFight(server, street, Value::record({{"Team", Value::list({role})}, {"Trial", street}}));
    server.push(11925, server.row("SELECT Id FROM citylayout WHERE CityStreetId = :id ORDER BY IsBegin DESC",
                                  {{"id", street}})["Id"]);
}

void moreTrials(GameServer& server, const Request& request)
{
    int role = std::clamp(request.number(0), 1, HeroClass::kCount),
        status = buyMore(server, Trial, role, request.number(1));
    // Obj has the price if the player only asked, for example 20, and otherwise the trial's
    // current state, after a refusal as well.
    server.push(11927, Value::record({{"Result", status}, {"Obj", status > 0 ? Value(status) : trial(server, role)}}));
}

void trialWon(GameServer& server, const Deed& deed)
{
    // This handler also gets deeds that have nothing to do with trials. The check lets only
    // finished streets through, and so not the two deeds recorded below.
    if (deed.what != TaskSort::ID_20_MoveToNext) return;
    int role = roleOfTrial(server, deed.target);
    if (!role) return;
    // The second street of the class gives difficulty 2, which opens the third in beginTrial().
    int hard = streets(server, role).indexOf(deed.target) + 1;
    Value hardest = featureState(server, "Dungeons");
    hardest.set(key("Hard", Trial, role), std::max(hard, hardest[key("Hard", Trial, role)].toInt()));
    recordDeed(server, TaskSort::ID_19_OpenTrialRaid, role);
    recordDeed(server, TaskSort::ID_18_OpenRaid, Trial);
}

/// The reward of a trial: stones for the breakthroughs of skills, more for higher difficulties. Its report shows
/// nothing but goods, so gold and experience are among them.
void payTrial(GameServer& server, int, bool won)
{
    int street = server.player["CityStreetId"].toInt(), role = roleOfTrial(server, street);
    if (!won || !role) return;
    Value report = fightReport(server), goods = report["GoodsList"];
    // One stone for the first street, two for the second, three for the third.
    goods.push(server.goods(GoodsId::RefiningStone, streets(server, role).indexOf(street) + 1));
    // Gold and experience have to be read from the report before the merge below sets them to 0;
    // otherwise the goods would lack them.
    goods = withPay(server, goods, report["GameMoney"].toInt(), report["Exp"].toInt());
    report.merge(Value::record({{"GoodsList", goods}, {"GameMoney", 0}, {"Exp", 0}}));
}

void trialBegan(GameServer& server)
{
    // Ordinary streets have the same kind of fight; their role is 0, so they use no attempt.
    if (int role = roleOfTrial(server, server.player["CityStreetId"].toInt()))
        useAttempt(server, key("Raid", Trial, role));
}

const OnDeed trials{trialWon};
// Trials have no ended() of their own: trialWon() records their progress from the deed, and
// payTrial() only adds the reward.
const FightEnd trialFight{BattleKind::Street, payTrial};
const FightBegin trialBegin{BattleKind::Street, trialBegan}, runBegin{BattleKind::RaceRaid, began<GoldRun>},
    expBegin{BattleKind::ExpRaid, began<ExpRaid>}, materialBegin{BattleKind::MaterialRaid, began<MaterialRaid>};
const FightEnd goldRun{BattleKind::RaceRaid, ended<GoldRun>}, expRaid{BattleKind::ExpRaid, ended<ExpRaid>},
    materialRaid{BattleKind::MaterialRaid, ended<MaterialRaid>};
// Codes that share a function differ inside it: begin() takes the chapter from the code, while
// show() and more() answer under the code they were asked with.
const Answers dungeons{
    {11900, list},      {11902, showGoldRun}, {11910, show},    {11912, show},     {11911, begin},
    {11913, begin},     {11920, more},        {11921, more},    {11922, more},     {11925, beginTrial},
    {11926, showTrial}, {11927, moreTrials},  {11928, buyItem}, {10225, beginRun},
};

} // namespace

// Callers take 0 as the sign that a street isn't a trial, so chapters of other kinds must not have
// a RoleId.
int roleOfTrial(GameServer& server, int street)
{
    return server
        .row("SELECT c.RoleId FROM chapter c JOIN citystreet s ON s.ChapterId = c.Id WHERE s.Id = :id",
             {{"id", street}})["RoleId"]
        .toInt();
}
