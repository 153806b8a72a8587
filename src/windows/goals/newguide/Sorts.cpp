/*
 * Finds the way a lesson begins and ends by a linear search through a constant table of
 * exceptions; a sort without a row gets one shared default.
 */
#include "windows/goals/newguide/Sorts.h"

#include "data/NewGuideSort.h"

#include <algorithm>
#include <iterator>

using namespace NewGuideSort;

// Only what differs is named, the rest keeps the defaults of GuideSortRow: BreakUpEquip still
// starts as Plain and saves.
constexpr GuideSortRow kSorts[] = {
    {.sort = Battle, .start = GuideSortRow::Battle},
    {.sort = BattlePart2, .start = GuideSortRow::Battle},
    {.sort = BattlePart3, .start = GuideSortRow::Battle},
    {.sort = BattlePart4, .start = GuideSortRow::Battle},
    {.sort = BattlePart5, .start = GuideSortRow::Battle},
    {.sort = BreakUpEquip, .closesWindows = false},
    {.sort = BreakUpSkill, .start = GuideSortRow::AfterSkills, .closesWindows = false},
    {.sort = StrengthenRing, .start = GuideSortRow::Unseen},
    {.sort = Pet, .start = GuideSortRow::Silent},
    {.sort = Recast, .opensBar = true},
    {.sort = OpenTower, .opensBar = true},
    {.sort = InsertStone, .opensBar = true},
    {.sort = Feed, .opensBar = true},
    {.sort = Force, .opensBar = true},
    {.sort = PetStore, .opensBar = true},
    {.sort = Magic, .opensBar = true},
    {.sort = ChangeLeader, .stays = true},
    {.sort = Jump, .saves = false},
    {.sort = Task1, .saves = false},
    {.sort = Task2, .saves = false},
};

const GuideSortRow& guideSort(int sort)
{
    // Static, because a reference to it is returned. Its sort is 0, whatever number was asked for.
    static constexpr GuideSortRow kUsual{0};
    auto row = std::ranges::find(kSorts, sort, &GuideSortRow::sort);
    return row == std::end(kSorts) ? kUsual : *row;
}
