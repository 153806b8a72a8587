/*
 * Works out a blow in numbers: whether the foe stands inside the hit box, the chance and factor of
 * a critical hit, the damage, the bonus for long combos and the attacker's pause. The functions
 * keep no state, and the caller passes in the luck and the random spread, so equal inputs and
 * equal settings in Common give equal results.
 */
#include "battle/attacks/Damage.h"

#include "data/Common.h"
#include "data/HeroClass.h"
#include "data/Rules.h"
#include "stage/actors/ActorState.h"

bool inHitBox(const SkillObj& hit, int side, Point attacker, Point foe)
{
    double ahead = side * (foe.x - attacker.x);
    return ahead < hit.HitRight && ahead > -hit.HitLeft && std::abs(attacker.y - foe.y) < hit.HitHeight;
}

static bool isOwnLeader(const ActorState& army) { return army._userId == Common::userId && army._isLeader; }
static bool isMagic(const ActorState& army) { return HeroClass::isCaster(army._roleId) || army._atkType == 2; }

double critChance(const ActorState& attacker)
{
    // With _crit 100 at level 4 this gives 0.7 * 100 / (100 + 100) = 0.35. The same rate is worth
    // less at higher levels.
    bool canCrit = attacker._roleId < 6 && attacker._crit > 0; // without a rate yet, there is no critical hit
    return canCrit ? 0.7 * attacker._crit / (attacker._crit + 25.0 * attacker._lv) : 0;
}

double critFactor(const ActorState& attacker, double luck)
{
    if (luck >= critChance(attacker)) return 1;
    return isOwnLeader(attacker) ? std::max(2.0, Common::forceCrit) : 2;
}

Spread Spread::draw() { return {randomNumber(95, 105) / 100, randomNumber(90, 110) / 100}; }

int damageOf(const ActorState& attacker, const ActorState& foe, const SkillObj& hit, double critFactor, Spread spread)
{
    bool casts = isMagic(attacker), isPartner = attacker._userId == Common::userId && !attacker._isLeader;
    double attack = casts ? attacker._mAtk : attacker._atk;
    double skill = casts ? attacker._skillObj.MAtk : attacker._skillObj.Atk;
    // Magic defence counts as soon as either side is magical, not just for a magical attacker.
    double defence = casts || isMagic(foe) ? foe._mDef + foe._mDefPer : foe._def + foe._defPer;
    if (defence == 0) defence = 1;
    double partner = isPartner ? 1 + Common::aiSkillTrend / 100.0 : 1;

    double full = (attack * skill + hit.MinHit) * hit.AtkPer * spread.full * critFactor * partner - defence;
    // The floor keeps strong defence from cancelling a hit. Attack 100, skill 2, MinHit 10,
    // defence 50 and all other factors 1 give 210 - 50 = 160, with a floor of 50.
    double least = attack * (critFactor > 1 ? 0.8 : 0.5) * spread.least;
    return Value(std::max(full, least)).toInt();
}

int comboDamage(int count, int damage)
{
    constexpr struct {
        int count, percent;
    } kBonus[] = {{330, 12}, {230, 10}, {150, 8}, {90, 5}, {50, 3}, {30, 1}};
    // The rows must stay in descending order, since the first match wins: count 60 skips 90 and
    // takes 50, so 200 damage becomes 206.
    for (const auto& bonus : kBonus)
        if (count >= bonus.count) return int(int64_t(damage) * (100 + bonus.percent) / 100);
    return damage;
}

int hitStop(double seconds, int foes, bool inAir)
{
    // The pause grows more slowly than the number of foes: 0.07 s gives 70 ms for one foe and 86
    // ms for two, but 7 ms for one foe in the air.
    return int(seconds * (inAir ? 0.1 : 1) * std::pow(foes, 0.3) * 1000);
}
