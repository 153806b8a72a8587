#pragma once

#include "platform/time/Timer.h"

class Battle;

namespace battle
{

/// The timers of a fight, and the 3-2-1 that opens some.
class Clocks
{
public:
    explicit Clocks(Battle& battle) : _battle(battle) {}

    void start(); ///< hears its timers
    void startFight();
    void startCountdown();        ///< 3-2-1, then everybody may act
    void startCheering();         ///< of those who look on in a duel
    void restartSkills(Ms delay); ///< the AI's next try to cast
    void stopFight();             ///< nobody casts or cheers any more
    void watchEnd(bool on);       ///< a fight whose end nobody noticed ends all the same
    void stop();
    void disAbleButton(); ///< the controls follow the permission to act

private:
    void showDigit();
    void startComplete();
    void skillTick();
    void bossTick();
    void cheer();
    void checkEnd();

    Battle& _battle;
    Ref<Timer> _startTimer = make<Timer>(1s, 3);
    Ref<Timer> _skillTimer = make<Timer>(2s);
    Ref<Timer> _bossSkillTimer = make<Timer>(5s);
    Ref<Timer> _changeActionTimer = make<Timer>(5s);
    Ref<Timer> _killTimer = make<Timer>(1s);
};

} // namespace battle
