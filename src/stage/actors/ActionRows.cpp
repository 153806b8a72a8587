/*
 * Turns database records into ActionRow lists and cuts the matching pictures out of an atlas. A
 * name is looked up in a cache first; on a miss its records are loaded, converted by means of the
 * column tables and joined with the place of their picture. The lists then stay in static caches,
 * so callers may keep references and pointers to them.
 */
#include "stage/actors/ActionRows.h"

#include "data/SQLite.h"
#include "platform/base/Log.h"

#include <unordered_map>

namespace
{

// Pairs a column name with a pointer to the member it fills, so that one loop for each value type
// reads a whole row. A new column needs a member in ActionRow and an entry in the table of its
// type.
template <class T> struct Column {
    const char* name;
    T ActionRow::*field;
};

constexpr Column<int> kNumbers[] = {
    {"PicId", &ActionRow::picId},
    {"Time", &ActionRow::time},
    {"LoopBegin", &ActionRow::loopBegin},
    {"LoopEnd", &ActionRow::loopEnd},
    {"LoopNum", &ActionRow::loopNum},
    {"MoveX", &ActionRow::moveX},
    {"MoveY", &ActionRow::moveY},
    {"AtkPer", &ActionRow::atkPer},
    {"HitLeft", &ActionRow::hitLeft},
    {"HitRight", &ActionRow::hitRight},
    {"HitHeight", &ActionRow::hitHeight},
    {"HitStand", &ActionRow::hitStand},
    {"HitBack", &ActionRow::hitBack},
    {"HitFloat", &ActionRow::hitFloat},
    {"DizzyTime", &ActionRow::dizzyTime},
    {"SkillId", &ActionRow::skillId},
    {"PicId1", &ActionRow::picId1},
    {"MoveX1", &ActionRow::moveX1},
    {"MoveY1", &ActionRow::moveY1},
    {"ArrowSort", &ActionRow::arrowSort},
    {"ActionSkillType", &ActionRow::actionSkillType},
};
constexpr Column<double> kReals[] = {
    {"Kf_Angle", &ActionRow::kfAngle},
    {"DizzyRate", &ActionRow::dizzyRate},
    {"ArrowSpeed", &ActionRow::arrowSpeed},
    {"Skill_Angle", &ActionRow::skillAngle},
};
constexpr Column<bool> kFlags[] = {
    {"IsReverse", &ActionRow::isReverse},
    {"IsAtk", &ActionRow::isAtk},
    {"IsHitDown", &ActionRow::isHitDown},
    {"IsJudder", &ActionRow::isJudder},
    {"IsSkill", &ActionRow::isSkill},
    {"IsArrow", &ActionRow::isArrow},
    {"IsHinder", &ActionRow::isHinder},
    {"IsNotBreak", &ActionRow::isNotBreak},
    {"IsAir", &ActionRow::isAir},
    {"IsAllowScaleX", &ActionRow::isAllowScaleX},
    {"IsAutoScaleX", &ActionRow::isAutoScaleX},
    {"IsCameraMove", &ActionRow::isCameraMove},
};
constexpr Column<std::string> kTexts[] = {
    {"HitSound", &ActionRow::hitSound},
    {"Kf", &ActionRow::kf},
    {"BearSound", &ActionRow::bearSound},
    {"Ef", &ActionRow::ef},
    {"Bf", &ActionRow::bf},
    {"BombSound", &ActionRow::bombSound},
};

ActionRow readRow(const Value& record)
{
    ActionRow row;
    for (const auto& column : kNumbers) row.*column.field = record[column.name].toInt();
    for (const auto& column : kReals) row.*column.field = record[column.name].toReal();
    // A flag is set by exactly 1; any other number counts as false.
    for (const auto& column : kFlags) row.*column.field = record[column.name].toInt() == 1;
    for (const auto& column : kTexts) row.*column.field = record[column.name].toText();

    // This needs row.picId, so it has to come after the loop over kNumbers.
    Value picture = SQLite::getPicVoById(row.picId);
    row.x = picture["X"].toInt();
    row.y = picture["Y"].toInt();
    row.w = picture["Width"].toInt();
    row.h = picture["Height"].toInt();
    row.px = picture["Px"].toInt();
    row.py = picture["Py"].toInt();
    return row;
}

using Cache = std::unordered_map<std::string, ActionRows>;

// An empty result is cached too, so a name without rows isn't queried again.
const ActionRows& cachedRows(Cache& cache, const std::string& name, Value (*load)(const std::string&))
{
    if (auto known = cache.find(name); known != cache.end()) return known->second;
    ActionRows rows;
    for (const Value& record : load(name)) rows.push_back(readRow(record));
    // Rehashing an unordered_map leaves references to its elements valid, so lists returned before
    // survive this insertion.
    return cache[name] = std::move(rows);
}

} // namespace

const ActionRows& actionRows(const std::string& name)
{
    static Cache cache;
    return cachedRows(cache, name, SQLite::getActionListByName);
}

const ActionRows& effectRows(const std::string& name)
{
    // Separate from the cache of actionRows, because the same name may stand for different rows in
    // the two tables.
    static Cache cache;
    const ActionRows& rows = cachedRows(cache, name, SQLite::getActionSkillListByName);
    // An empty name is passed over in silence; it means that no effect was asked for.
    if (rows.empty() && !name.empty()) logOnce("No effect has the name " + name);
    return rows;
}

Rect pictureRect(int picId)
{
    Value picture = SQLite::getPicVoById(picId);
    return {picture["X"].toReal(), picture["Y"].toReal(), picture["Width"].toReal(), picture["Height"].toReal()};
}

std::vector<Ref<Texture>> cutFrames(const Texture* atlas, const ActionRows& rows)
{
    std::vector<Ref<Texture>> frames;
    // Frame i belongs to row i, so the order must be kept: HeroClip uses one index for both.
    for (const ActionRow& row : rows) frames.push_back(atlas->region(row.rect()));
    return frames;
}
