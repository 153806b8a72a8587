#pragma once

#include "platform/display/Clip.h"

class Battle;
class HeroClip;
class MyButton;

namespace battle
{

/// One of the five skill buttons. The cooldown that it shows belongs to the leader's skill, and continues even while
/// the button shows another skill.
class SkillButton
{
public:
    SkillButton(Battle& battle, int number) : _battle(battle), _number(number) {}

    MyButton* control() const;
    Image* ring() const; ///< pulses if the skill continues the leader's chain; null for the first button

    /// Sets the skill: a row of `skillaction` joined with `skill`. `goesOn`: it continues the leader's chain.
    void lay(const HeroClip& leader, const Value& row, bool goesOn);
    void setEnabled(bool enabled); ///< ignored during a cooldown
    void hideRecharge();
    void step(const HeroClip* leader); ///< animates the flip to another skill, and the ring
    void stopFlip();

    int _actionType = 0;   ///< the action that a press starts
    int _upActionType = 0; ///< the action that the release starts; 0 = none

private:
    enum Flip { Still, Shrinks, Grows };
    void dress(const HeroClip& leader, const Value& row);
    void showRecharge(const HeroClip& leader);
    void flip();

    Battle& _battle;
    const int _number;
    Flip _flip = Still;
    Ref<Clip> _recharge;
};

} // namespace battle
