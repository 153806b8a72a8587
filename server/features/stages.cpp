// The chapter map: open stages, elite stages, star chests and sweeps.
#include "server/Features.h"

#include "data/HeroClass.h"
#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

// Runs the chapter map: it lists the stages, lets the player into normal and elite ones, and pays
// out star chests and sweeps. A stage is a group of streets that share a GroupCityStreetId.
// Entering only checks the conditions and passes the stamina price to grantFight(); an elite run
// is later recognized by the stage number in the outing. streetCleared() then notes where a normal
// run can go on, and at the last street it ends the elite run and reports the stage as won. The
// goal of an elite stage also lives in the outing, where tellGoal() puts it and kills or combos
// mark it as reached.
constexpr int kEliteADay = 3, kSweptStars = 3;

// Counts a chapter's stages, too: the star totals rest on the size of this list. It is empty for a
// chapter that doesn't exist, which chapterOf() relies on.
Value stagesOf(GameServer& server, int chapter)
{
    return server.tables.query(
        "SELECT * FROM citystreet WHERE ChapterId = :chapter AND IsMain = 1 AND NeedPH > 0 ORDER BY Id",
        Value::record({{"chapter", chapter}}));
}

/// The stamina for a stage: the price for one street times the number of its streets.
int cost(GameServer& server, int stage, bool elite)
{
    // With a highest price of 6 and three streets, the stage costs 18. The query returns a row
    // even for an unknown stage; its count of 0 makes the price 0, so callers must check the stage
    // themselves.
    Value row =
        server.row("SELECT max(NeedPH) AS Normal, max(NeedPH_Elite) AS Elite, count(*) AS Streets FROM citystreet"
                   " WHERE GroupCityStreetId = :id",
                   {{"id", stage}});
    return row[elite ? "Elite" : "Normal"].toInt() * row["Streets"].toInt();
}

/// The requested chapter, or the first one if there is no such chapter.
int chapterOf(GameServer& server, const Request& request)
{
    return stagesOf(server, request.number(0)).empty() ? 1 : request.number(0);
}

// Sends only the open stages, but the next chapter depends on all of them, open or not.
void listStages(GameServer& server, const Request& request)
{
    int chapter = chapterOf(server, request);
    Value list = Value::list();
    bool allDone = true;
    for (const Value& stage : stagesOf(server, chapter)) {
        int id = stage["Id"].toInt();
        // Before the check for open stages, so that a closed one without stars keeps IsNextChapter
        // false.
        allDone &= stars(server, id) > 0;
        if (isStageOpen(server, id))
            list.push(
                Value::record({{"CityStreetId", id},
                               {"IsReward", stars(server, id) > 0},
                               {"RecordCityStreetId", featureState(server, "Runs")[stage["Id"].toText()].toInt()}}));
    }
    server.push(11500, Value::record({{"ChapterId", chapter}, {"IsNextChapter", allDone}, {"StreetList", list}}));
}

/// Enters a stage: at its first street, where the task leads, or where the last run ended.
void enter(GameServer& server, const Request& request)
{
    enum { Locked = -1, NoStamina = -2 };
    int street = request.number(0), stage = stageOf(server, street), price = cost(server, stage, false);
    // The stage is 0 for an unknown street, which is refused like a locked one.
    if (!stage || !isStageOpen(server, stage)) return server.push(11502, Locked);
    if (server.player["NowPH"].toInt() < price) return server.push(11502, NoStamina);
    // The empty plan makes this a normal run; startElite() passes one that names the elite stage.
    grantFight(server, stage, {}, "NowPH", price);
    server.push(10655, street);
}

void listChapters(GameServer& server, const Request&)
{
    Value list = Value::list();
    // A chapter without a value in IsFB counts as one with 0. "Order" is quoted because it is a
    // keyword in SQL.
    for (const Value& chapter :
         server.tables.query("SELECT Id FROM chapter WHERE ifnull(IsFB, 0) = 0 ORDER BY \"Order\""))
        if (Value stages = stagesOf(server, chapter["Id"].toInt());
            !stages.empty() && isStageOpen(server, stages[0]["Id"].toInt()))
            list.push(chapter["Id"]);
    server.push(11551, list);
}

// Elite stages ------------------------------------------------------------------------------------

