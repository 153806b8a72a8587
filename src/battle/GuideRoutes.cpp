#include "battle/Battle.h"
#include "data/Common.h"

// Where the guide's touches on the battle's buttons go; sort 0 = in every guide.
struct GuideRoute {
    const char* button;
    int sort;
    const char* route;
};
constexpr GuideRoute kGuideRoutes[] = {
    {"skillBt1", 0, "touchSkillBt1"},
    {"skillBt2", 1, "touchSkillBt2"},
    {"skillBt2", 15, "touchSkillBt2ByPart2"},
    {"skillBt2", 33, "touchSkillBt2ByPart2"},
    {"skillBt2", 32, "touchSkillBt2ByPart3"},
    {"skillBt2", 41, "touchSkillBt2ByBattle_1"},
    {"skillBt2", 42, "touchSkillBt2ByBattle_2"},
    {"skillBt2", 48, "touchSkillBt2ByBattle_3"},
    {"skillBt3", 0, "touchSkillBt3ByBattle_3"},
    {"skillBt4", 0, "touchSkillBt4"},
    {"skillBt5", 0, "touchSkillBt5"},
    {"firendSkillBt", 0, "touchFriedSkill"},
};

void Battle::guideTouched(const MyButton& button, const Touch& touch)
{
    for (const GuideRoute& entry : kGuideRoutes)
        if (button.name() == entry.button && (!entry.sort || entry.sort == Common::newGuideSortId))
            touchSkill(entry.route, &touch);
}
