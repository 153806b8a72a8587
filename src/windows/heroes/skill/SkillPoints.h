#pragma once

#include "kit/Texts.h"

class Skill;

namespace skill
{

/// Skill points: one pool for all heroes. They grow back, or are bought.
class SkillPoints
{
public:
    explicit SkillPoints(Skill& window) : _window(window) {}

    int count() const { return _count; }
    /// From the server: with a hero's skills, or pushed.
    void take(const Value& state, bool isPushed);

    void askPrice();             ///< of ten
    void showCost(int crystals); ///< of those that a level lacks
    void payForSp();

private:
    void setCount(int count);
    void stop();

    Skill& _window;
    Countdown _time;
    int _count = 0, _cost = 0;
};

} // namespace skill
