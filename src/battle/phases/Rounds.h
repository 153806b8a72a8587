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
/// Distance to the next area after a wave; 0 after the last wave. Waves count from 1.
int goDistance(int waves, int wave);
/// The limits for the fighters in the next area; a negative distance leads to the left. The leader's foot is at `x` +
/// `px`.
Range nextArea(Range now, int distance, int x, int px);

/// The waves of a fight, and the way between them.
class Rounds
{
public:
    explicit Rounds(Battle& battle) : _battle(battle) {}

    void getDisRoleX();  ///< sets the distance to the next area
    void waveCleared();  ///< called when another wave follows
    void checkGoPoint(); ///< requests the next wave when the leader has come far enough
    void sendNextRound();
    void askForRound(); ///< repeats the request until the wave comes
    void sendArmyDead(int id, int isLast = 0);
    void nextRound(const Value& record);
    void goOn(); ///< called after a revive

private:
    void askIn(Ms pause);
    void askAgain();

    Battle& _battle;
    Delayed _retry;
    int _tries = 0; ///< requests sent for this wave
};

} // namespace battle
