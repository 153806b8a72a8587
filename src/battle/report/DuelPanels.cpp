/*
 * Fills the arena or guild panel of the report window and opens it. Both go through open(), where
 * a countdown of 10 seconds and a touch lead to the same backCity(). The report has arrived by
 * then, so that call leaves the fight.
 */
#include "battle/report/DuelPanels.h"

#include "battle/report/BattleReport.h"
#include "kit/Boxes.h"

namespace battle
{

void DuelPanels::showArena(const Value& report)
{
    BattleReport& r = _report;
    const std::pair<Label*, const char*> values[] = {{r._lbl_expNum, "Exp"},
                                                     {r._lbl_gameMoneyNum, "GameMoney"},
                                                     {r._lbl_honorNum, "ArenaDot"},
                                                     {r._lbl_pvpRankUp, "NowRank"},
                                                     {r._lbl_pvpRankUpNum, "UpRank"}};
    for (auto [label, key] : values) label->setText(report[key].toInt());
    r._movie_winEffect->setTouchable(false);
    r._img_teamWinImg->setVisible(false);
    // The rank labels go with the pictures of a win, although they are filled in either case.
    setShown({r._img_winBigImg, r._movie_winEffect, r._img_pvpWinImg, r._lbl_pvpRankUp, r._lbl_pvpRankUpNum}, r._isWin);
    for (Node* part : {r._img_loseBigImg.get(), r._img_pvpLoseImg.get()}) part->setVisible(!r._isWin);
    open(r._container_pvpReporBox, r._lbl_pvpCountTime);
}

void DuelPanels::showGuild()
{
    _report._img_guildWinImg->setVisible(_report._isWin);
    _report._img_guildLoseImg->setVisible(!_report._isWin);
    open(_report._container_guildPvpBox, _report._lbl_guildCountTime);
}

void DuelPanels::open(Container* panel, Label* seconds)
{
    constexpr int kSeconds = 10;
    panel->setVisible(true);
    _report.startCloseTimer(kSeconds, [seconds](int left) { seconds->setText(left); });
    listen(&_report, TouchEvent::kType, &_report, [this](TouchEvent& event) {
        // Only the end of a touch counts, so a finger that is still down doesn't close the panel.
        if (event.touch(&_report, TouchPhase::Ended)) _report.backCity();
    });
}

} // namespace battle
