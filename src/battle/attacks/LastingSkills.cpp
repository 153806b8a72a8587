/*
 * Runs skills that go on after the cast. begin() looks for a matching row in kSkills and registers
 * it with TimerUtil, which then calls doSkillHandler() at intervals. That finds the row again and
 * passes a Turn to its function, which applies the effect or, in the last call, takes it back.
 * Fighters that must be remembered between calls are in _held, one list per class and action.
 */
#include "battle/attacks/LastingSkills.h"

#include "battle/attacks/TimerUtil.h"
#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "stage/actors/HeroClip.h"

namespace battle
{

using namespace ActionType;
using Actors = LastingSkills::Actors;
using From = LastingSkills::From;

/// One call of a lasting skill.
struct Turn {
    Battle& battle;
    HeroClip* caster; ///< may be null in the last call
    const Actors& victims;
    Actors& held; ///< the same list in every call
    bool isOver;
};

static void shield(const Turn& turn)
{
    Marks& marks = turn.battle.jobs->marks;
    // The caster may be null in the last call, so his row is read only before that.
    Value skill = turn.isOver ? Value() : turn.caster->skillRow(Attack_23);
    for (HeroClip* army : turn.battle._myArmyArr) {
        if (army->_isLooker) continue;
        army->_defPer = skill["DefPer"].toReal(); // 0 at the end, or who stands still would keep it
        army->_mDefPer = skill["MDefPer"].toReal();
        if (!turn.isOver) marks.put(army, Mark::Shield, turn.caster->getDefineEff("mg23_1"));
    }
    if (turn.isOver) marks.removeAll(Mark::Shield);
}

static void slam(const Turn& turn)
{
    constexpr int kSink = 20;
    Marks& marks = turn.battle.jobs->marks;
    if (turn.isOver) {
        marks.removeAll(Mark::Quake);
        return turn.held.clear();
    }
    // Victims are taken once. After a call has caught somebody, later ones do nothing until the
    // last call empties the list.
    if (!turn.held.empty()) return;
    for (const auto& entry : turn.victims) {
        Ref<HeroClip> victim = entry.get();
        if (!victim || victim->_isDead || victim->_distaneY != 0) continue;
        victim->changeAction(Down);
        victim->_isFloating = false;
        double ground = victim->groundY();
        // Nobody sinks below the ground: with the ground at 400, a victim at 370 is put at 400 at
        // once, and one at 390 would reach 410 but is capped at 400.
        victim->setY(victim->y() <= ground - kSink ? ground : std::min(victim->y() + kSink, ground));
        turn.held.push_back(victim.get());
        if (victim->y() == ground) marks.put(victim, Mark::Quake, turn.caster->getDefineEff("zs1_33_a"));
    }
}

static void freeze(const Turn& turn)
{
    constexpr int kIceFrame = 4;
    Marks& marks = turn.battle.jobs->marks;
    if (turn.isOver) {
        // The exchange empties the list before anyone is released, so the next cast starts afresh.
        for (const auto& entry : std::exchange(turn.held, {}))
            if (HeroClip* army = entry.get(); army && !army->_isDead) army->unfreeze();
        return marks.removeAll(Mark::Ice);
    }
    for (const auto& entry : turn.victims) {
        Ref<HeroClip> victim = entry.get();
        if (!victim || victim->_isDead) continue;
        // The ice is put on only at the first call for a victim. If a hit has broken it, it
        // doesn't come back, though freeze() is still repeated.
        bool isNew = std::ranges::none_of(turn.held, [&](const auto& held) { return held == victim.get(); });
        auto frames = isNew ? turn.caster->getDefineEff("gjsf3_32") : std::vector<Ref<Texture>>();
        if (isNew) turn.held.push_back(victim.get());
        // Needs at least five frames, since the one at index 4 is used.
        if (int(frames.size()) > kIceFrame) marks.put(victim, Mark::Ice, {frames[kIceFrame]});
        victim->freeze();
    }
}

constexpr int kAny = -1;

/// Lengths are in ticks of 100 ms. `ticks` must be a multiple of `every`, or the last call never comes.
constexpr struct LastingSkill {
    int roleId, action;
    From from;
    // 50 ticks with a call every 2 last 5 s, with 200 ms between calls.
    int frame, ticks, every;
    void (*apply)(const Turn& turn);
} kSkills[] = {
    {HeroClass::Warrior, Attack_35, From::Hands, 23, 8, 1, slam},
    {HeroClass::Archer, Attack_32, From::Skill, kAny, 50, 2, freeze},
    {HeroClass::Mage, Attack_23, From::SkillFrame, kAny, 50, 1, shield},
};

void LastingSkills::begin(From from, HeroClip& caster, int action, int frame, const Actors& victims) const
{
    for (const LastingSkill& skill : kSkills) {
        if (skill.roleId != caster._roleId || skill.action != action || skill.from != from) continue;
        if (skill.frame != kAny && skill.frame != frame) continue;
        // The callback looks up the current battle when it runs instead of capturing this object,
        // which the timer may outlive.
        auto call = [roleId = skill.roleId](HeroClip* caster, int action, const Actors& victims, bool isOver) {
            if (!Common::battleWin) return;
            Common::battleWin->jobs->lastingSkills.doSkillHandler(caster, roleId, action, victims, isOver);
        };
        TimerUtil::instance().registerTimerTar(skill.ticks, skill.every, &caster, action, victims, call);
    }
}

void LastingSkills::doSkillHandler(HeroClip* caster, int roleId, int action, const Actors& victims, bool isOver)
{
    for (const LastingSkill& skill : kSkills)
        if (skill.roleId == roleId && skill.action == action)
            skill.apply({_battle, caster, victims, _held[{roleId, action}], isOver || !caster});
}

} // namespace battle
