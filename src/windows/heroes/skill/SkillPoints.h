#pragma once

#include "kit/Texts.h"

class Skill;

namespace skill
{

/// The points that a skill lacks for its next level.
struct Lack {
    int skillId = 0, points = 0;
    bool operator==(const Lack&) const = default;
};

/// Skill points, which all heroes share. They come back with time, or can be bought.
class SkillPoints
{
public:
    explicit SkillPoints(Skill& window) : _window(window) {}

    int count() const { return _count; }
    /// Applies what the server sends, with a hero's skills or as a push.
    void take(const Value& state, bool isPushed);

    void askPrice();                               ///< for ten points
    void showCost(const Lack& lack, int crystals); ///< for the missing points
    bool showCostAgain(const Lack& lack);          ///< false if that price isn't known
    void payForSp();

private:
    void setCount(int count);
    void stop();
    void answered(const Value& answer);
    void buy();

    Skill& _window;
    Countdown _time;
    int _count = 0, _cost = 0;
    int _fewest = 0; ///< since ten points were paid for
    Lack _offered;   ///< what `_cost` pays for; empty once the server has forgotten that price
};

} // namespace skill
