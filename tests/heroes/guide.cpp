/*
 * Puts the newcomers' guide on a chosen lesson, touches the controls it points at and counts how
 * many steps it takes. CountingGuide replaces the sending of a step by two counters: its own steps
 * and the shared Common::step, from which the lesson goes on. A test calls lead() to set lesson
 * and step, opens a window, then calls point() for one control after another. Some tests also
 * check the requests that reach the server.
 */
#include "data/Identifiers.h"
#include "heroes/HeroesTest.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/Team.h"

#include <fmt/format.h>

/// Goes on by itself, and counts.
struct CountingGuide : NewGuide {
    void initialize() override {} // shows nothing by itself
    // Common::step has to advance together with the count, since lead() sets it once and the
    // touches after it go on from there.
    void sendNewGuideStep() override { ++steps, ++Common::step; }
    void changeLeader1() override { ++changes; }
    void changeLeader2() override { ++changes; }
    int steps = 0, changes = 0;
};

class HeroGuide : public HeroesTest
{
protected:
    void lead(int sort, int step)
    {
        // The slot empties when the guided window closes, so the next lesson gets a new guide.
        // Otherwise the old guide stays and just its numbers change.
        if (!Common::newGuideWin) {
            guide = make<CountingGuide>();
            main->root()->add(guide);
            Common::newGuideWin.set(guide);
        }
        Common::newGuideSortId = sort;
        Common::step = step;
        // A window may make steps while it opens, and these shall count from zero. The changes are
        // not reset.
        guide->steps = 0;
    }
    /// What the guide does with a touch on a control that its table names; gives the steps that this made.
    int point(const WindowSlot& window, const std::string& name)
    {
        int before = guide->steps;
        Node* target = window.window()->getUiButton(name);
        // The comma yields -1, which no expected count equals, so the comparison in the caller
        // fails as well.
        if (!target) return ADD_FAILURE() << name << " is nowhere", -1;
        Rect place = target->bounds(nullptr);
        Touch touch{.point = {place.x + place.width / 2, place.y + place.height / 2}};
        // The touch goes straight to the window's guideProcess, at the middle of the control: one
        // at 100, 40 of size 60 x 20 is touched at 130, 50.
        window.window()->guideProcess(&touch);
        settle();
        step(0.4);
        return guide->steps - before;
    }
    Ref<CountingGuide> guide;
};

TEST_F(HeroGuide, leadsThroughStrengtheningRecastingAndGems)
{
    enterTown();
    auto open = [&](int sort) {
        lead(sort, 1);
        openRoleWindow();
        settle();
        return guide->steps;
    };
    const auto& role = Common::roleWin;
    EXPECT_EQ(open(NewGuideSort::Strengthen), 1);
    EXPECT_EQ(point(role, "_weaponImg_1"), 1);
    EXPECT_EQ(point(role, "_btn_goStrengthenBt"), 1);
    Node* target = role.window()->getUiButton("_btn_strengthenBt");
    EXPECT_EQ(role.window()->getUiButton("breakNeedLv"), target) << "stays where it was";
    EXPECT_EQ(point(role, "_btn_strengthenBt"), 1);
    point(role, "closeBt");
    EXPECT_FALSE(role);
    EXPECT_FALSE(Common::newGuideWin) << "closes with the window";

    EXPECT_EQ(open(NewGuideSort::Recast), 2);
    EXPECT_EQ(point(role, "_btn_recastBt"), 2);
    EXPECT_EQ(point(role, "_recastBt"), 1);
    role.window()->closeWin();

    EXPECT_EQ(open(NewGuideSort::InsertStone), 2);
    EXPECT_EQ(point(role, "btn_goInsertStone"), 2);
    EXPECT_EQ(point(role, "img_addInsertStone1"), 2);
    peer->forget();
    EXPECT_EQ(point(role, "item"), 1);
    EXPECT_NE(sent(10118, 10118), "");
}

TEST_F(HeroGuide, leadsThroughSkillsAndCombos)
{
    enterTown();
    lead(NewGuideSort::UpSkill, 3);
    openSkillWindow();
    settle();
    const auto& skill = Common::skillWin;
    EXPECT_EQ(guide->steps, 1) << "the board stands";
    lead(NewGuideSort::UpSkill, 4);
    EXPECT_EQ(point(skill, "skill_8"), 2);
    EXPECT_EQ(skill.window()->getUiButton("breakImg"), find("skill_8"));
    EXPECT_EQ(point(skill, "upSkillBt"), 2);
    lead(NewGuideSort::ComboSkill, 1);
    EXPECT_EQ(point(skill, "frendSkillBt"), 2);
    EXPECT_EQ(point(skill, "firstSkill1"), 2);
    EXPECT_EQ(point(skill, "firstSkillLvUp"), 1);
    // The three touches before have moved the lesson from step 1 to 6, so it is set back.
    lead(NewGuideSort::ComboSkill, 1);
    EXPECT_EQ(point(skill, "heroHead_2"), 1);
    EXPECT_EQ(point(skill, "closeBt"), 1);
}

TEST_F(HeroGuide, leadsThroughTheLineUp)
{
    enterTown();
    lead(NewGuideSort::ChangeTeam, 3);
    openTeamWindow();
    settle();
    const auto& team = Common::teamWin;
    EXPECT_EQ(guide->steps, 1);
    peer->forget();
    EXPECT_EQ(point(team, "roleInfoBg2"), 2);
    step(1);
    EXPECT_EQ(point(team, "roleInfoBg4"), 1);
    EXPECT_EQ(sent(11600, 11699), "11600 12|0; 11600 14|2; ");
    lead(NewGuideSort::ChangeLeader, 3);
    EXPECT_EQ(point(team, "roleInfoBg1"), 1);
    EXPECT_EQ(guide->changes, 1);
    lead(NewGuideSort::ChangeLeader2, 1);
    EXPECT_EQ(point(team, "roleInfoBg2"), 1);
    // Hero 14 took the second place above, so the touch there makes him captain. The earlier
    // requests don't show again, as sent() has already handed them out.
    EXPECT_EQ(sent(11600, 11699), "11601 14; ");
}
