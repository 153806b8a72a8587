#pragma once

#include "platform/display/Touch.h"

class Battle;
class HeroClip;
class MainUIWin;
class Quad;

namespace hud
{

class Portraits;

/// Fingers on the HUD: the left part of the screen becomes a joystick, the portraits heal, revive and choose who leads.
class TouchInput
{
public:
    TouchInput(MainUIWin& hud, Portraits& portraits);

    /// Where a finger or a key sends the leader: 1 right, -1 left, 0 nowhere.
    int heading() const;
    /// Nowhere, until the stick or a key is moved anew.
    void stop();
    /// In each frame of his scene: he goes where he is sent, if he can, and stands once nobody sends him any more
    /// and he doesn't walk by himself.
    bool lead(HeroClip& leader, bool isOnWay = false);

    /// The next partner that is touched takes the lead.
    bool isChangeLeader() const { return __isChangeLeader; }
    void setChangeLeader(bool on);

private:
    void touch(TouchEvent& event);
    void placeStick(const TouchEvent& event, int reach);
    void drive(const TouchEvent& event);
    void follow();
    void inTown(const TouchEvent& event);
    void inBattle(Battle& battle, HeroClip& leader, TouchEvent& event);
    bool touchPortraits(Battle& battle, TouchEvent& event);
    bool startChoice();
    void choose(Battle& battle, TouchEvent& event);

    MainUIWin& _hud;
    Portraits& _portraits;
    Ref<Quad> _bgImg;             ///< what the fingers touch
    int _finger = Touch::kNobody; ///< that drives the stick
    bool _isInReach = false;      ///< of the stick, where it began
    bool _isSent = false;         ///< the leader, in the last frame
    bool __isChangeLeader = false;
};

} // namespace hud
