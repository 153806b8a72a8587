// What the new-player guide shows in the skill window.
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "kit/assets/EffectTexture.h"
#include "kit/GuideRows.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/skill/Skill.h"

using namespace NewGuideSort;

void Skill::setGuide()
{
    constexpr Point kOntoBreakthrough{40, 40}; // beside the skill that was pointed at before
    auto choose = [this](int id) {
        if (SkillItem_Skill* skill = icon(id)) _panel.chooseSkill(skill);
    };
    auto level = [this] {
        tellGuide("touch"); // some rows end with the touch, others when the level is requested
        studySkill();
        tellGuide("level");
    };
    auto chooseFirst = [this] {
        open(_frendNeedBox);
        _combos.choose(1);
    };
    setGuideRows(this, {
                           {"skill_", choose, [this](int id) { return icon(_guidedSkill = id); }},
                           {"breakImg", [=, this] { choose(_guidedSkill); }, [this](int) { return icon(_guidedSkill); },
                            kOntoBreakthrough},
                           {"upSkillBt", level},
                           {"heroHead_", [this](int role) { chooseHero(_heroes.row(role)); },
                            [this](int role) { return _heroes.row(role); }},
                           {"firstSkill1", chooseFirst},
                           {"lockimg2", [this] { _combos.unlock(2); },
                            [this](int) { return _frendSkillBox->child("lockimg2"); }},
                       });
}

/// Starts the lesson about breakthroughs, or brings it to the top if it is running.
void Skill::startGuide()
{
    if (Common::newGuideSortId != BreakUpSkill) return;
    if (!Common::newGuideWin) Common::step = 1;
    setNewGuideWindowTop();
}

// The finger that points at the level-up button until it is pressed --------------------------------------------

void Skill::showFinger()
{
    EffectMovie::buildEffectByName(this, "fingerclick", [this](Ref<EffectMovie> finger) {
        removeFinger();
        finger->setFps(std::max(finger->frameCount(), 1));
        finger->setTouchable(false);
        playClip(_heroSkillBox, finger,
                 {_upSkillBt->x() + _upSkillBt->width() / 2, _upSkillBt->y() + _upSkillBt->height() / 2},
                 {.loop = true});
        _finger = finger;
    });
}

void Skill::removeFinger()
{
    if (_finger) _finger->removeFromParent(true);
    _finger = nullptr;
}
