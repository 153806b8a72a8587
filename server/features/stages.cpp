// The chapter map: open stages, elite stages, star chests and sweeps.
#include "server/Tasks.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

constexpr int kEliteADay = 3, kSweptStars = 3;

Value stagesOf(Peer& peer, int chapter)
{
    return peer.tables.query(
        "SELECT * FROM citystreet WHERE ChapterId = :chapter AND IsMain = 1 AND NeedPH > 0 ORDER BY Id",
        Value::record({{"chapter", chapter}}));
}

/// The stamina for a stage: the price for one street times the number of its streets.
int cost(Peer& peer, int stage, bool elite)
{
    Value row = peer.row("SELECT max(NeedPH) AS Normal, max(NeedPH_Elite) AS Elite, count(*) AS Streets FROM citystreet"
                         " WHERE GroupCityStreetId = :id",
                         {{"id", stage}});
    return row[elite ? "Elite" : "Normal"].toInt() * row["Streets"].toInt();
}

/// The requested chapter, or the first one if there is no such chapter.
int chapterOf(Peer& peer, const Request& request)
{
    return stagesOf(peer, request.number(0)).empty() ? 1 : request.number(0);
}

void listStages(Peer& peer, const Request& request)
{
    int chapter = chapterOf(peer, request);
    Value list = Value::list();
    bool allDone = true;
    for (const Value& stage : stagesOf(peer, chapter)) {
        int id = stage["Id"].toInt();
        allDone &= stars(peer, id) > 0;
        if (isStageOpen(peer, id))
            list.push(Value::record({{"CityStreetId", id},
                                     {"IsReward", stars(peer, id) > 0},
                                     {"RecordCityStreetId", part(peer, "Runs")[stage["Id"].toText()].toInt()}}));
    }
    peer.push(11500, Value::record({{"ChapterId", chapter}, {"IsNextChapter", allDone}, {"StreetList", list}}));
}

/// Enters a stage: at its first street, where the task leads, or where the last run ended.
void enter(Peer& peer, const Request& request)
{
    enum { Locked = -1, NoStamina = -2 };
    if (isFightGranted(peer, request)) return;
    int street = request.number(0);
    Value group = peer.row("SELECT GroupCityStreetId AS Id FROM citystreet WHERE Id = :id", {{"id", street}})["Id"];
    if (group.isAbsent() || !isStageOpen(peer, group.toInt())) return peer.push(11502, Locked);
    if (!spend(peer, "NowPH", cost(peer, group.toInt(), false))) return peer.push(11502, NoStamina);
    startOuting(peer);
    part(peer, "Runs").set(group.toText(), 0);
    grantFight(peer, request, 10655, street);
}

void listChapters(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& chapter :
         peer.tables.query("SELECT Id FROM chapter WHERE ifnull(IsFB, 0) = 0 ORDER BY \"Order\""))
        if (Value stages = stagesOf(peer, chapter["Id"].toInt());
            !stages.empty() && isStageOpen(peer, stages[0]["Id"].toInt()))
            list.push(chapter["Id"]);
    peer.push(11551, list);
}

// Elite stages ------------------------------------------------------------------------------------

std::string chestKey(int chapter, int need) { return fmt::format("Chest {} {}", chapter, need); }

/// The number of stars that a chest needs. The last one needs all stars of the chapter.
int starsFor(Peer& peer, const Value& chest, int chapter)
{
    int most = peer.data("starChests").back()["StarNum"].toInt();
    return chest["StarNum"].toInt() * stagesOf(peer, chapter).size() * 3 / most;
}

int eliteStars(Peer& peer, int chapter)
{
    int sum = 0;
    for (const Value& stage : stagesOf(peer, chapter)) sum += stars(peer, stage["Id"].toInt(), true);
    return sum;
}

void listElite(Peer& peer, const Request& request)
{
    int chapter = chapterOf(peer, request), won = eliteStars(peer, chapter);
    Value stages = Value::list(), chests = Value::list(), roles = Value::list(), all = stagesOf(peer, chapter);
    for (int role = 1; role <= 5; ++role) roles.push(Value::record({{"RoleId", role}}));
    bool allDone = true;
    for (const Value& stage : all) {
        int id = stage["Id"].toInt();
        allDone &= stars(peer, id, true) > 0;
        stages.push(Value::record({{"CityStreetId", id},
                                   {"IsAtk_Elite", isStageOpen(peer, id, true)},
                                   {"Star_Elite", stars(peer, id, true)},
                                   {"RoleList", roles},
                                   {"limitList", peer.data("eliteLimits")[std::to_string(id)]}}));
    }
    for (const Value& chest : peer.data("starChests")) {
        int need = starsFor(peer, chest, chapter);
        chests.push(Value::record({{"StarNum", need},
                                   {"IsReceive", part(peer, "Stages")[chestKey(chapter, need)].toBool()},
                                   {"GoodsList", goodsOf(peer, chest["GoodsList"])}}));
    }
    peer.push(11507, Value::record({{"ChapterId", chapter},
                                    {"MaxStar", all.size() * 3},
                                    {"NowStar_Elite", won},
                                    {"IsNextChaoter_Elite", allDone},
                                    {"StreetList", stages},
                                    {"StarList_Elite", chests}}));
}