std::string chestKey(int chapter, int need) { return fmt::format("Chest {} {}", chapter, need); }

/// The number of stars that a chest needs. The last one needs all stars of the chapter.
int starsFor(GameServer& server, const Value& chest, int chapter)
{
    // The last chest sets the scale. If it says 30 and the chapter has 8 stages, 24 stars are
    // possible: a chest of 10 needs 10 * 8 * 3 / 30 = 8 and the last one 24. Multiplying before
    // dividing keeps the precision; the rest is rounded down.
    int most = server.data("starChests").back()["StarNum"].toInt();
    return chest["StarNum"].toInt() * stagesOf(server, chapter).size() * 3 / most;
}

int eliteStars(GameServer& server, int chapter)
{
    int sum = 0;
    for (const Value& stage : stagesOf(server, chapter)) sum += stars(server, stage["Id"].toInt(), true);
    return sum;
}

void listElite(GameServer& server, const Request& request)
{
    int chapter = chapterOf(server, request), won = eliteStars(server, chapter);
    Value stages = Value::list(), chests = Value::list(), roles = Value::list(), all = stagesOf(server, chapter);
    // Every stage gets this same list of all hero classes; the limits that narrow it are sent
    // beside it.
    for (int role = 1; role <= HeroClass::kCount; ++role) roles.push(Value::record({{"RoleId", role}}));
    bool allDone = true;
    for (const Value& stage : all) {
        int id = stage["Id"].toInt();
        allDone &= stars(server, id, true) > 0;
        stages.push(Value::record({{"CityStreetId", id},
                                   {"IsAtk_Elite", isStageOpen(server, id, true)},
                                   {"Star_Elite", stars(server, id, true)},
                                   {"RoleList", roles},
                                   {"limitList", server.data("eliteLimits")[std::to_string(id)]}}));
    }
    for (const Value& chest : server.data("starChests")) {
        // The computed number of stars is also the chest's identity: it is part of the key under
        // which the chest is noted as opened, and the client sends it back to openChest().
        int need = starsFor(server, chest, chapter);
        chests.push(Value::record({{"StarNum", need},
                                   {"IsReceive", featureState(server, "Stages")[chestKey(chapter, need)].toBool()},
                                   {"GoodsList", goodsOf(server, chest["GoodsList"])}}));
    }
    server.push(11507, Value::record({{"ChapterId", chapter},
                                      {"MaxStar", all.size() * 3},
                                      {"NowStar_Elite", won},
                                      {"IsNextChaoter_Elite", allDone},
                                      {"StreetList", stages},
                                      {"StarList_Elite", chests}}));
}

// Watches the deeds for an elite goal that asks for a certain enemy. Once it is beaten, the goal
// is marked in the outing and sent again; further deeds then change nothing.
const OnDeed kills{[](GameServer& server, const Deed& deed) {
    Value goal = outing(server)["Goal"];
    if (!goal.has("Kill") || goal["IsOk"].toBool() || deed.what != TaskSort::ID_1_KillArmy ||
        deed.target != goal["Kill"].toInt())
        return;
    goal.set("IsOk", true);
    server.push(20023, goal);
}};

/// Whether the limits of an elite stage admit these hero classes, the leader's first.
bool isAdmitted(GameServer& server, int stage, const Value& team)
{
    enum { Leader = 100, NoMen = 107, OnlyMen = 108 };
    // All limits of the stage must be met. A stage without any admits every team that isn't empty.
    for (const Value& limit : server.data("eliteLimits")[std::to_string(stage)]) {
        int sort = limit["TaskSortId"].toInt();
        if (sort == Leader && team[0].toInt() != limit["ToolArr"].toInt()) return false;
        for (const Value& role : team) {
            // Warriors and assassins are the men here. One man is enough to break NoMen, and one
            // hero of another class to break OnlyMen.
            bool isMan = role.toInt() == HeroClass::Warrior || role.toInt() == HeroClass::Assassin;
            if (sort == (isMan ? NoMen : OnlyMen)) return false;
        }
    }
    return !team.empty();
}

