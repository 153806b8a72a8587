#pragma once

#include "childclass/TeamBattleReportClass.h"
#include "data/Windows.h"

/// The window between two stages of the guild's team raid: a free chest, another one for crystals, then the next stage
/// or home.
class TeamBattleReport : public TeamBattleReportClass
{
public:
    void getAward(int index) override;
    void continueChallengeBt() override;
    void leaveBt() override;
    void stay() { _continueChallengeBt->setEnabled(true); } ///< the next stage couldn't be started

private:
    void initialize() override;
    void showStage(const Value& report);
    Image* chest(int index) const { return index == 1 ? _CloseBoxBg1 : _CloseBoxBg2; }
    void chestOpened(int index, bool isPaid);
    void showNextPower();
    void showWays();
    bool isLastStage() const { return _currentHard >= _maxHard; }

    int _needMoney = -1; ///< price of the second chest
    int _currentHard = -1, _maxHard = -1;
    int _nextPower = -1;
    bool _isGetReward = false; ///< the free chest has been opened
};

namespace Common
{
inline Slot<TeamBattleReport> teamBattleReportWin;
}
void openTeamBattleReportWindow();
