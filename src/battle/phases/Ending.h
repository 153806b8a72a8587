#pragma once

#include "battle/phases/Outcome.h"
#include "platform/time/Timer.h"

class Battle;

namespace battle
{

/// The end of a fight: whether a death decides it, the slow motion, and the way to the result.
class Ending
{
public:
    explicit Ending(Battle& battle) : _battle(battle) {}

    void judge(int camps, bool isBodyGone); ///< called when somebody has died, and again when the body has faded
    void judgeAgain();                      ///< for deaths that came while nothing could be decided
    /// Decides the fight; only the first call counts. Takes effect in the next frame, because fighters still use the
    /// fight. `isTrialLast`: the last street of a trial is won, and `isWin` is 0 nevertheless.
    void sendBattleOver(int isWin, bool isTrialLast = false);
    void stopCheering() { cancel(_cheering); }

private:
    Outcome outcome(bool ownFell) const;
    void slowDown(bool isWon);
    void cheer();
    void finish(bool isWon);
    void endTrial(bool isWon);
    void showResult(int isWin, bool isTrialLast);
    bool endsAtHome(int isWin) const;
    void goHome();

    Battle& _battle;
    Delayed _cheering;
    bool _isMyTownLive = false; ///< whether the town still stood when the exp raid was decided
};

} // namespace battle
