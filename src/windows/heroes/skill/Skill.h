#pragma once

#include "childclass/SkillClass.h"
#include "data/Windows.h"
#include "windows/heroes/HeroHeadItem.h"
#include "windows/heroes/skill/Combos.h"
#include "windows/heroes/skill/SkillPanel.h"
#include "windows/heroes/skill/SkillPoints.h"

/// The skill window: a board of skills for each hero, and his joint attacks with partners.
class Skill : public SkillClass
{
public:
    /// The class to show first, a skill to choose (0 = none), whether a finger points at the level-up button.
    Skill(int chooseRoleId, int chooseSkill, bool isShowfinger)
        : _chooseRoleId(chooseRoleId), _chooseSkill(chooseSkill), _isShowfinger(isShowfinger)
    {
    }

    void dataReceive(int code, const Value& body) override;
    void refreshData() override;
    void closeWin() override;
    bool isComplete() const { return isReady(); }
    /// Called when the player has looked at the new skills of a class.
    void clearNewSkill(int roleId);

    void changeHeroSkill() override;
    void changeFrendSkill() override;
    void studySkill() override { _panel.studySkill(); }
    void skillLvBreak() override { _panel.studySkill(); }
    void skillPointAdd() override { _points.askPrice(); }
    void payForSp() override { _points.payForSp(); }
    void frendSkillUp() override { _combos.frendSkillUp(); }
    void firstSkillLvUp() override;
    void chooseCombo(int slot) override { _combos.choose(slot); }
    void showMaterialWay(int number) override { _panel.showMaterialWay(number); }
    void closeMiniWin() override;
    void closeBoxes() override;
    void skillAddMoney() override;
    void skillAddGameMoney() override;
    void gotoRaidHero() override;
    void gotoShop() override;

    // For the parts
    RoleObj* hero() const { return _heroes.hero(); }
    void fetch(); ///< reads his skills
    void open(Container* box);
    void playEffect(const std::string& strip, Container* layer, Point at);
    void startGuide();
    void removeFinger();

    skill::SkillPanel _panel{*this};
    skill::SkillPoints _points{*this};
    skill::Combos _combos{*this};

private:
    void initialize() override;
    // Boards, one for each class: the icons stay there until the window closes
    void chooseHero(HeroHeadItem* row);
    void buildBoard(RoleObj* hero, const Value& state);
    void showBoard(int roleId);
    void refreshBoard(const Value& state);
    std::vector<SkillItem_Skill*> icons(int roleId) const;
    SkillItem_Skill* icon(int skillId) const; ///< null if the chosen hero has no such skill

    // The new-player guide (skill/SkillGuide.cpp)
    void setGuide();
    void showFinger();

    const int _chooseRoleId, _chooseSkill;
    const bool _isShowfinger;
    HeroColumn _heroes;
    Ref<Clip> _finger;
    int _guidedSkill = 0; ///< the skill that the guide points at
};

namespace Common
{
inline Slot<Skill> skillWin;
}
void openSkillWindow(int chooseRoleId = 1, int chooseSkill = 0, bool isShowfinger = false);
