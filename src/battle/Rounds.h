#pragma once

#include "platform/base/Value.h"
#include "platform/time/Timer.h"

class Battle;

namespace battle
{

struct Range {
    int min, max;
    bool operator==(const Range&) const = default;
};
/// How far the next area of a stage lies after a wave, both counted from 1; 0 after the last one.
int goDistance(int waves, int wave);
/// Where the fighters may go from then on; below 0 the way leads left. The foot of the leader is at `x` + `px`.
Range nextArea(Range now, int distance, int x, int px);

/// The waves of a fight, the way from one to the next, and its end.
class Rounds
{
public:
    explicit Rounds(Battle& battle) : _battle(battle) {}

    void getDisRoleX();  ///< how far the next area lies
    void waveCleared();  ///< and more follow
    void checkGoPoint(); ///< whether the leader has come far enough for the next wave
    void sendNextRound();
    void askForRound(); ///< until it comes
    void sendArmyDead(int id, int isLast = 0);
    void nextRound(const Value& record);
    /// Decides the fight; the first one stands. Carried out when the next frame begins, for fighters still use it.
    void sendBattleOver(int isWin, bool isTrialLast = false);
    void goOn();   ///< the team has risen
    void goHome(); ///< the town opens in a moment

private:
    void askIn(Ms pause);
    void askAgain();
    void end(int isWin, bool isTrialLast);
    bool endsAtHome(int isWin) const;

    Battle& _battle;
    Delayed _retry;
    int _tries = 0; ///< for one wave
};

} // namespace battle
