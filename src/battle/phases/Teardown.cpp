/*
 * Takes a fight down in two stages. readyCloseWin hides the controls, stores where the heroes
 * stand and frees atlases that are no longer seen, while the battle itself stays. clear does the
 * rest for both finallyClear and closeWin, of which only closeWin opens the town. It stops the
 * loop and the timers first, then removes fighters and effects, and releases atlases after that,
 * so that nothing still running or drawn needs them.
 */
#include "battle/phases/Teardown.h"

#include "battle/attacks/TimerUtil.h"
#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "battle/view/EffectImage.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/Boxes.h"
#include "platform/display/Screen.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/ArrowClip.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/actors/SkillCache.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "stage/NumSprite.h"
#include "stage/RoleRender.h"

namespace battle
{

void resetShared()
{
    Common::ArenaTimes = 1;
    Common::gameMain->setIsActivate(true);
    // The controls are touched only if the HUD exists; the other settings are reset in any case.
    if (const MainUIWin* hud = Common::mainUIWin)
        for (Node* control : std::initializer_list<Node*>{hud->_leftBt, hud->_rightBt, hud->_joystick})
            control->setTouchable(true);
    Screen::instance().setFrameRate(Common::Fps);
}

/// Whether somebody in the town wears this outfit.
static bool isWornInTown(const std::string& look)
{
    // The layer holds other nodes besides town heroes, hence the cast, and a hero may have no data
    // yet.
    for (int i = 0; i < actorLayer()->count(); ++i)
        if (auto* hero = dynamic_cast<Hero*>(actorLayer()->childAt(i));
            hero && hero->_hero && hero->_hero->_resName == look)
            return true;
    return false;
}

static bool staysInTown(const std::string& look)
{
    // These looks stay whether or not somebody wears them at the moment; in the guide's battle,
    // every look does.
    if (look == Common::cityPic || look == "citynpc" || Common::newGuideSortId == NewGuideSort::Battle) return true;
    const RoleObj* hero = heroOfLook(look);
    return (hero && hero->Position > 0) || isWornInTown(look);
}

// The result shows ---------------------------------------------------------------------------------------------

void Teardown::readyCloseWin()
{
    Common::isFromBattle = true;
    Common::gpuStage->blockRender->setVisible(true);
    setShown({_battle._messageBox, _battle._hitFontBox, _battle._npcHpBox, _battle._bossHpBox, _battle._mapBox,
              _battle._doublehit2, _battle._firendSkillBt},
             false);
    // In fights with floors the button for auto-battle remains in view.
    if (!Common::fight->hasFloors) _battle._automaticBt->setVisible(false);
    _battle.jobs->potions.hide();
    BattleFun::hideButton(true);
    _battle.jobs->casting.listenToTouches(false);
    keepPlaces();
    // True means keep. Only bosses can lose their atlas here: 520_0 goes once no enemy wears it,
    // while 3_2 stays in any case.
    releaseLooks([this](const std::string& look) {
        bool isSeen = _battle._enemyArmyArr.any([&](const HeroClip& army) { return army._resName == look; });
        return !isBossRole(leadingInt(look)) || isSeen;
    });
    releaseEffects();
    _battle.jobs->control.clearWarnings();
}

/// Stores where the heroes stand, for the town. They have to stand still, since other actions have another origin.
void Teardown::keepPlaces()
{
    // Fighters without a stored hero, for whom storedHero gives null, have no place to keep.
    for (HeroClip* army : _battle._allArmyArr)
        if (RoleObj* slot = army->storedHero()) {
            army->changeAction(ActionType::Wait);
            slot->MapX = int(army->x());
            slot->ScaleX = army->_scaleX;
        }
}

void Teardown::releaseEffects()
{
    SkillCache::clearAllSkill();
    Common::gpuStage->mainRender->hideHitFont();
    Common::gpuStage->roleRender->_atkEffectArr.clear();
    ImagePool::getInstance().removeAllReusable();
}

// The end ------------------------------------------------------------------------------------------------------

void Teardown::finallyClear()
{
    if (Common::fight->isArena) Common::mainUIWin->showHead(true);
    clear();
    // The qualified name calls the base class's version directly, past any override in Battle.
    _battle.BattleClass::closeWin();
}

void Teardown::closeWin()
{
    Common::gpuStage->blockRender->setVisible(true);
    // The line-up is reset while the fighters still exist, since clear recycles them.
    if (Common::fight->isArena) Common::mainUIWin->jobs->lineup.changeBattleReset();
    clear();
    Common::gameMain->jobs->scenes.openCity();
    _battle.BattleClass::closeWin();
}

void Teardown::clear()
{
    Common::mainUIWin->jobs->input.setChangeLeader(false);
    Common::arenaSort = 0;
    Common::isFromBattle = true;
    // Loop and timers end before anything is removed, or a late tick could reach a recycled
    // fighter.
    _battle.stopLoop();
    _battle.jobs->timers.stop();
    _battle.jobs->casting.listenToTouches(false);
    TimerUtil::instance().clear();
    removeAllRole();
    _battle.jobs->bars.clearBossHp();
    _battle.jobs->control.clearWarnings();
    _battle.jobs->control.releaseKeys();
    _battle._towerHpBox->removeFromParent(true);
    _battle.jobs->combo.removeBlackBg();
    _battle.jobs->orbs.clearAllBuff();
    releaseEffects();
    clearLayers();
    // Comes after the fighters and layers are gone, and spares the looks that the town needs.
    releaseLooks(staysInTown);
    releaseSkills();
    _battle.jobs->loading.clearOtherRes();
    NumSprite::clearAllNumSprite();
    EffectTexture::clearResAllWay("newmonster", "skilleffect", "tpeffect", "pa", "skillcombo");
    resetShared();
}

void Teardown::removeAllRole()
{
    // Loot, hits, projectiles and marks go first, as marks, for one, are attached to fighters who
    // are recycled below.
    _battle.jobs->loot.clear();
    _battle.jobs->hits.clear();
    _battle.jobs->projectiles.clear();
    _battle.jobs->marks.clear();
    for (HeroClip* army : _battle._allArmyArr) army->recycle();
    // The side lists are emptied along with the common one, so no pointer to a recycled fighter
    // remains in them.
    for (ArmyList* list : {&_battle._allArmyArr, &_battle._myArmyArr, &_battle._enemyArmyArr}) {
        for (HeroClip* army : *list) army->recycle();
        list->clear();
    }
    if (_battle._myPet) _battle._myPet->recycle();
}

/// Removes what the fight has added to the layers that it shares with the town. People of the town may already be
/// there.
void Teardown::clearLayers()
{
    RoleRender& render = *Common::gpuStage->roleRender;
    // Counts down because each removal moves the later children up; counting up would skip the
    // neighbour of a removed node.
    for (int i = actorLayer()->count(); i-- > 0;)
        if (Node* node = actorLayer()->childAt(i); !dynamic_cast<Hero*>(node)) node->removeFromParent(true);
    for (Container* effects : {render._effBottomRoleSprire.get(), render._effUpRoleSprire.get()})
        effects->removeAll(true);
}

} // namespace battle
