#pragma once

#include "platform/time/Timer.h"

class Kestor;
class RoleObj;

namespace kestor
{

/// Gives a hero the HP and MP that he recovers in a second. `share` is a factor for the part that depends on his
/// maxima.
void recover(RoleObj& hero, double bonusHp = 0, double share = 1);

/// What runs regularly while the player is connected: each frame, each second, heartbeats, the spinner for late
/// answers. Also restores the game after a reconnect.
class Pulse
{
public:
    explicit Pulse(Kestor& main);

    void connetSuccess();
    void startHeart() { _heartJumpTimer->start(); }
    void requetStart(); ///< begins to wait for an answer; the busy spinner appears if it takes long
    void requetStop();
    void reConnect(int answer);

private:
    void enterFrame();
    void second();
    void guardStalls();
    void regenerate();
    void kick(const std::string& reason);
    void rebuildScene();
    void jumpWhenReady(int cityLayoutId);
    void endBattle();

    Kestor& _main;
    Ref<Timer> _heartJumpTimer = make<Timer>(2min);
    Ref<Timer> _requestTime = make<Timer>(5s);
    Ref<Timer> _t = make<Timer>(1s);
    double _timeNum = 0; ///< when second() was last called
};

} // namespace kestor
