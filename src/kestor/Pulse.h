#pragma once

#include "platform/time/Timer.h"

class Kestor;
class RoleObj;

namespace kestor
{

/// What a hero regains within a second of rest, as a share of the maxima; in whole points.
void recover(RoleObj& hero, double bonusHp = 0, double share = 1);

/// The beat of a session: frames, seconds, heartbeats, the patience for answers; and the way back after a drop.
class Pulse
{
public:
    explicit Pulse(Kestor& main);

    void connetSuccess();
    void startHeart() { _heartJumpTimer->start(); }
    void requetStart(); ///< an answer is awaited: shows the busy spinner when it takes long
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
    double _timeNum = 0; ///< when the last second passed
};

} // namespace kestor