/// Begins an elite stage. Its streets are the normal ones; the outing remembers that it is the elite stage. Defeats
/// and sweeps don't count for the daily limit.
void startElite(GameServer& server, const Request& request)
{
    enum { Started = 0, Locked = -1, NoStamina = -2, OverLimit = -3, WrongTeam = -4 };
    int stage = request.number(0), price = cost(server, stage, true);
    Value team = Value::list();
    // Numbers that aren't hero classes are dropped. If nothing remains, isAdmitted() refuses the
    // empty team.
    for (const std::string& role : split(request.field(1), ","))
        if (HeroClass::isHero(Value(role).toInt())) team.push(Value(role).toInt());
    // The first condition that fails decides the answer. Stamina is only compared here; its price
    // goes to grantFight().
    int status = !isStageOpen(server, stage, true)             ? int(Locked)
                 : !isAdmitted(server, stage, team)            ? int(WrongTeam)
                 : eliteWinsToday(server, stage) >= kEliteADay ? int(OverLimit)
                 : server.player["NowPH"].toInt() < price      ? int(NoStamina)
                                                               : int(Started);
    // isEliteRun() looks for this stage number in the outing.
    Value plan = Value::record({{"Elite", stage}, {"Team", team}, {"Date", today(server)["Date"]}});
    if (status == Started) grantFight(server, stage, plan, "NowPH", price);
    server.push(11503, status);
}

void openChest(GameServer& server, const Request& request)
{
    enum { Opened = 0, TooFewStars = -1, Already = -2 };
    int chapter = request.number(0), need = request.number(1);
    Value chest, stages = featureState(server, "Stages");
    // Finds the chest by computing its stars again, just as listElite() did. A number that fits no
    // chest is answered like one with too few stars.
    for (const Value& one : server.data("starChests"))
        if (starsFor(server, one, chapter) == need) chest = one;
    if (chest.isAbsent() || eliteStars(server, chapter) < need) return server.push(11504, TooFewStars);
    if (stages[chestKey(chapter, need)].toBool()) return server.push(11504, Already);
    // Noted before the goods are given, so a repeated request finds the chest opened.
    stages.set(chestKey(chapter, need), true);
    server.push(11504, Opened);
    gain(server, chest["GoodsList"]);
}

// Sweeps ------------------------------------------------------------------------------------------

/// The reward for one sweep of a stage: what the fights in its streets pay, and the stage's drops.
Value run(GameServer& server, int stage, bool elite)
{
    // Adds up the levels of all streets, since the pay grows in proportion: streets of level 10,
    // 11 and 12 pay 33 times the basic experience and gold. The higher experience for the first
    // victory isn't part of it.
    int levels = 0;
    for (const Value& street :
         server.tables.query("SELECT Id FROM citystreet WHERE GroupCityStreetId = :id", Value::record({{"id", stage}})))
        levels += streetLevel(server, street["Id"].toInt(), elite);
    return Value::record({{"Exp", kStreetExp * levels},
                          {"GameMoney", kStreetGold * levels},
                          {"Goodslist", stageDrops(server, stage, elite)}});
}

void sweep(GameServer& server, const Request& request)
{
    enum { Swept = 0, TooFewStars = -1, NoStamina = -2 };
    // Between one and five sweeps, whatever the client asks for.
    int stage = request.number(0), times = std::clamp(request.number(2), 1, 5);
    bool elite = request.number(1) == 1;
    // One star is enough for a normal stage. An elite stage needs three, unless a privilege lowers
    // that to one.
    int need = !elite || vip(server, Privilege::SweepByOneStar) ? 1 : kSweptStars;
    if (stars(server, stage, elite) < need) return server.push(11505, TooFewStars);
    // All sweeps are paid at once: five of a stage that costs 18 take 90 stamina. If that isn't
    // there, none takes place.
    if (!spend(server, "NowPH", cost(server, stage, elite) * times)) return server.push(11505, NoStamina);
    // The drops are drawn once and kept, so that the player gets exactly what the list shows.
    Value runs = Value::list();
    for (int i = 0; i < times; ++i) runs.push(run(server, stage, elite));
    server.push(11505, Swept);
    server.push(11506, runs);
    for (const Value& run : runs)
        gain(server, withPay(server, run["Goodslist"], run["GameMoney"].toInt(), run["Exp"].toInt()), Told::Silently);
    // An elite sweep counts for both kinds of task, and each of its repetitions counts.
    if (elite) recordDeed(server, TaskSort::ID_44_Elite, stage, times);
    recordDeed(server, TaskSort::ID_35_Tollgate, stage, times);
}

