// Partners step in beside the leader: the offer, the button, the close-up.

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/Identifiers.h"
#include "data/Team.h"
#include "kestor/Kestor.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"
#include "windows/goals/NewGuide.h"

constexpr int kFree = 0, kLocked = 4; ///< what the battle answers about a partner

/// The two partners of a combo row and the places where they stand in the line-up.
struct Partner {
    const char *role, *dir, *action;
    int position;
};
constexpr Partner kFirst{"Auto_RoleId1", "Auto_Dir1", "Auto_Action1", 2};
constexpr Partner kSecond{"Auto_RoleId2", "Auto_Dir2", "Auto_Action2", 3};

static int readiness(const Value& combo, const Partner& partner)
{
    // The position goes along with the role, because the battle's answer is about a partner at
    // that place in the line-up.
    return Common::battleWin->isNeedArmy(combo[partner.role].toInt(), partner.position);
}

static void stepIn(const HeroClip& leader, const Value& combo, const Partner& partner)
{
    // The leader's _scaleX is passed on beside the partner's own direction from the row.
    Common::battleWin->changeParAction(combo[partner.role].toInt(), combo[partner.dir].toInt(),
                                       combo[partner.action].toInt(), leader._scaleX, partner.position);
}

/// Tells whose combo is still locked: one partner by name, or both.
static void refuse(const Value& combo, const Partner* partner)
{
    std::string text = "队友未还激活连击技";
    if (partner) text = strReplace("{0}未还激活连击技", getRoleName(combo[partner->role].toInt()));
    if (Common::gameMain) Common::gameMain->alertMessage(text);
    Common::battleWin->changeFirendButton(false);
    Common::battleWin->batterCount = -1;
}

// Looks for a combo of this role that starts with the action. In a team of two, the first row
// whose first partner is free wins. In a team of three, both partners must have their skill free,
// and the last such row wins, as the loop goes on after a match. Other team sizes get an empty
// value, which callers detect with isRecord().
Value HeroClip::isCanBatter(int action) const
{
    Battle& battle = *Common::battleWin.get();
    int heroes = battle.getTeamNum();
    Value found;
    for (const Value& combo : _batterSkill) {
        if (combo["Action"].toInt() != action || combo["RoleId"].toInt() != _roleId) continue;
        if (heroes == 2 && readiness(combo, kFirst) == kFree) return combo;
        if (heroes == 3 && battle.isNeedArmySkill(combo[kFirst.role].toInt(), kFirst.position) == kFree &&
            battle.isNeedArmySkill(combo[kSecond.role].toInt(), kSecond.position) == kFree)
            found = combo;
    }
    return found;
}

// Decides after an action whether the partner button is shown. It needs a running battle. The
// chosen row is kept in _nextBattleSkill for nextBatter(), and the action in _comboActionType for
// startBatter(), which looks the row up again.
void HeroClip::offerCombo(int action)
{
    Battle& battle = *Common::battleWin.get();
    if (Common::nowBatter <= 0) {
        // While a combo is running, the button is left alone.
        if (!Common::isComboSkill) battle.changeFirendButton(false);
        return;
    }
    Value combo = isCanBatter(action);
    if (!combo.isRecord()) {
        // An offer whose timer still runs outlives an action without a combo, so the player keeps
        // the time to press the button.
        if (battle._showFriendTimer->running() || Common::isComboSkill) return;
        battle.changeFirendButton(false, _roleId);
        _isStartBatter = false;
        return;
    }
    if (battle.isInBatterCd) {
        if (Common::gameMain) Common::gameMain->alertMessage("组合技能冷却中");
        return;
    }
    if (Common::fight->isArena && battle.jobs->duel.isBetweenBouts()) return battle.changeFirendButton(false);

    int first = readiness(combo, kFirst);
    // The offer is dropped only when both partners are locked. If the first answers 4 and the
    // second 0, the row is kept and the button shows the second.
    bool locked = first == kLocked && readiness(combo, kSecond) == kLocked;
    _nextBattleSkill = locked ? Value() : combo;
    if (locked) return;
    const Partner& shown = first == kFree ? kFirst : kSecond;
    battle.changeFirendButton(true, combo[shown.role].toInt());
    _isStartBatter = true;
    // The reset gives each new offer its full time, even when an earlier one was still counting.
    battle._showFriendTimer->reset();
    battle._showFriendTimer->start();
    _comboActionType = action;
}

void HeroClip::startBatter()
{
    if (!Common::battleWin || !isOwn() || !_isLeader || !ActionType::isAttack(_comboActionType)) return;
    Value combo = isCanBatter(_comboActionType);
    // With the first partner locked, the second may step in alone, and refuse() then names the
    // first. This path returns before isComboSkill is set, so nextBatter() does nothing
    // afterwards.
    if (combo.isRecord() && readiness(combo, kFirst) == kLocked) {
        bool both = readiness(combo, kSecond) == kLocked;
        if (!both) stepIn(*this, combo, kSecond);
        return refuse(combo, both ? nullptr : &kFirst);
    }
    if (combo.isRecord()) stepIn(*this, combo, kFirst);
    // Clearing the action uses up the offer: a second call fails the isAttack() test unless
    // offerCombo() has set a new one.
    _comboActionType = 0;
    Common::isComboSkill = true;
}

void HeroClip::nextBatter()
{
    if (!Common::battleWin || !Common::isComboSkill || !_nextBattleSkill.isRecord()) return;
    // A batterCount of -1 is the mark that refuse() leaves. If it is already set, the message
    // speaks of both partners instead of naming the second.
    if (readiness(_nextBattleSkill, kSecond) == kLocked)
        refuse(_nextBattleSkill, Common::battleWin->batterCount == -1 ? nullptr : &kSecond);
    else
        stepIn(*this, _nextBattleSkill, kSecond);
}

void HeroClip::movieComplete()
{
    Battle* battle = Common::battleWin.get();
    if (!battle) return;
    _batterTween = battle->showSmallCloseup("battleFace" + std::to_string(_roleId), _centerX() - 100, y() - 50,
                                            x() + 100, y() - 50, [self = Weak<HeroClip>(this)] {
                                                if (self) self->closeUpComplete();
                                            });
    if (_batterTween) start(_batterTween);

    setVisible(true);
    changeAction(_batterAction);
    _order = Order::NoOrder;
    _isComboSkill = true;
    playFrame(3);
    battle->jobs->hits.addBigShadow(this);
}

void HeroClip::closeUpComplete()
{
    Battle* battle = Common::battleWin.get();
    if (!battle) return;
    bool lesson = Common::newGuideSortId == NewGuideSort::BattlePart3;
    auto& partners = battle->batterArmyArr;
    // Each finished close-up takes one partner off the list, so with two partners it goes from 2
    // to 1 to 0, and the battle resumes only after the second. In the guide's lesson the first
    // close-up empties it at once.
    partners.resize(lesson || partners.empty() ? 0 : partners.size() - 1);
    if (partners.empty()) {
        battle->jobs->pauses.startAll();
        if (lesson && Common::newGuideWin) {
            if (battle->_myHero) battle->_myHero->addGoNextEvent();
            tellGuide("closeUp");
        }
    }
    // Runs for each partner whose close-up ends, also while others are still to come.
    changeNotBreak(2000);
}
