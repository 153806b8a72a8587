#pragma once

#include "kit/Texts.h"

class Skill;

namespace skill
{

/// Skill points, which all heroes share. They come back with time, or can be bought.
class SkillPoints
{
public:
    explicit SkillPoints(Skill& window) : _window(window) {}

    int count() const { return _count; }
    /// Applies what the server sends, with a hero's skills or as a push.
    void take(const Value& state, bool isPushed);

    void askPrice();                          ///< for ten points
    void showCost(int skillId, int crystals); ///< for the points that a level of this skill lacks
    bool showCostAgain(int skillId);          ///< false if that price isn't known
    void payForSp();

private:
    void setCount(int count);
    void stop();

    Skill& _window;
    Countdown _time;
    int _count = 0, _cost = 0;
    int _offeredFor = 0; ///< the skill that `_cost` is for, until the player accepts it
};

} // namespace skill
