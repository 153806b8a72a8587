#include "kit/GuideSteps.h"

#include "data/NewGuideSort.h"
#include "data/SQLite.h"

#include <algorithm>
#include <iterator>

using namespace NewGuideSort;

/// What ends a row, by its number. Those that aren't here end when their story is said, their control has been touched
/// or, for a tip alone, the screen; and at once when they show nothing.
constexpr struct {
    int sort, step;
    std::string_view until;
    int casts = 0;
} kEnds[] = {
    // The first guide: the fight, then the town
    {Battle, 5, "met"},
    {Battle, 7, "jumped"},
    {Battle, 9, "begun"},
    {Battle, 10, "struck"},
    {Battle, 11, "won"},
    {Battle, 19, "spawned"},
    {Battle, 22, "ended", 15},
    {Battle, 23, "rested", 35},
    {Battle, 24, "cast", 33},
    {Battle, 25, "won"},
    {Battle, 28, "arrived"},
    {Battle, 29, "spawned"},
    {Battle, 31, "spawned"},
    {Battle, 36, "blow", 15},
    {Battle, 38, "combined"},
    {Battle, 40, "report"},
    {Battle, 41, "street"},
    {Battle, 42, "talk"},
    {Battle, 45, "flown"},
    {Battle, 46, "said"},
    {Battle, 47, "named"},
    {Battle, 49, "closed"},
    // The map, dungeons, the tower
    {OpenBigMap, 1, "normalList"},
    {OpenBigMap, 2, "normalBox"},
    {ExpRaid, 1, "flown"},
    {ExpRaid, 2, "listed"},
    {SkillRaid, 1, "listed"},
    {EquipRaid, 1, "listed"},
    {MoneyRaid, 1, "listed"},
    {OpenMasterMap, 1, "flown"},
    {OpenMasterMap, 2, "ready"},
    {OpenMasterMap, 4, "firstChapter"},
    {OpenMasterMap, 7, "eliteBox"},
    {OpenTower, 1, "flown"},
    {OpenTower, 4, "ready"},
    // Skills
    {StudySkill, 3, "board"},
    {StudySkill, 4, "chosen"},
    {StudySkill, 7, "level"},
    {StudySkill, 9, "level"},
    {UpSkill, 3, "board"},
    {UpSkill, 4, "chosen"},
    {UpSkill, 7, "level"},
    {UpSkillRole2, 3, "board"},
    {UpSkillRole2, 5, "board"},
    {UpSkillRole2, 6, "chosen"},
    {UpSkillRole2, 9, "level"},
    {UpSkillRole2, 11, "level"},
    {UpSkillRole2Part2, 2, "board"},
    {UpSkillRole2Part2, 4, "chosen"},
    {UpSkillRole2Part2, 7, "pushed"},
    {UpSkillRole2Part2, 8, "chosen"},
    {UpSkillRole2Part2, 12, "pushed"},
    {UpSkillRole2Part2, 13, "chosen"},
    {UpSkillRole2Part2, 17, "pushed"},
    {UpSkill2, 3, "board"},
    {UpSkill2, 4, "chosen"},
    {UpSkill2, 7, "level"},
    {ComboSkill, 2, "flown"},
    {ComboSkill, 4, "board"},
    // Equipment
    {Strengthen, 2, "opened"},
    {StrengthenFiveTime, 2, "opened"},
    {StrengthenArmor, 1, "opened"},
    {StrengthenArmor, 4, "previewed"},
    {StrengthenRing, 1, "opened"},
    {Recast, 1, "flown"},
    {Recast, 2, "opened"},
    {InsertStone, 1, "flown"},
    {InsertStone, 2, "opened"},
    // The line-up
    {ChangeTeam, 3, "drawn"},
    {ChangeLeader, 2, "drawn"},
    {ClickTeam, 2, "drawn"},
    // What makes the whole team stronger
    {Card, 1, "flown"},
    {Card, 2, "ready"},
    {Feed, 1, "flown"},
    {Feed, 5, "ready"},
    {Force, 1, "flown"},
    {Force, 5, "ready"},
    {PetStore, 1, "flown"},
    {PetStore, 3, "ready"},
    {Pet, 2, "ready"},
    {Pet, 4, "upgrade"},
    {Magic, 1, "flown"},
    {Magic, 5, "ready"},
    // Others
    {Achieve, 3, "achievements"},
    {MoneyTree, 2, "info"},
    {Pvp, 1, "flown"},
    {Tressure, 3, "shown"},
    {Tressure, 5, "shown"},
    // Fights that only teach
    {BattlePart2, 2, "spawned"},
    {BattlePart2, 3, "begun"},
    {BattlePart2, 4, "cast"},
    {BattlePart2, 6, "won"},
    {BattlePart2, 8, "spawned"},
    {BattlePart2, 10, "cast"},
    {BattlePart2, 14, "rewarded"},
    {BattlePart3, 2, "begun"},
    {BattlePart3, 4, "blow", 15},
    {BattlePart3, 7, "combined"},
    {BattlePart3, 12, "closeUp"},
    {BattlePart4, 2, "spawned"},
    {BattlePart4, 4, "cast"},
    {BattlePart4, 6, "rewarded"},
    {BattlePart5, 2, "spawned"},
    {BattlePart5, 4, "cast"},
    {BattlePart5, 7, "cast"},
    {BattlePart5, 10, "rewarded"},
    // In fights: a new skill
    {Battle_1, 1, "flown"},
    {Battle_1, 4, "cast", 25},
    {Battle_1, 5, "ended", 25},
    {Battle_1, 6, "ended", 15},
    {Battle_1, 8, "rested", 35},
    {Battle_1, 10, "cast", 33},
    {Battle_2, 1, "flown"},
    {Battle_2, 4, "cast", 25},
    {Battle_2, 5, "ended", 25},
    {Battle_2, 6, "cast", 27},
    {Battle_3, 1, "flown"},
    {Battle_3, 4, "cast", 34},
    {Battle_3, 5, "ended", 34},
    {Battle_3, 6, "cast", 25},
};