/// Sends the goal of an elite stage; reaching it brings an extra reward. A goal about the leader is decided at once.
void tellGoal(Peer& peer, int stage, int leader)
{
    Value goal = deepCopy(peer.data("eliteGoals")[std::to_string(stage)]);
    outing(peer).set("Goal", goal);
    if (goal.isAbsent()) return;
    if (goal.has("Leader")) goal.set("IsOk", goal["Leader"].toInt() == leader);
    goal.set("Since", Clock::unixSeconds());
    peer.push(20023, goal);
}

const OnDeed kills{[](Peer& peer, const Deed& deed) {
    Value goal = outing(peer)["Goal"];
    if (!goal.has("Kill") || goal["IsOk"].toBool() || deed.what != TaskSort::ID_1_KillArmy ||
        deed.target != goal["Kill"].toInt())
        return;
    goal.set("IsOk", true);
    peer.push(20023, goal);
}};

/// Begins an elite stage. Its streets are the normal ones; the outing remembers that it is the elite stage. Only
/// victories count for the daily limit.
void startElite(Peer& peer, const Request& request)
{
    enum { Started = 0, Locked = -1, NoStamina = -2, OverLimit = -3, NoTeam = -4 };
    if (isFightGranted(peer, request)) return;
    int stage = request.number(0);
    int status = !isStageOpen(peer, stage, true)                                ? int(Locked)
                 : request.field(1).find_first_of("12345") == std::string::npos ? int(NoTeam)
                 : doneToday(peer, TaskSort::ID_44_Elite, stage) >= kEliteADay  ? int(OverLimit)
                 : !spend(peer, "NowPH", cost(peer, stage, true))               ? int(NoStamina)
                                                                                : int(Started);
    if (status == Started) {
        startOuting(peer);
        outing(peer).set("Elite", stage);
        Value team = Value::list();
        for (const std::string& role : split(request.field(1), ","))
            if (!role.empty()) team.push(Value(role).toInt());
        pickTeam(peer, team);
        tellGoal(peer, stage, team[0].toInt());
    }
    status == Started ? grantFight(peer, request, 11503, status) : peer.push(11503, status);
}

void openChest(Peer& peer, const Request& request)
{
    enum { Opened = 0, TooFewStars = -1, Already = -2 };
    int chapter = request.number(0), need = request.number(1);
    Value chest, stages = part(peer, "Stages");
    for (const Value& one : peer.data("starChests"))
        if (starsFor(peer, one, chapter) == need) chest = one;
    if (chest.isAbsent() || eliteStars(peer, chapter) < need) return peer.push(11504, TooFewStars);
    if (stages[chestKey(chapter, need)].toBool()) return peer.push(11504, Already);
    stages.set(chestKey(chapter, need), true);
    peer.push(11504, Opened);
    gain(peer, chest["GoodsList"]);
}

// Sweeps ------------------------------------------------------------------------------------------

/// The reward for one sweep of a stage.
Value run(Peer& peer, int stage, bool elite)
{
    int lv =
        peer.row("SELECT max(ArmyLv) AS Lv FROM citylayout WHERE CityStreetId = :id", {{"id", stage}})["Lv"].toInt();
    Value row = peer.row("SELECT GoodsArr_Down FROM streetgoods_as WHERE CityStreetId = :id", {{"id", stage}});
    Value goods = Value::list(), drops = dropsOf(peer, row["GoodsArr_Down"].text());
    for (const Value& drop : drops)
        if (pick(elite ? 2 : 3) == 0) goods.push(drop);
    int worth = std::max(1, lv) * (elite ? 2 : 1);
    return Value::record({{"Exp", 25 * worth}, {"GameMoney", 80 * worth}, {"Goodslist", goods}});
}

void sweep(Peer& peer, const Request& request)
{
    enum { Swept = 0, TooFewStars = -1, NoStamina = -2 };
    int stage = request.number(0), times = std::clamp(request.number(2), 1, 5);
    bool elite = request.number(1) == 1;
    int need = !elite || vip(peer, Privilege::SweepByOneStar) ? 1 : kSweptStars;
    if (stars(peer, stage, elite) < need) return peer.push(11505, TooFewStars);
    if (!spend(peer, "NowPH", cost(peer, stage, elite) * times)) return peer.push(11505, NoStamina);
    Value runs = Value::list();
    for (int i = 0; i < times; ++i) runs.push(run(peer, stage, elite));
    peer.push(11505, Swept);
    peer.push(11506, runs);
    for (const Value& run : runs)
        gain(peer, withPay(peer, run["Goodslist"], run["GameMoney"].toInt(), run["Exp"].toInt()), Told::Silently);
    did(peer, elite ? TaskSort::ID_44_Elite : TaskSort::ID_35_Tollgate, stage, times);
}

const Answers stages{{11500, listStages}, {11502, enter},     {11503, startElite},  {11504, openChest},
                     {11505, sweep},      {11507, listElite}, {11551, listChapters}};

} // namespace

bool isGoalReached(Peer& peer, int combo)
{
    enum { HoldOut = 101, Combo = 102 };
    Value goal = outing(peer)["Goal"];
    int sort = goal["TaskSortId"].toInt(), needed = goal["NeedNum"].toInt();
    if (sort == HoldOut) return Clock::unixSeconds() - goal["Since"].toReal() >= needed;
    if (sort == Combo && combo >= needed) goal.set("IsOk", true);
    return goal.isAbsent() || goal["IsOk"].toBool();
}
