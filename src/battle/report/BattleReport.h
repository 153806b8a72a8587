#pragma once

#include "battle/report/LeaveFight.h"
#include "battle/report/Result.h"
#include "childclass/BattleReportClass.h"
#include "data/Windows.h"
#include "kit/Texts.h"

namespace battle
{
class DuelPanels;
class RaidPanel;
class ReliveOffer;
class Settlement;

constexpr int kLeftTrial = -1; ///< instead of the best combo, when the player leaves a trial from the town
} // namespace battle

/// The window at the end of a fight. Sends the result, shows the rewards or offers a revive, and leads out of the
/// fight. The table of fights (data/Fight.cpp) says which panel is shown and where it leads; each panel has a file in
/// this folder.
class BattleReport : public BattleReportClass
{
public:
    BattleReport(int isWin, int maxHitNum, bool isTrialLast = false, bool isMyTownLive = true, int myTownNowHp = 0,
                 int myTownMaxHp = 0, const std::string& guildStr = {}, const std::string& skillNotes = {});
    ~BattleReport() override;

    void dataReceive(int code, const Value& body) override;
    /// Leaves in the way that fits the result; after a revive the fight goes on.
    void closeWin() override;
    /// `isNormal` = false only closes the window.
    void closeWinByState(bool isNormal = true);

    void backCity() override;
    void attribute(int sortId) override;
    void nextbutten() override;

    // For the panels
    /// Leaves by itself after a countdown.
    void startCloseTimer(int seconds, std::function<void(int left)> show);
    /// Leaves the fight. Only the first call counts.
    void leave(int streetId);

    const bool _isWin;
    const int _myTownNowHp, _myTownMaxHp;
    int _streetId = 0; ///< named by the server
    Countdown _closeTimer;

private:
    void initialize() override;
    void sendResult();
    void await();
    void sendAgain(int status);
    void leaveWithoutReport();
    void showReport(const Value& report);
    bool hasSettlement() const;

    const battle::Kind& _end; ///< how fights of this kind end
    const bool _isTrialLast, _isMyTownLive;
    const int _maxHitNum;
    const std::string _guildStr, _skillNotes;

    const std::unique_ptr<battle::Settlement> _settlement;
    const std::unique_ptr<battle::ReliveOffer> _relive;
    const std::unique_ptr<battle::RaidPanel> _raid;
    const std::unique_ptr<battle::DuelPanels> _duel;

    bool _isHaveRePort = false;
    std::optional<int> _superRaidStar; ///< as reported the first time
    int _tries = 0;
    bool _isRepeated = false; ///< the connection broke after the result was sent, so the server may have counted it
    Delayed _late;            ///< until the result is sent again
    bool _isLeaving = false;
};

namespace Common
{
inline Slot<BattleReport> battleReportWin;
}
void openBattleReportWindow(int isWin, int maxHitNum, bool isTrialLast = false, bool isMyTownLive = true,
                            int myTownNowHp = 0, int myTownMaxHp = 0, const std::string& guildStr = {},
                            const std::string& skillNotes = {});
