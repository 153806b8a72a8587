#pragma once

#include "battle/ArmyList.h"
#include "platform/time/Timer.h"

class Battle;

namespace battle
{

/// Two teams that face each other: they line up, the front fighters run in, 3-2-1. In the arena one pair fights after
/// the other while the rest looks on; in the guild's challenge everybody joins in after the countdown.
class Duel
{
public:
    explicit Duel(Battle& battle) : _battle(battle) {}

    void addArenaRoleNpc(const Value& armies);
    void runAction(double seconds); ///< who runs in
    void arenaAction();             ///< who cheers
    void myHeroMoveFin();           ///< the player's fighter has come to his mark
    void nextArenaRoundTime();      ///< a fighter has died
    void showKO(int camps);         ///< his body has gone
    void startTimer();
    void setPos(HeroClip* army); ///< back among those who look on
    bool isBetweenBouts() const;

private:
    void lineUp(const ArmyList& armies, bool isOwn);
    void send(HeroClip* army, int goal);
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
    ArmyList _runArr;  ///< on their way to their marks
    int _runCount = 0; ///< who have come there for the next bout
    Ref<Timer> _areaKillTimer = make<Timer>(1s), _areaRestartTimer = make<Timer>(5500ms);
};

} // namespace battle
