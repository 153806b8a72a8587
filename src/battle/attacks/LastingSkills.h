#pragma once

#include "platform/base/Object.h"

#include <map>
#include <vector>

class HeroClip;
class Battle;

namespace battle
{

/// Skills that last for some time after they were cast. To add one, add a row and its function to the table in
/// LastingSkills.cpp, and the mark that shows it to Marks.
class LastingSkills
{
public:
    using Actors = std::vector<Weak<HeroClip>>;
    /// What starts them: a frame in which the fighter himself attacks, one in which his skill effect attacks, or any
    /// frame of that effect while one of the player's heroes still casts it.
    enum class From { Hands, Skill, SkillFrame };

    explicit LastingSkills(Battle& battle) : _battle(battle) {}

    /// Starts the lasting skills that belong to an action, unless they are still running.
    void begin(From from, HeroClip& caster, int action, int frame, const Actors& victims) const;
    void doSkillHandler(HeroClip* caster, int roleId, int action, const Actors& victims, bool isOver);

private:
    Battle& _battle;
    std::map<std::pair<int, int>, Actors> _held; ///< by class and action: the fighters that the skill holds
};

} // namespace battle
