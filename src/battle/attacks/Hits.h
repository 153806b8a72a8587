#pragma once

#include "data/Records.h"

#include <string>
#include <vector>

class Clip;
class HeroClip;
class Image;
class SkillClip;
class Battle;

namespace battle
{

/// One hit, by a fighter himself, by a skill effect, or by a projectile.
struct Blow {
    enum Kind { Hands, Skill, Arrow } kind;
    HeroClip& attacker;
    const SkillObj& hit;
    const std::string &spark, &sound;
    double angle;
    std::vector<Weak<HeroClip>>& victims; ///< those who will react to it
};

/// Finds out who is hit, and applies the damage, the rewards and the combo counter.
class Hits
{
public:
    explicit Hits(Battle& battle) : _battle(battle) {}

    void attackAction(HeroClip* army);
    void skillAction(SkillClip* clip, HeroClip* owner);
    void strike(const Blow& blow, HeroClip& foe);
    static bool isTarget(const HeroClip& army); ///< can be hit at all

    void blackHoleAction(SkillClip* clip);
    void blackHoleAction2(HeroClip* army, double k);
    void reSetPos(int camps);
    void addBigShadow(HeroClip* army);
    void step();            ///< ends the combo after a while and fades the after-images; called every frame
    void tellCombo() const; ///< reports the combo to the goal of an elite stage
    void clear();           ///< for a new battle record

private:
    void reward(const Blow& blow, int damage);
    void count(const Blow& blow, const HeroClip& foe, int damage, bool isCritical);
    void stop(HeroClip& army, int ms);
    void showCombo() const;
    void addShadow(const HeroClip& army);
    std::vector<HeroClip*> pulled(const Weak<HeroClip>& target, int camps) const;

    Battle& _battle;
    int _idleFrames = 0; ///< since the last hit
    std::vector<Ref<Image>> _shadows;
};

} // namespace battle
