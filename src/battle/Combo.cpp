/*
 * Runs the combo in which the leader calls team mates to strike with him. firendSkill() starts it
 * from the button and goes on with nextBatter() after a delay; changeParAction() brings a partner
 * to the leader's side, and partnerMoveEnded() releases him. Both the delayed call and the release
 * ask checkEnd(), which closes the combo once _isCalling is off and nobody on the player's side
 * has _isComboSkill set. Those flags therefore have to be cleared before it is asked.
 */
#include "battle/Combo.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "battle/Kinds.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"
#include "kit/assets/Pictures.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"

#include <fmt/format.h>

namespace battle
{

constexpr const char* kDark = "blackBg";

static bool isTaught()
{
    return Common::newGuideSortId == NewGuideSort::Battle || Common::newGuideSortId == NewGuideSort::BattlePart3;
}

void Combo::start()
{
    listen(_battle._showFriendTimer.get(), "timer", &_battle, [this] {
        _battle._showFriendTimer->stop();
        bool stays = Common::newGuideSortId == NewGuideSort::BattlePart3 || isLesson("combo");
        if (!stays) _battle.changeFirendButton(false);
    });
}

// The button --------------------------------------------------------------------------------------------------------

void Combo::changeFirendButton(bool isEnabled, int roleId)
{
    constexpr int kListLv = 6;
    if (!_battle._firendSkillBt) return;
    MyButton& button = *_battle._firendSkillBt;
    if (!isGuided() && !Common::battlebuttonList.has("firendSkillBt")) return button.setVisible(false);
    // std::exchange stores the role whatever the result; the button is redrawn when the role or
    // the visibility differs.
    bool isNew = std::exchange(_shownRole, roleId) != roleId || button.visible() != isEnabled;
    if (!isNew) return; // every action of the leader asks
    button.setIcon(make<Image>(commonPicture(fmt::format("smallHead{}", roleId))), {0, 2}, {0, 2});
    button.setVisible(isEnabled);
    bool glows = isEnabled || getHighestLv()["Lv"].toInt() < kListLv;
    if (glows)
        button.setMovCommon("tpeffect");
    else
        button.clearLoopMovie();
    _battle._doublehit2->setVisible(!glows && !Common::fight->isArena && !Common::fight->isDuel);
}

void Combo::firendSkill()
{
    constexpr auto kLock = 5s;
    Ref<HeroClip> leader = _battle._myHero.get();
    if (_battle.jobs->duel.isBetweenBouts() || !leader || !leader->_isStartBatter) return;
    Value row = leader->_nextBattleSkill;
    changeFirendButton(false, row["Auto_RoleId1"].toInt());
    // Set before startBatter(), so that a partner who finishes before the delayed call can't end
    // the combo through checkEnd().
    _isCalling = true;
    leader->startBatter();
    leader->_isStartBatter = false;
    _battle.isInBatterCd = true;
    // Locks the next combo for 5 s; isNeedArmy() can lift this earlier.
    _lock = after(&_battle, kLock, [this] { _battle.isInBatterCd = false; });
    // The leader is looked up again, as he may have changed or gone in the meantime. _isCalling
    // falls after nextBatter(), and the checkEnd() that follows catches the case that all partners
    // are already done.
    after(&_battle, Ms(row["Auto_Time1"].toInt()), [this] {
        if (HeroClip* leader = _battle._myHero.get()) leader->nextBatter();
        _isCalling = false;
        checkEnd();
    });
    _battle.showComboEffect(fmt::format("bigSkillName{}", leader->_roleId), Common::screenWidth / 2,
                            Common::screenHeight / 2);
    changeFirendButton(false, row["Auto_RoleId2"].toInt());
    _battle._firendSkillBt->setMovCommon("skilleffect");
    Common::mainUIWin->useSp();
}

// The partners ------------------------------------------------------------------------------------------------------

HeroClip* Combo::partner(int role, int pos) const
{
    HeroClip* found = nullptr;
    for (HeroClip* army : _battle._myArmyArr) {
        // Whoever is already in a combo is passed over, so nobody is called twice at a time. If
        // several match, the last in the list is taken.
        bool isFree = _battle._myHero != army && !army->_isDead && !army->_isComboSkill;
        if (isFree && army->_roleId == role && army->_position == pos) found = army;
    }
    return found;
}

int Combo::isNeedArmySkill(int role, int pos) const { return partner(role, pos) ? Ready : Missing; }

/// One who is there but has not learned it lifts the lock on the next combo.
int Combo::isNeedArmy(int role, int pos) const
{
    HeroClip* leader = _battle._myHero.get();
    if (!leader || !partner(role, pos)) return Missing;
    if (leader->_batterSkillRole.has(std::to_string(role)) || isTaught()) return Ready;
    // Asking has an effect here. The timer goes along with the flag, or it would fire later and
    // lift the lock of a newer combo.
    cancel(_lock);
    _battle.isInBatterCd = false;
    return Locked;
}

int Combo::getTeamNum() const
{
    // Fallen heroes count too: two in the list and one in _myDeadArmy give 3.
    return _battle._myArmyArr.count([](const HeroClip& army) { return army.isHero(); }) + _battle._myDeadArmy.size();
}

void Combo::changeParAction(int role, int dist, int action, int side, int pos)
{
    Ref<HeroClip> army = partner(role, pos), leader = _battle._myHero.get();
    if (!leader) return;
    if (!army || army->_isFloating || army->_isAir) return changeFirendButton(false, leader->_roleId);
    _battle.jobs->pauses.stopAll();
    army->_batterAction = action;
    _battle.batterArmyArr.emplace_back(army);
    ++_battle.batterCount;
    addBlackBg();
    army->_isComboSkill = true;
    army->setVisible(false);
    army->face(side);
    army->changeAction(ActionType::Wait);
    // With the leader's centre at 500, dist 80 and side -1 the partner stands at 420.
    army->setCenterX(leader->_centerX() + side * dist);
    // The partner may be gone before the light has played, so the callback holds him weakly.
    Common::gpuStage->mainRender->addMovieAndDeleteByOnce3("friendLight", army->_centerX(), army->_centerY(),
                                                           "friendskill", 12, [entered = Weak<HeroClip>(army)] {
                                                               if (entered) entered->movieComplete();
                                                           });
}

void Combo::partnerMoveEnded(HeroClip& partner)
{
    // Has to come before checkEnd(), which would otherwise still find this partner in the combo.
    partner._isComboSkill = false;
    HeroClip* leader = _battle._myHero.get();
    if (leader && leader->_nextBattleSkill["Auto_RoleId1"].toInt() == partner._roleId)
        _battle.changeFirendButton(false, leader->_roleId);
    checkEnd();
    if (Common::fight->isArena) _battle.jobs->duel.setPos(&partner);
}

/// Over when nobody is in it and nobody is still to be called.
void Combo::checkEnd()
{
    if (!_isCalling && !_battle._myArmyArr.any([](const HeroClip& army) { return army._isComboSkill; })) end();
}

void Combo::end()
{
    Common::isComboSkill = false;
    removeBlackBg();
    _battle.batterCount = 0;
    _battle.batterArmyArr.clear();
}

// The dark ----------------------------------------------------------------------------------------------------------

void Combo::addBlackBg()
{
    MapRender& map = *Common::gpuStage->mapRender;
    // Several partners share one dark, found by its name; the timer below takes it away after 4 s
    // if end() hasn't done so.
    if (!map.child(kDark)) {
        auto dark = make<Wide<Quad>>(2048, 2048, 0x000000);
        dark->setName(kDark);
        dark->setAlpha(0.7);
        dark->setTouchable(false);
        map.add(dark);
    }
    after(&_battle, 4s, [this] { removeBlackBg(); });
}

void Combo::removeBlackBg()
{
    if (Node* dark = Common::gpuStage->mapRender->child(kDark)) dark->removeFromParent(true);
}

} // namespace battle
