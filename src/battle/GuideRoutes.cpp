/*
 * Turns a touch on one of the battle's buttons into a named route for touchSkill, chosen by the
 * button and by the guide that is running. A touch for which no row fits goes nowhere.
 */
#include "battle/Battle.h"
#include "data/Common.h"
#include "data/Identifiers.h"

constexpr int kAny = 0; ///< in every guide

// Where the guide's touches on the battle's buttons go.
struct GuideRoute {
    const char* button;
    int sort;
    const char* route;
};
constexpr GuideRoute kGuideRoutes[] = {
    {"skillBt1", kAny, "touchSkillBt1"},
    {"skillBt2", NewGuideSort::Battle, "touchSkillBt2"},
    {"skillBt2", NewGuideSort::BattlePart2, "touchSkillBt2ByPart2"},
    {"skillBt2", NewGuideSort::BattlePart5, "touchSkillBt2ByPart2"},
    {"skillBt2", NewGuideSort::BattlePart4, "touchSkillBt2ByPart3"},
    {"skillBt2", NewGuideSort::Battle_1, "touchSkillBt2ByBattle_1"},
    {"skillBt2", NewGuideSort::Battle_2, "touchSkillBt2ByBattle_2"},
    {"skillBt2", NewGuideSort::Battle_3, "touchSkillBt2ByBattle_3"},
    {"skillBt3", kAny, "touchSkillBt3ByBattle_3"},
    {"skillBt4", kAny, "touchSkillBt4"},
    {"skillBt5", kAny, "touchSkillBt5"},
    {"firendSkillBt", kAny, "touchFriedSkill"},
};

void Battle::guideTouched(const MyButton& button, const Touch& touch)
{
    // The loop goes on after a match, so for one button the rows must exclude each other: a kAny
    // row beside a row for one guide would handle the same touch twice.
    for (const GuideRoute& entry : kGuideRoutes)
        if (button.name() == entry.button && (entry.sort == kAny || entry.sort == Common::newGuideSortId))
            touchSkill(entry.route, &touch);
}
