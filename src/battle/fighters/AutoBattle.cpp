/*
 * Switches the AI that steers the leader on and off, and sends him to the next area.
 * Common::hasAiOnMyHero tells who steers; automatic() changes it and calls setAiState(), while
 * handBack() leaves that call out, so the player's setting stays. setOut() only notes a request,
 * which myHeroAiMove() carries out after the wave is beaten; myHeroAiMoveFin() ends the walk.
 */
#include "battle/fighters/AutoBattle.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "hud/Onward.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "stage/actors/HeroClip.h"

namespace battle
{

/// There is no auto-battle against other players, in tutorials, or before the main task that brings its button.
static bool isForbidden(const Battle& battle)
{
    return !Common::fight->hasAuto || battle.isTutorial() || !Common::vipAllowAuto;
}

void AutoBattle::initMyHeroAiState()
{
    Common::gameMain->jobs->lifecycle.getAiState();
    // This has to follow getAiState(), so that the ban wins over the player's setting.
    if (isForbidden(_battle)) Common::hasAiOnMyHero = false;
    initAutomaticBt();
}

void AutoBattle::initAutomaticBt()
{
    hud::dressAutomatic(*_battle._automaticBt);
    _battle._automaticBt->setVisible(!isForbidden(_battle));
}

void AutoBattle::automatic()
{
    if (!_battle._myHero) return;
    Common::hasAiOnMyHero ? stopMyHeroAi() : startMyHeroAi();
    Common::gameMain->jobs->lifecycle.setAiState();
}

void AutoBattle::resume()
{
    initMyHeroAiState();
    if (Common::hasAiOnMyHero && _battle._myHero) startMyHeroAi();
}

void AutoBattle::handBack()
{
    if (Common::hasAiOnMyHero) stopMyHeroAi();
    initAutomaticBt();
}

void AutoBattle::startMyHeroAi()
{
    Common::hasAiOnMyHero = true;
    _battle.jobs->combatAi.setAIObject();
    BattleFun::hideButton(true);
    // With enemies left he fights first; on an empty field he goes on at once if another round
    // follows.
    if (!_battle._enemyArmyArr.empty() || !_battle.hasNextRound()) return;
    setOut();
}

void AutoBattle::stopMyHeroAi()
{
    Common::hasAiOnMyHero = false;
    HeroClip& leader = *_battle._myHero.get();
    // Without these records npcAISearch() finds nothing to choose from and leaves him alone.
    for (const auto& record : std::exchange(leader._targetObjArr, {})) record->recycle();
    leader._autoMoveX = 0;
    leader._order = Order::Wait;
    BattleFun::changeButton(leader._roleId, ActionType::Wait);
}

void AutoBattle::myHeroAiMove()
{
    // The request is taken back last, and only if the other conditions hold, so one made too early
    // waits for its phase.
    HeroClip* leader = _battle._myHero.get();
    if (!leader || !Common::hasAiOnMyHero || _battle._phase != Phase::WaveBeaten || !std::exchange(_isToSetOut, false))
        return;
    leader->_target = nullptr;
    leader->_order = Order::Wait;
    leader->changeAction(ActionType::Wait);
    constexpr int kNearGoal = 300; ///< px from the edge of the area; there the next wave is requested
    int left = std::min(_battle._maxRoleX + _battle._goArea, _battle._minRoleX + kNearGoal);
    // In an area from 0 to 2000, with a screen of 1000 and _px 40, he goes to 1700, since that is
    // beyond 1090. In one that ends at 1300 he goes to 1090 instead of 1000.
    int right = std::max(_battle._minRoleX + Common::screenWidth + leader->_px + 50, _battle._maxRoleX - kNearGoal);
    leader->moveToByAuto(_battle._goArea < 0 ? left : right);
}

void AutoBattle::myHeroAiMoveFin()
{
    HeroClip* leader = _battle._myHero.get();
    if (!leader || !Common::hasAiOnMyHero) return;
    // A goal of 0 means none, so Armies lets him look for targets again.
    leader->_autoMoveX = 0;
    leader->changeAction(ActionType::Wait);
}

} // namespace battle
