#pragma once

#include "platform/display/Touch.h"

class Battle;
class City;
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
    void stop() { hold(None); }
    /// Whoever may walk from now on goes where a finger has pushed the stick meanwhile.
    void steer();

    /// The next partner that is touched takes the lead.
    bool isChangeLeader() const { return __isChangeLeader; }
    void setChangeLeader(bool on);

private:
    enum Side { Left = -1, None = 0, Right = 1 };

    void touch(TouchEvent& event);
    void letGo(const TouchEvent& event);
    void inTown(City& city, TouchEvent& event, const Touch& touch);
    void inBattle(Battle& battle, HeroClip& leader, TouchEvent& event, const Touch& touch);
    bool touchPortraits(Battle& battle, TouchEvent& event);
    bool startChoice();
    void choose(Battle& battle, TouchEvent& event);
    void placeStick(const TouchEvent& event, int reach);
    void drive(const TouchEvent& event);
    void showStick();
    void hideStick();
    Side side() const;
    void hold(Side side);
    bool released(TouchEvent& event) const;

    MainUIWin& _hud;
    Portraits& _portraits;
    Ref<Quad> _bgImg;             ///< what the fingers touch
    int _finger = Touch::kNobody; ///< that drives the stick
    bool _isInReach = false;      ///< of the stick, where it began
    bool __isChangeLeader = false;
};

} // namespace hud
