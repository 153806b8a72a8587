#pragma once

#include "windows/heroes/skill/SkillItem_Skill.h"

#include <array>

class Skill;

namespace skill
{

struct Lack;

/// The chosen skill: what it does, what the next level costs, and the button for that.
class SkillPanel
{
public:
    explicit SkillPanel(Skill& window) : _window(window) {}
    void start();

    void chooseSkill(SkillItem_Skill* icon);
    void chooseAgain() ///< call it when its record has changed
    {
        if (_chosen) chooseSkill(_chosen.get());
    }
    void clear();     ///< afterwards nothing is chosen
    void markPrice(); ///< red if the player has too little gold
    void studySkill(bool paysForPoints = false);
    void forgetEffects() { _isLevelUpPending = _isBreakPending = false; }
    void showMaterialWay(int number); ///< from 1

    int skillId() const { return _chosen ? _chosen->_data["SkillId"].toInt() : 0; } ///< 0: nothing is chosen
    bool isWaiting() const { return _current["IsUp"].toBool(); } ///< whether the next step is a breakthrough

private:
    void playEffects();
    void showVipLocked(const Value& skill);
    void showNeedLv(int lv, int has);
    void showStep(const Value& skill);
    void askMaterials(const Value& skill);
    void showMaterials();
    void answered(const Lack& lack, const Value& status);

    Skill& _window;
    Weak<SkillItem_Skill> _chosen;
    Value _current;   ///< the skill that the buttons are for
    Value _materials; ///< for the breakthrough
    std::array<Ref<Label>, 2> _materialNums;
    struct {
        int gold = 0, points = 0;
    } _cost; ///< of the next level, as shown
    bool _isLevelUpPending = false, _isBreakPending = false;
};

} // namespace skill
