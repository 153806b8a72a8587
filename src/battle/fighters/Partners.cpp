#include "battle/fighters/Partners.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Game.h"
#include "data/RoleObj.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kit/Ask.h"
#include "stage/actors/HeroClip.h"

#include <algorithm>

namespace battle
{

constexpr int kGap = 80, kNear = 40;                ///< px between two walking heroes; px that are near enough
constexpr int kLeftMargin = 50, kRightMargin = 170; ///< px to the edges of the area

static void halt(HeroClip& army)
{
    if (army._actionType == ActionType::Run) army._order = Order::Wait;
}

void Partners::myTeamMoveTo(HeroClip* army)
{
    HeroClip* leader = _battle._myHero.get();
    const RoleObj* slot = army->storedHero();
    if (!slot || !leader || !_battle._enemyArmyArr.empty()) return halt(*army);

    // Also inside the area: it may have moved on without him, or to where the leader stands at its edge.
    double leftmost = army->width() + _battle._minRoleX + kLeftMargin;
    double rightmost = _battle._maxRoleX - army->_px - kRightMargin;
    double place = std::max(leftmost, std::min(rightmost, leader->x() - leader->_scaleX * kGap * (slot->Index - 1)));
    if (std::abs(army->_centerX() - place) <= kNear)
        halt(*army);
    else
        army->_order = army->_centerX() > place ? Order::RunLeft : Order::RunRight;
}

void Partners::changeLeader(int roleId)
{
    int before = _battle._myHero ? _battle._myHero->_roleId : 0;
    bool isHired = _battle._myArmyArr.any([](const HeroClip& army) { return army._isHire; });
    HeroClip* successor = nullptr;
    for (HeroClip* army : _battle._myArmyArr)
        if (!army->_isDead && army->_roleId == roleId) successor = army;
    if (successor) lead(*successor);
    _battle.jobs->combatAi.setAIObject();
    if (!successor) return;

    Common::mainUIWin->jobs->lineup.changeLeader(roleId, before);
    Common::mainUIWin->changeHpMp();
    if (const RoleObj* slot = successor->storedHero(); slot && !isHired && !_battle.isGuildTeam())
        tell(11601, {slot->Id});
    if (Common::hasAiOnMyHero && _battle._enemyArmyArr.empty() && _battle.hasNextRound())
        _battle.jobs->autoBattle.setOut();
}

void Partners::lead(HeroClip& army)
{
    // Combos use the position.
    if (HeroClip* before = _battle._myHero.get()) std::swap(before->_position, army._position);
    _battle._myHero = &army;
    _battle.jobs->marks.handOver(Mark::Rage, army);
    army._autoMoveX = 0;
    army._order = Order::Wait;
    if (Common::hasAiOnMyHero) {
        army.changeAction(ActionType::Wait);
    } else {
        BattleFun::hideButton(true);
        BattleFun::showButton(army._roleId);
        BattleFun::changeButton(army._roleId, ActionType::Wait);
    }
}

} // namespace battle
