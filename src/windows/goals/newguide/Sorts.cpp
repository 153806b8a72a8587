#include "windows/goals/newguide/Sorts.h"

#include "data/Identifiers.h"

#include <algorithm>
#include <iterator>

namespace Lesson = NewGuideSort;

constexpr GuideSortRow kSorts[] = {
    {.sort = Lesson::Battle, .start = GuideSortRow::Battle},
    {.sort = Lesson::BattlePart2, .start = GuideSortRow::Battle},
    {.sort = Lesson::BattlePart3, .start = GuideSortRow::Battle},
    {.sort = Lesson::BattlePart4, .start = GuideSortRow::Battle},
    {.sort = Lesson::BattlePart5, .start = GuideSortRow::Battle},
    {.sort = Lesson::BreakUpEquip, .closesWindows = false},
    {.sort = Lesson::BreakUpSkill, .start = GuideSortRow::AfterSkills, .closesWindows = false},
    {.sort = Lesson::StrengthenRing, .start = GuideSortRow::Unseen},
    {.sort = Lesson::Pet, .start = GuideSortRow::Silent},
    {.sort = Lesson::Recast, .opensBar = true},
    {.sort = Lesson::OpenTower, .opensBar = true},
    {.sort = Lesson::InsertStone, .opensBar = true},
    {.sort = Lesson::Feed, .opensBar = true},
    {.sort = Lesson::Force, .opensBar = true},
    {.sort = Lesson::PetStore, .opensBar = true},
    {.sort = Lesson::Magic, .opensBar = true},
    {.sort = Lesson::ChangeLeader, .stays = true},
    {.sort = Lesson::SkillRaid, .bringsBarBack = false},
    {.sort = Lesson::Jump, .saves = false},
    {.sort = Lesson::Task1, .saves = false},
    {.sort = Lesson::Task2, .saves = false},
};

const GuideSortRow& guideSort(int sort)
{
    static constexpr GuideSortRow kUsual{0};
    auto row = std::ranges::find(kSorts, sort, &GuideSortRow::sort);
    return row == std::end(kSorts) ? kUsual : *row;
}
