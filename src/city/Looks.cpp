/*
 * Answers whether an actor's atlas is still needed when the scene changes, and builds street
 * actors from atlases that are loaded. The two stay functions work from the name of the look,
 * which they compare with the heroes' positions, the armies on the battlefield and the sort of
 * fight. Either may read Common::fight, so it has to be set before they are called.
 */
#include "city/Looks.h"

#include "battle/Battle.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/RoleObj.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"

namespace city
{

constexpr int kLastHeroClass = 10; ///< higher numbers are monsters, bosses, pets and townsfolk

/// Some fights use the atlases of many others, so all of them are kept.
static bool keepsEverything()
{
    int guide = Common::newGuideSortId;
    bool isSpTask = Common::nowTaskId == guide::kAmbushTask && Common::streetId == guide::kAmbushStreet;
    return Common::fight->keepsLooks || isSpTask || guide == NewGuideSort::BattlePart3 ||
           guide == NewGuideSort::BattlePart2;
}

bool staysInBattle(const std::string& atlas)
{
    // An attack atlas shares the answer of its look: "7_attack" is judged as "7", and a name
    // without that ending is used whole.
    std::string look = atlas.substr(0, atlas.find("_attack"));
    const RoleObj* hero = heroOfLook(look);
    auto wears = [&](const HeroClip& army) { return army._resName == look; };
    bool isWorn =
        Common::battleWin && (Common::battleWin->_enemyArmyArr.any(wears) || Common::battleWin->_myArmyArr.any(wears));
    if ((hero && hero->Position > 0) || isWorn || keepsEverything()) return true;
    std::string owner = look.substr(0, look.find('_'));
    // The part before the first underscore decides: "12_1" gives 12, which is above 10, so it
    // stays; "3_1" gives 3 and doesn't.
    return Value(owner).toInt() > kLastHeroClass || (owner == "npc");
}

bool staysAfterJump(const std::string& look)
{
    if (look.find("npc") != std::string::npos) return true;
    const RoleObj* hero = heroOfLook(look);
    return hero && Common::fight->isArena && hero->Position > 0;
}

bool isLookLoaded(const std::string& look) { return actorAtlas(look); }

Ref<Hero> makeActor(const std::string& name, const std::string& look, const std::string& model)
{
    Ref<HeroClip> clip = Common::gpuStage->roleRender->addHero(look, model + "_1");
    if (!clip) return nullptr;
    clip->_resName = look;
    clip->setCurrentFrame(int(chance() * clip->numFrames())); // so that people don't move in step
    auto hero = make<Hero>();
    hero->setName(name);
    hero->_hero = clip;
    hero->add(clip);
    return hero;
}

} // namespace city
