/*
 * Chooses targets and casts skills for fighters whom the AI steers. setAIObject() gives them a
 * record for each fighter of another camp; npcAISearch() picks _target from these at intervals and
 * calls npcAIAction(), which tick() repeats for those who are free. The three skill methods work
 * apart from that: they need a target within reach, so they do nothing for a fighter until a
 * search has found him one.
 */
#include "battle/fighters/CombatAi.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "stage/actors/HeroClip.h"

/// How a fighter chooses his target. All kinds but the first two take the nearest one.
namespace AISort
{
enum : int {
    Alert = 0,     ///< the nearest within his alert range
    AtkRandom = 1, ///< a random one
    Npc = 2,
    Road = 3,
    Box = 4,
    Bg = 5,
    OtherNpc = 7,
    EquipShop = 8,
    Monster = 10,
};
}

namespace battle
{

using namespace ActionType;

void CombatAi::setAIObject()
{
    for (HeroClip* army : _battle._allArmyArr) {
        if (_battle.isUserControl(*army) || army->_isLooker) continue;
        // The old records are given back before the list is built anew, or foes would be in it
        // twice. It holds only those who are present now.
        for (const auto& record : std::exchange(army->_targetObjArr, {})) record->recycle();
        for (HeroClip* foe : _battle._allArmyArr) {
            if (foe->_camps == army->_camps) continue;
            auto record = AIObj::getAIObject();
            record->_target = foe;
            army->_targetObjArr.push_back(record);
        }
    }
}

// Targets -----------------------------------------------------------------------------------------------------------

/// Frames between two searches for a target.
static int searchPeriod(const HeroClip& army)
{
    // The tests go from the top, so the player's fighters search every 61 frames whatever their
    // role or rank.
    if (army.isOwn()) return 61;
    if (army._roleId < 6) return 23;
    if (army._isBoss) return 131;
    return Common::fight->defendsTown ? 11 : 61;
}

/// When the town is defended, even bystanders are targets.
static bool isFair(const HeroClip& foe)
{
    // The alpha has to be exactly 1: a foe who has begun to fade is no longer chosen.
    return foe.alpha() == 1 && !foe._isDead && (Common::fight->defendsTown || (!foe._isLooker && foe.visible()));
}

static HeroClip* nearestFoe(const HeroClip& army, double within)
{
    HeroClip* nearest = nullptr;
    for (const auto& record : army._targetObjArr) {
        HeroClip* foe = record->_target.get();
        // A foe who is gone gets the limit as his distance and is dropped by the test below. The
        // limit shrinks with each find: within 300, foes at 250, 120 and 180 give first 250, then
        // 120, and 180 is too far. Of two at the same distance the first stays.
        double distance = foe ? std::abs(foe->x() - army.x()) : within;
        if (!foe || !isFair(*foe) || distance >= within) continue;
        nearest = foe;
        within = distance;
    }
    return nearest;
}

static HeroClip* randomFoe(const HeroClip& army)
{
    // Needs a list that isn't empty, which npcAISearch() makes sure of. With four records a draw
    // of 0.6 gives index 2. There is a single draw, so an unfair foe means no target until the
    // next search.
    HeroClip* foe = army._targetObjArr[size_t(chance() * double(army._targetObjArr.size()))]->_target.get();
    return foe && (Common::fight->defendsTown || isFair(*foe)) ? foe : nullptr;
}

/// The target that has hurt him least.
static HeroClip* leastHated(const HeroClip& army)
{
    HeroClip* chosen = nullptr;
    int least = std::numeric_limits<int>::max();
    for (const auto& record : army._targetObjArr) {
        if (record->_hate >= least) continue;
        least = record->_hate;
        if (HeroClip* foe = record->_target.get(); foe && isFair(*foe)) chosen = foe;
    }
    return chosen;
}

static HeroClip* chooseFoe(const HeroClip& army)
{
    constexpr double kAnywhere = 99999;
    switch (army._aiSort) {
    case AISort::Alert:
        // A floating fighter finds nobody, except when the town is defended.
        return army._isFloating && !Common::fight->defendsTown ? nullptr : nearestFoe(army, army._area);
    case AISort::AtkRandom:
        return randomFoe(army);
    default:
        return nearestFoe(army, kAnywhere);
    }
}

void CombatAi::npcAISearch(HeroClip* army)
{
    // The counter grows with every call, even if the list is empty. At 0 the search takes place at
    // once, later once per period.
    if (army->_searchTimeNum++ % searchPeriod(*army) != 0 || army->_targetObjArr.empty()) return;
    if (army->_target) {
        // Attackers of the town stick to their target; elsewhere he may change to another, and
        // npcAIAction() is left to tick().
        if (Common::fight->defendsTown) return;
        if (HeroClip* other = leastHated(*army)) army->_target = other;
        return;
    }
    if (Common::fight->defendsTown && !_battle.isOwnSide(army->_camps)) {
        // If several in the list are bosses, the last one is taken.
        for (HeroClip* foe : _battle._myArmyArr)
            if (foe->_isBoss) army->_target = foe; // the town itself
    } else if (HeroClip* foe = chooseFoe(*army)) {
        army->_target = foe;
    }
    // Called even if no target was found, so he still gets to decide what to do.
    army->npcAIAction();
}

/// Lets every fighter choose his direction again once per second.
void CombatAi::tick()
{
    auto isFree = [](int action) { return action == Wait || action == Run || action == Wait2; };
    if (_frames % 60 == 59)
        for (HeroClip* army : _battle._allArmyArr) {
            bool isOnWay = _battle._myHero == army && army->_autoMoveX != 0; // the leader is walking to the next area
            if (isOnWay || _battle.isSteered(*army)) continue;
            if (army->_target && isFree(army->_actionType)) army->npcAIAction();
        }
    if (_frames % 300 == 299) _frames = 0; // so every fifth second is a frame shorter
    ++_frames;
}

// Skills ------------------------------------------------------------------------------------------------------------

/// A random skill that the AI may cast; 0 if there is none.
template <class F> static int pickSkill(const HeroClip& army, F suits)
{
    std::vector<int> actions;
    for (const std::string& key : army._skillInfos.keys()) {
        Value skill = army._skillInfos[key];
        // The action is the number behind the underscore: 21 in a key such as "5_21". A key
        // without one is read from its start, since npos + 1 is 0.
        int action = leadingInt(key.substr(key.find('_') + 1));
        if (skill["ActionSort"].toInt() == 1 && suits(action)) actions.push_back(action);
    }
    return actions.empty() ? 0 : actions[size_t(chance() * double(actions.size()))];
}

static bool standsOnGround(const HeroClip& army) { return army.y() == army.groundY() - army._distaneY; }

/// True if no skill is playing and the attack chain isn't at its last hit.
static bool canGoOn(const HeroClip& army)
{
    return army._actionType >= Attack_Max ||
           army._actionType + 1 <= BattleFun::autoGoOnHitNum(army._roleId, army._isJumping);
}

static bool isWithin(const HeroClip& army, double reach)
{
    return army._target && std::abs(army._target->_centerX() - army._centerX()) <= reach;
}

/// Casts a skill. Without enough MP he uses his basic attack instead, and the next try comes later. Turns him first,
/// since he may have run past his target.
void CombatAi::castOrStrike(HeroClip& army, int action)
{
    if (const HeroClip* foe = army._target.get()) army.face(foe->_centerX() < army._centerX() ? -1 : 1);
    if (_battle.jobs->casting.useMp(&army, action)) {
        army.changeAction(action);
    } else {
        army.changeAction(BattleFun::autoStartHitNum(army._roleId, false));
        _battle.jobs->timers.restartSkills(2s);
    }
    // The search keeps to its period and may do nothing in this frame, so npcAIAction() is called
    // in any case.
    npcAISearch(&army);
    army.npcAIAction();
}

void CombatAi::npcAISkill()
{
    for (HeroClip* army : _battle._allArmyArr) {
        bool isLeader = _battle._myHero == army;
        bool isMonster = army->_userId < 1 && !army->_isBoss;
        if (_battle.isSteered(*army) || isMonster || army->_isDead) continue;
        if (!standsOnGround(*army) || !army->mayAct() || army->_isDizzy || !canGoOn(*army)) continue;
        if (!isWithin(*army, army->_atkArea)) continue;
        bool always = isLeader || Common::newGuideSortId == NewGuideSort::Battle;
        // The luck is in thousandths: 300 lets about three in ten tries through, and 0 none. The
        // leader, and everybody in the first battle of the guide, skips the draw.
        if (!always && Common::aiSkillLuck <= chance() * 1000) continue;
        int action = pickSkill(*army, [](int) { return true; });
        if (!action) continue;
        // Only the leader strikes when his MP don't suffice; others just let the chance pass.
        if (!isLeader) {
            if (_battle.jobs->casting.useMp(army, action)) army->changeAction(action);
        } else if (_battle._phase == Phase::Fights) {
            castOrStrike(*army, action);
        }
    }
}

void CombatAi::npcAISkillOnArena()
{
    constexpr int kReach = 300;
    for (HeroClip* army : _battle._allArmyArr) {
        bool isRival = !_battle.isOwnSide(army->_camps); // by side, not by owner
        // isWithin() includes its limit, so the 1 is taken off to leave out a target at exactly
        // 300 px.
        if (!isRival || army->_isDead || !canGoOn(*army) || !isWithin(*army, kReach - 1)) continue;
        if (army->_isFloating || !standsOnGround(*army)) continue;
        int role = army->_roleId;
        int action = pickSkill(*army, [role](int action) {
            constexpr std::pair<int, int> kNever[] = {{HeroClass::Alchemist, Attack_31},
                                                      {HeroClass::Alchemist, Attack_11},
                                                      {HeroClass::Mage, Attack_23},
                                                      {HeroClass::Warrior, Attack_34}};
            // Filters the skills before the draw: a Mage never gets Attack_23 here, while the same
            // action isn't barred for a Warrior.
            return std::ranges::find(kNever, std::pair(role, action)) == std::end(kNever);
        });
        if (action) castOrStrike(*army, action);
    }
}

void CombatAi::bossAISkill()
{
    constexpr int kReach = 300;
    for (HeroClip* army : _battle._allArmyArr) {
        bool casts = army->_armySortId == 0 || army->isBigBoss();
        if (army->isOwn() || !casts || army->_isDead || !isWithin(*army, kReach - 1)) continue;
        // Asks neither useMp() nor canGoOn(): the cast costs no MP and may cut off an action that
        // is still playing. There is no draw of luck, so how often this is called sets the pace.
        if (int action = pickSkill(*army, [](int) { return true; })) army->changeAction(action);
    }
}

} // namespace battle