const Answers stages{{11500, listStages}, {11502, enter},     {11503, startElite},  {11504, openChest},
                     {11505, sweep},      {11507, listElite}, {11551, listChapters}};

} // namespace

// 0 if there is no such street; enter() and isEliteRun() depend on this.
int stageOf(GameServer& server, int street)
{
    return server.row("SELECT GroupCityStreetId AS Id FROM citystreet WHERE Id = :id", {{"id", street}})["Id"].toInt();
}

bool isEliteRun(GameServer& server, int street)
{
    int stage = stageOf(server, street);
    // Without the first condition, an unknown street would seem to be elite whenever no elite run
    // is noted, because both numbers are 0 then.
    return stage > 0 && stage == outing(server)["Elite"].toInt();
}

// Notes the progress after a street has been cleared. `stars` matters only at the last street,
// where the stage is won.
void streetCleared(GameServer& server, int street, int stars)
{
    Value now = server.row("SELECT * FROM citystreet WHERE Id = :id", {{"id", street}});
    // The street that follows in the same stage. After the last one there is none, so the noted
    // number becomes 0 and the next run has no street to go on from.
    Value next = server.row("SELECT Id FROM citystreet WHERE GroupCityStreetId = :group AND \"Order\" = :order + 1",
                            {{"group", now["GroupCityStreetId"]}, {"order", now["Order"]}});
    if (now.isAbsent()) return;
    int stage = now["GroupCityStreetId"].toInt();
    // Read before the mark is removed from the outing below, as stageWon() still needs the answer.
    // Elite runs leave the record of the normal run untouched.
    bool elite = isEliteRun(server, street);
    if (!elite) featureState(server, "Runs").set(std::to_string(stage), next["Id"].toInt()); // where the next can go on
    if (!now["IsLast"].toBool()) return;
    outing(server).remove("Elite");
    stageWon(server, stage, stars, elite);
}

Value stageDrops(GameServer& server, int stage, bool elite)
{
    // The name is put into the query as text because SQL can't bind a table name as a parameter.
    // It is one of these two constants; the stage is bound.
    std::string table = elite ? "StreetGoods_As_Elite" : "streetgoods_as";
    Value row = server.row("SELECT GoodsArr_Down FROM " + table + " WHERE CityStreetId = :id", {{"id", stage}});
    Value goods = Value::list();
    // Each drop is drawn separately, so a stage may yield all of them or none. An elite stage
    // draws from a smaller range, which makes a hit likelier.
    for (const Value& drop : dropsOf(server, row["GoodsArr_Down"].text()))
        if (pick(elite ? 2 : 3) == 0) goods.push(drop);
    return goods;
}

void tellGoal(GameServer& server, int stage)
{
    // A deep copy, since the start time and the success are written into the goal and mustn't
    // reach the shared data.
    Value goal = deepCopy(server.data("eliteGoals")[std::to_string(stage)]);
    // Set even if the stage has no goal, which replaces the one of an earlier stage.
    outing(server).set("Goal", goal);
    if (goal.isAbsent()) return;
    // Starts the clock for goals that ask the player to hold out.
    goal.set("Since", Clock::unixSeconds());
    server.push(20023, goal);
}

// Whether the goal of the outing is met; a stage without a goal counts as met. Kills are noted
// elsewhere, so only time and combos are judged here.
bool isGoalReached(GameServer& server, int combo)
{
    enum { HoldOut = 101, Combo = 102 };
    Value goal = outing(server)["Goal"];
    int sort = goal["TaskSortId"].toInt(), needed = goal["NeedNum"].toInt();
    constexpr int kRounded = 1; // the countdown on the screen ends up to a second early
    // A goal of 60 seconds is met from 59 seconds on.
    if (sort == HoldOut) return Clock::unixSeconds() - goal["Since"].toReal() >= needed - kRounded;
    // The success is stored, so a combo reached in an earlier street still counts at the last one,
    // where claimExtra() pays.
    if (sort == Combo && combo >= needed) goal.set("IsOk", true);
    return goal.isAbsent() || goal["IsOk"].toBool();
}
