#pragma once

#include "platform/display/Clip.h"

class Battle;
class HeroClip;
class MyButton;

namespace battle
{

/// What a fight makes of one of its five buttons. The recharge that it shows belongs to the leader and his skill, and
/// goes on with them when another one stands here.
class SkillButton
{
public:
    SkillButton(Battle& battle, int number) : _battle(battle), _number(number) {}

    MyButton* control() const;
    Image* ring() const; ///< pulses while its skill goes on from what the leader does; the first button has none

    /// A row of `skillaction` with its skill; `goesOn` from what the leader does, or begins anew.
    void lay(const HeroClip& leader, const Value& row, bool goesOn);
    void setEnabled(bool enabled); ///< ignored while a recharge shows
    void hideRecharge();
    void step(const HeroClip* leader); ///< of the flip to another skill, and of the ring
    void stopFlip();

    int _actionType = 0;   ///< what a press starts
    int _upActionType = 0; ///< and the release; 0: nothing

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
