#pragma once

#include "battle/fighters/ArmyList.h"
#include "platform/time/Timer.h"

class Battle;

namespace battle
{

/// Two teams face each other: they line up, the first fighters run in, then the countdown starts. In the arena one pair
/// after the other fights while the rest watches; in a guild challenge everybody joins after the countdown.
class Duel
{
public:
    explicit Duel(Battle& battle) : _battle(battle) {}

    void addArenaRoleNpc(const Value& armies);
    void runAction(double seconds); ///< moves the fighters who run in
    void arenaAction();             ///< moves those who watch
    void myHeroMoveFin();           ///< the player's fighter has reached his mark
    void nextArenaRoundTime();      ///< a fighter has died
    void showKO(int camps);         ///< called when his body has gone
    void startTimer();
    void setPos(HeroClip* army); ///< back among the waiting fighters
    bool isBetweenBouts() const;

private:
    void lineUp(const ArmyList& armies, bool isOwn);
    void send(HeroClip* army);
    void sendOwn();
    void sendFoe();
    void stand(HeroClip& army, bool isOwn);
    void arrive(HeroClip& army, bool isOwn);
    void walk(HeroClip& army, double seconds);
    void countDown();
    void nextArenaRound(int camps);
    void endKo(int camps);
    void coerceStart();
    void watchKo();
    bool isSideEmpty() const;

    Battle& _battle;
    ArmyList _runArr;  ///< running to their marks
    int _runCount = 0; ///< how many have reached their marks for the next bout
    Ref<Timer> _areaKillTimer = make<Timer>(1s), _areaRestartTimer = make<Timer>(5500ms);
};

} // namespace battle
