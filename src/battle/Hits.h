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

/// One blow, whatever strikes: the fighter's own hands, a skill that he has set free, his projectile.
struct Blow {
    enum Kind { Hands, Skill, Arrow } kind;
    HeroClip& attacker;
    const SkillObj& hit;
    const std::string &spark, &sound;
    double angle;
    std::vector<Weak<HeroClip>>& victims; ///< who will react to it
};

/// Whom a blow meets, what it costs him and what it brings; the combo.
class Hits
{
public:
    explicit Hits(Battle& battle) : _battle(battle) {}

    void attackAction(HeroClip* army);
    void skillAction(SkillClip* clip, HeroClip* owner);
    void strike(const Blow& blow, HeroClip& foe);
    static bool isTarget(const HeroClip& army); ///< can be struck at all

    void blackHoleAction(SkillClip* clip);
    void blackHoleAction2(HeroClip* army, double k);
    void reSetPos(int camps);
    void addBigShadow(HeroClip* army);
    void step();            ///< the combo breaks, after-images fade
    void tellCombo() const; ///< to the goal of an elite stage
    void clear();           ///< for the next record

private:
    void reward(const Blow& blow, int damage);
    void count(const Blow& blow, const HeroClip& foe, int damage, bool isCritical);
    void stop(HeroClip& army, int ms);
    void showCombo() const;
    void addShadow(const HeroClip& army);
    std::vector<HeroClip*> pulled(const Weak<HeroClip>& target, int camps) const;

    Battle& _battle;
    int _idleFrames = 0; ///< since the combo's last hit
    std::vector<Ref<Image>> _shadows;
};

} // namespace battle