constexpr struct {
    int sort, from, to;
    std::string_view name;
} kLessons[] = {
    {Battle, 1, 6, "walk"},         {Battle, 7, 8, "jump"},        {Battle, 9, 18, "attack"},
    {Battle, 19, 24, "skills"},     {Battle, 25, 26, "free"},      {Battle, 27, 30, "boss"},
    {Battle, 31, 35, "partners"},   {Battle, 36, 39, "combo"},     {Battle, 41, 44, "gate"},
    {Battle, 45, 45, "town"},       {Battle, 46, 46, "road"},      {Battle, 47, 52, "town"},
    {BattlePart2, 1, 12, "skills"}, {BattlePart2, 13, 14, "free"}, {SkillRaid, 5, 6, "trial"},
    {ComboSkill, 1, 1, "menu"},
};

static std::string_view usualEnd(const Value& row)
{
    if (row["IsShowStory"].toInt() == 1) return "said";
    if (!row["ControlName"].toText().empty()) return "touch";
    if (row["IsShowTipk"].toInt() == 1) return "tap";
    return row["NextStep"].toInt() > 0 ? "at once" : "";
}

GuideStep guideStep(int sort, int step)
{
    Value row = SQLite::query("SELECT NextStep, ControlName, IsShowStory, IsShowTipk FROM newguide "
                              "WHERE NewGuideSortId = :sort AND Step = :step",
                              SqlParameter::record({{"sort", sort}, {"step", step}}))[0];
    if (!row.isRecord()) return {};
    GuideStep found{.until = usualEnd(row)};
    for (const auto& lesson : kLessons)
        if (lesson.sort == sort && lesson.from <= step && step <= lesson.to) found.lesson = lesson.name;
    auto end = std::ranges::find_if(kEnds, [&](const auto& end) { return end.sort == sort && end.step == step; });
    if (end != std::end(kEnds)) found.until = end->until, found.casts = end->casts;
    return found;
}

int stepUntil(int sort, std::string_view event)
{
    auto end = std::ranges::find_if(kEnds, [&](const auto& end) { return end.sort == sort && end.until == event; });
    return end == std::end(kEnds) ? 0 : end->step;
}
