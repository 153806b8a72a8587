#pragma once

#include "battle/report/Ends.h"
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
} // namespace battle

/// Ends a fight: tells the server how it went, shows what it brought, or offers the loser to rise again, and leads out.
/// Which panel shows and where it leads stands in the row of the fight; each panel is a file beside this one.
class BattleReport : public BattleReportClass
{
public:
    BattleReport(int isWin, int maxHitNum, bool isTrialLast = false, bool isMyTownLive = true, int myTownNowHp = 0,
                 int myTownMaxHp = 0, const std::string& guildStr = {}, const std::string& skillNotes = {});
    ~BattleReport() override;

    void dataReceive(int code, const Value& body) override;
    /// Leads out as the fight ends; after a relive the fight goes on.
    void closeWin() override;
    /// `isNormal` false: nothing but the window goes.
    void closeWinByState(bool isNormal = true);

    void backCity() override;
    void attribute(int sortId) override;
    void nextbutten() override;

    // For the panels
    /// Counts down, then leaves by itself.
    void startCloseTimer(int seconds, std::function<void(int left)> show);
    /// The one way out; the first call counts.
    void leave(int streetId);

    const bool _isWin;
    const int _myTownNowHp, _myTownMaxHp;
    int _streetId = 0; ///< that the server names
    Countdown _closeTimer;

private:
    void initialize() override;
    void sendResult();
    void await();
    void sendAgain(int status);
    void showReport(const Value& report);
    bool hasSettlement() const;

    const battle::Kind& _end; ///< how the fights of that kind end
    const bool _isTrialLast, _isMyTownLive;
    const int _maxHitNum;
    const std::string _guildStr, _skillNotes;

    const std::unique_ptr<battle::Settlement> _settlement;
    const std::unique_ptr<battle::ReliveOffer> _relive;
    const std::unique_ptr<battle::RaidPanel> _raid;
    const std::unique_ptr<battle::DuelPanels> _duel;

    bool _isHaveRePort = false;
    std::optional<int> _superRaidStar; ///< as the first result told them
    int _tries = 0;
    Delayed _late; ///< until the result is told again
    bool _isLeaving = false;
};

namespace Common
{
inline Slot<BattleReport> battleReportWin;
}
void openBattleReportWindow(int isWin, int maxHitNum, bool isTrialLast = false, bool isMyTownLive = true,
                            int myTownNowHp = 0, int myTownMaxHp = 0, const std::string& guildStr = {},
                            const std::string& skillNotes = {});
