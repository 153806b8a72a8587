#pragma once

#include "platform/base/Object.h"

#include <map>
#include <vector>

class HeroClip;
class Battle;

namespace battle
{

/// Skills that go on by themselves after they were cast. A new one is a row with its function in the source, and the
/// mark that shows it.
class Lasting
{
public:
    using Actors = std::vector<Weak<HeroClip>>;
    /// What begins them: a blow, one of a skill set free, or any frame of that while an own hero still casts it.
    enum class From { Hands, Skill, SkillFrame };

    explicit Lasting(Battle& battle) : _battle(battle) {}

    /// Whatever lasts of this action begins, unless it still runs.
    void begin(From from, HeroClip& caster, int action, int frame, const Actors& victims) const;
    void doSkillHandler(HeroClip* caster, int roleId, int action, const Actors& victims, bool isOver);

private:
    Battle& _battle;
    std::map<std::pair<int, int>, Actors> _held; ///< by class and action: whom it has taken hold of
};

} // namespace battle
