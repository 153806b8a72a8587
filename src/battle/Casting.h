#pragma once

#include "platform/base/Object.h"

#include <vector>

class HeroClip;
class TouchEvent;
class Battle;

namespace battle
{

/// What fingers ask of the leader, what every skill costs, and the skills that go on for a while.
class Casting
{
public:
    explicit Casting(Battle& battle) : _battle(battle) {}

    void listenToTouches(bool on) { _listens = on; }
    void touchEvent(const TouchEvent& event);
    void chooseTarget(bool left);
    void doAttackAction();
    void doDownSkillAction(HeroClip* army, int action, bool isUsMp = true);
    void doUpSkillAction(HeroClip* army, int action, bool isUsMp = true);
    bool useMp(HeroClip* army, int action, bool isDecMp);
    /// Goes on with a skill by itself: every so many ticks of 100 ms, so many in all.
    void keepUp(HeroClip& actor, int action, int ticks, int every, std::vector<Weak<HeroClip>> victims) const;
    void doSkillHandler(HeroClip* actor, int actionType, const std::vector<Weak<HeroClip>>& atks, bool isEffOver);
    void recoverHpMp(int roleId);

private:
    using Armies = std::vector<Weak<HeroClip>>;
    void touchPotions(const TouchEvent& event);
    void touchButtons(const TouchEvent& event, HeroClip& leader);
    void play(HeroClip& army, int action, bool isUsMp);
    void shield(HeroClip* caster, bool isOver);
    void slam(HeroClip* caster, const Armies& victims, bool isOver);
    void freeze(HeroClip* caster, const Armies& victims, bool isOver);

    Battle& _battle;
    bool _listens = false;
    int _beforAction = 0;  ///< charged last: once more it is free
    Armies _thrown, _held; ///< by the ground slam, by the ice
};

} // namespace battle
