#pragma once

#include "platform/time/Timer.h"

class Battle;

namespace battle
{

/// The timers of a fight, and the countdown before some fights.
class FightTimers
{
public:
    explicit FightTimers(Battle& battle) : _battle(battle) {}

    void start(); ///< connects the timers
    void startFight();
    void startCountdown();        ///< 3-2-1, then the fight begins
    void startCheering();         ///< makes the waiting fighters of a duel cheer
    void restartSkills(Ms delay); ///< the AI tries to cast again after this time
    void stopFight();             ///< ends casting and cheering
    void watchEnd(bool on);       ///< ends a fight that is over without anybody having noticed
    void stop();
    void disAbleButton(); ///< enables the controls if the player may act, else disables them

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
