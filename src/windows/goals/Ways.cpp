/*
 * Builds the lists of ways in which the player can get what he lacks. The functions for each kind
 * of goods pick the ways, and way() reads the row of each and marks it as open if that can be told
 * without the server. Where the reply says whether a way is open, its value is set afterwards and
 * replaces that mark. The order in which the ways are added is the order of the list.
 */
#include "windows/goals/Ways.h"

#include "data/Common.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "windows/goals/Guide.h"

using namespace GuideType;

// The town's buttons that have to be there for some of the ways.
enum TownButton { AchieveButton = 7, ShopButton = 12, GuildButton = 13, DailyButton = 21 };

// Covers the ways that need no answer from the server: some are open for everybody, others once
// the town has their button. The guild's dare also needs a guild. For the rest, false means only
// that way() leaves `IsOpen` as it is.
static bool isAlwaysOpen(int way)
{
    switch (way) {
    case TYPE_10_GOLD_TREE:
    case TYPE_14_ACTIVITY:
    case TYPE_15_STORE:
        return true;
    case TYPE_7_RAID_TEAM:
        return isHaveButton(GuildButton);
    case TYPE_11_GUILD_DARE:
        return Common::userGuildId > 0 && isHaveButton(GuildButton);
    case TYPE_12_TASK:
        return isHaveButton(DailyButton);
    case TYPE_13_ACHIEVEMENT:
        return isHaveButton(AchieveButton);
    case TYPE_16_GAME_SHOP:
        return isHaveButton(ShopButton);
    default:
        return false;
    }
}

static Value way(int id)
{
    Value row = SQLite::rowById("SELECT * FROM gameguide WHERE ID = :id", id);
    if (isAlwaysOpen(id)) row.set("IsOpen", true);
    return row;
}

/// Adds a way for each stage, with the name of its street. Leaves out stages without a street.
static void addStages(const Value& ways, int id, const Value& stages)
{
    for (const Value& stage : stages) {
        Value street = streetRow(stage["StreetId"].toInt());
        if (!street.isRecord()) continue;
        Value row = way(id);
        row.set("Info", street["StreetName"]);
        row.set("ChapterId", street["ChapterId"]);
        row.set("StreetId", stage["StreetId"]);
        row.set("IsOpen", stage["IsOpen"]);
        ways.push(row);
    }
}

Value waysToGoods(const Value& reply)
{
    // The chapter in the reply, and the way that leads there: chapter 9 adds TYPE_3_RAID_SKILL.
    // Chapters that aren't listed here add nothing.
    constexpr std::pair<int, int> kDungeons[] = {
        {9, TYPE_3_RAID_SKILL}, {22, TYPE_4_RAID_MATERIAL}, {8, TYPE_5_RAID_GOLD}, {27, TYPE_7_RAID_TEAM}};
    Value ways = Value::list();
    if (reply["IsShop"].toBool()) ways.push(way(TYPE_16_GAME_SHOP));
    for (const Value& dungeon : reply["ChapterIdList"])
        for (auto [chapter, id] : kDungeons)
            if (dungeon["ChapterId"].toInt() == chapter) {
                ways.push(way(id));
                // Without a value in the reply the one from way() stays, so for chapter 27 the
                // guild's button decides.
                if (dungeon.has("IsOpen")) ways.back().set("IsOpen", dungeon["IsOpen"]);
            }
    addStages(ways, TYPE_2_ELITE_MAP, reply["StreetId__EliteList"]);
    addStages(ways, TYPE_1_NORMAL_MAP, reply["StreedIdList"]);
    if (!reply["MazeIdList"].empty()) {
        ways.push(way(TYPE_9_MAZE));
        // All mazes share a single way, and the first one decides whether it is open.
        ways.back().set("IsOpen", reply["MazeIdList"][0]["IsOpen"]);
    }
    return ways;
}

Value waysToGold(const Value& reply)
{
    Value run = way(TYPE_5_RAID_GOLD);
    run.set("IsOpen", reply["IsOpenFB"]);
    return Value::list({way(TYPE_10_GOLD_TREE), run, way(TYPE_11_GUILD_DARE), way(TYPE_12_TASK)});
}

Value waysToCrystals(const Value& reply)
{
    int chapter = reply["MaxChapterId"].toInt();
    Value elite = way(TYPE_2_ELITE_MAP);
    elite.set("ChapterId", chapter);
    elite.set("StreetId", 0);
    // With 3 as the highest chapter, the way leads to chapter 3 and is open; with 0 it is listed
    // but closed.
    elite.set("IsOpen", chapter > 0);
    return Value::list({way(TYPE_15_STORE), elite, way(TYPE_13_ACHIEVEMENT), way(TYPE_14_ACTIVITY)});
}

Value waysToGems(const Value&) { return Value::list({way(TYPE_6_BABLE)}); }
