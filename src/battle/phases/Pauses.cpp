/*
 * Switches lasting states of a fight on and off in pairs. Chains and the attack bonus take hold
 * only once their effect is loaded, so a flag, raised before the request, tells the callback
 * whether the state has been taken back meanwhile.
 */
#include "battle/phases/Pauses.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "kit/assets/EffectTexture.h"
#include "stage/actors/HeroClip.h"

namespace battle
{

void Pauses::removeEmeyLister()
{
    for (HeroClip* foe : _battle._enemyArmyArr) foe->halt();
}

void Pauses::addEmeyLister()
{
    for (HeroClip* foe : _battle._enemyArmyArr) foe->goOn();
}

/// The effect may be loaded only after the chains have been removed again.
void Pauses::stopEmeyAction()
{
    _isChained = true;
    EffectQueqeIno::load(&_battle, {"chain"}, [this] {
        if (!_isChained) return;
        for (HeroClip* foe : _battle._enemyArmyArr) {
            foe->freeze();
            _battle.jobs->marks.put(foe, Mark::Chain, EffectTexture::getTextureMovieNoUse("chain"));
        }
    });
}

void Pauses::recoverEmeyAction()
{
    _isChained = false;
    // Only those who can't act are released; enemies who joined after the chaining were never
    // frozen.
    for (HeroClip* foe : _battle._enemyArmyArr)
        if (!foe->_isCanAction) foe->unfreeze();
    _battle.jobs->marks.removeAll(Mark::Chain);
}

void Pauses::addMyEmeyAtk(double share)
{
    _isRaised = true;
    EffectQueqeIno::load(&_battle, {"eatbutt"}, [this, share] {
        if (!_isRaised) return;
        for (HeroClip* army : _battle._myArmyArr) {
            if (army->_oldAtk || army->_oldMAtk) continue; // has the bonus already
            // The old values are both the backup and the sign that the bonus is on. With an attack
            // of 200 and a share of 0.5, 300 results, and cutMyEmeyAtk restores exactly 200.
            army->_oldAtk = army->_atk;
            army->_oldMAtk = army->_mAtk;
            army->_atk = int(army->_atk + army->_oldAtk * share);
            army->_mAtk = int(army->_mAtk + army->_oldMAtk * share);
        }
        if (HeroClip* leader = _battle._myHero.get())
            _battle.jobs->marks.put(leader, Mark::Rage, EffectTexture::getTextureMovieNoUse("eatbutt"));
    });
}

void Pauses::cutMyEmeyAtk()
{
    _isRaised = false;
    for (HeroClip* army : _battle._myArmyArr) {
        if (army->_oldAtk || army->_oldMAtk) {
            army->_atk = army->_oldAtk;
            army->_mAtk = army->_oldMAtk;
        }
        // Without this reset the next bonus would pass over the fighter.
        army->_oldAtk = army->_oldMAtk = 0;
    }
    _battle.jobs->marks.removeAll(Mark::Rage);
}

void Pauses::stopAll()
{
    _isStopped = true;
    BattleFun::enabledButton(false);
}

void Pauses::startAll()
{
    // Without a preceding stopAll nothing happens, so buttons disabled for another reason stay
    // disabled.
    if (!std::exchange(_isStopped, false)) return;
    BattleFun::enabledButton(true);
    HeroClip* leader = _battle._myHero.get(); // the player may have switched off auto-battle in the meantime
    if (leader && !_battle.skillBt(1)->visible()) BattleFun::changeButton(leader->_roleId, ActionType::Wait);
}

} // namespace battle
