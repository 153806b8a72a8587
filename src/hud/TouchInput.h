#pragma once

#include "platform/display/Touch.h"

class Battle;
class HeroClip;
class MainUIWin;
class Quad;

namespace hud
{

class Portraits;

/// Handles touches on the HUD: the left part of the screen is a joystick; the portraits heal, revive and choose the
/// leader.
class TouchInput
{
public:
    TouchInput(MainUIWin& hud, Portraits& portraits);

    /// The direction in which a finger or a key steers the leader: 1 right, -1 left, 0 none.
    int heading() const;
    /// Clears the direction until the stick or a key is moved again.
    void stop();
    /// Called in each frame of the scene. Makes the leader run in the steered direction, and stop when the steering
    /// ends, unless he walks by himself. Returns whether he is steered.
    bool lead(HeroClip& leader, bool isOnWay = false);

    /// Whether the next partner touched becomes the leader.
    bool isChangeLeader() const { return __isChangeLeader; }
    void setChangeLeader(bool on);

private:
    void touch(TouchEvent& event);
    void touchEarly(const TouchEvent& event);
    void placeStick(const TouchEvent& event, const Touch* touch);
    void drive(const TouchEvent& event);
    void follow();
    void inTown(const TouchEvent& event);
    void inBattle(Battle& battle, HeroClip& leader, TouchEvent& event);
    bool touchPortraits(Battle& battle, TouchEvent& event);
    bool startChoice();
    void choose(Battle& battle, TouchEvent& event);

    MainUIWin& _hud;
    Portraits& _portraits;
    Ref<Quad> _bgImg;               ///< invisible; catches the touches
    int _finger = Touch::kNoFinger; ///< the finger that drives the stick
    bool _isInReach = false;        ///< whether that finger went down in the stick's area
    bool _isEarly = false;          ///< whether it went down after a stall, and the game still takes no touches
    bool _isSent = false;           ///< whether the leader was steered in the last frame
    bool __isChangeLeader = false;
};

} // namespace hud
