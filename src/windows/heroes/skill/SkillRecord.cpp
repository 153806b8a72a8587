/*
 * Reads the level table and derives from a skill's record how its icon looks and which row its
 * next step needs. lookUpSkill() copies the needs into the record itself and lookOf() judges by
 * those copies, so the look-up comes first; nextStep() uses only Lv and IsUp.
 */
#include "windows/heroes/skill/SkillRecord.h"

#include "data/SQLite.h"

#include <algorithm>

Value skillRow(int skillId, int lv, int isUp)
{
    return SQLite::query("SELECT * FROM skillup WHERE SkillId = :id AND Lv = :lv AND IsUp = :isUp LIMIT 1",
                         SqlParameter::record({{"id", skillId}, {"lv", lv}, {"isUp", isUp}}))[0];
}

static void take(const Value& skill, const Value& row, std::initializer_list<const char*> keys)
{
    for (const char* key : keys)
        if (row.isRecord()) skill.set(key, row[key]);
}

void lookUpSkill(const Value& skill)
{
    int id = skill["SkillId"].toInt(), lv = std::clamp(skill["Lv"].toInt(), 1, 100), isUp = skill["IsUp"].toBool();
    take(skill, skillRow(id, lv, isUp), {"NeedLv", "NeedSp", "NeedGameMoney", "AbilityInfo"});
    // Overwrites two of the values just copied: at level 7 the ability text and NeedSp are those
    // of row 7, the hero level and gold those of row 8.
    if (!isUp && lv < kHighestSkillLv) take(skill, skillRow(id, lv + 1, 0), {"NeedLv", "NeedGameMoney"});
}

SkillLook lookOf(const Value& skill, int gold)
{
    int lv = skill["Lv"].toInt();
    bool isReady = skill["NowRoleLv"].toInt() >= skill["NeedLv"].toInt();
    if (lv == 0) return {.isDark = !isReady, .badge = isReady ? SkillLook::Level : SkillLook::None};
    if (skill["IsUp"].toBool()) return {.badge = SkillLook::Breakthrough};
    bool canRise = isReady && lv != kHighestSkillLv && skill["NeedGameMoney"].toInt() <= gold;
    return {.color = canRise ? SkillLook::kReady : SkillLook::kNotReady};
}

SkillStep nextStep(const Value& skill)
{
    int lv = skill["Lv"].toInt();
    if (skill["IsUp"].toBool()) return {.lv = std::min(lv, kHighestSkillLv)};
    if (lv >= kHighestSkillLv) return {.lv = kHighestSkillLv, .isHighest = true};
    // From level 7 this gives row 8 with isUp 0, from level 4 row 5 with isUp 1. Once that
    // breakthrough waits, the first case gives row 5 with isUp 0.
    return {.lv = lv + 1, .isUp = (lv + 1) % kBreakthroughs == 0};
}
