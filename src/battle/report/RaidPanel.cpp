/*
 * Shows the rewards of a daily dungeon. show() opens the box for gold, for experience or for
 * neither, and the first two register their numbers as rows through addRow(). count() then raises
 * the rows on each frame until they reach their end. Items are listed below, and a countdown of 10
 * seconds leaves by itself.
 */
#include "battle/report/RaidPanel.h"

#include "battle/report/BattleReport.h"
#include "battle/report/BattleReportHeroExpItem.h"
#include "data/Common.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "kit/assets/SoundAction.h"
#include "kit/Goods.h"
#include "kit/Numbers.h"
#include "stage/CountUp.h"

namespace battle
{

void RaidPanel::show(const Value& report)
{
    constexpr int kSeconds = 10;
    _report._container_goldRaidBox->setVisible(Common::fight.kind == BattleKind::RaceRaid);
    _report._container_expRaidBox->setVisible(Common::fight->defendsTown);
    _report._container_doneBox->setVisible(Common::fight.kind != BattleKind::RaceRaid && !Common::fight->defendsTown);
    if (Common::fight.kind == BattleKind::RaceRaid) showGold(report["GameMoney"].toInt());
    if (Common::fight->defendsTown) showExp(report["Exp"].toInt());
    // Comes after showGold() and showExp(), which fill the rows; without rows no listener is
    // needed.
    if (!_rows.empty()) listen(&_report, "enterFrame", &_report, [this] { count(); });
    if (report["GoodsList"].empty()) {
        constexpr double kAlone = 50;
        _report._raidGoodsBg->setVisible(false);
        // The shift is added to the current position, so a second call of show() would move the
        // boxes again.
        for (Node* box : {_report._container_goldRaidBox, _report._container_expRaidBox, _report._container_doneBox})
            box->setY(box->y() + kAlone);
    }
    showGoods(_report._list_itemRaidList, report["GoodsList"], {.width = 526, .step = 74, .names = true});
    _report._container_raidReportBox->setVisible(true);
    SoundAction::playSound("battlereport");
    _report.startCloseTimer(kSeconds, [this](int left) { _report._lbl_countTime->setText(left); });
}

void RaidPanel::showGold(int gold)
{
    constexpr double kBeside = 35;
    auto digits = make<QuadBatch>();
    digits->move(_report._img_goldAdd->x() + kBeside, _report._img_goldAdd->y());
    _report._container_goldRaidBox->add(digits);
    addRow(digits, "gold_", gold);
}

/// Shows the experience. The number is only what the fight hasn't shown yet; the heroes' bars get all of it.
void RaidPanel::showExp(int exp)
{
    // 300 of 1200 HP give 0.25, shown as 25. A maximum of 0 gives 0 instead of a division by zero.
    double share = _report._myTownMaxHp ? double(_report._myTownNowHp) / _report._myTownMaxHp : 0;
    addRow(_report._qb_expPoint, "towerbluefont", Value(std::abs(int64_t(exp) - Common::expRaidExpNum)).toInt());
    addRow(_report._qb_towerHpPoint, "towerredfont", int(std::abs(share * 100)));

    constexpr double kGap = 20, kWidth = 500;
    auto row = make<Container>();
    double x = 0;
    for (const RoleObj* hero : team()) {
        if (hero->Position <= 0) continue;
        auto bar = make<BattleReportHeroExpItem>();
        bar->move(x, 10);
        // Measured before initData(), so the spacing doesn't depend on the hero's portrait or
        // numbers.
        x += bar->width() + kGap;
        row->add(bar);
        bar->initData(hero->RoleId, exp, hero->NowExp(), hero->Lv);
    }
    // x still holds one gap too many. Two bars 130 wide bring it to 300, the row is 280 wide, and
    // it starts at (500 - 280) / 2 = 110.
    row->setX(int((kWidth - (x - kGap)) / 2));
    _report._container_expRoleBox->add(row);
}

void RaidPanel::addRow(QuadBatch* digits, const char* font, int end)
{
    _rows.push_back({digits, font, end});
    // Draws the 0 at once. A row that ends at 0 is skipped by count() and would otherwise stay
    // blank.
    showNumber(digits, 0, {font, &_report});
}

void RaidPanel::count()
{
    for (Row& row : _rows) {
        if (row.shown == row.end) continue;
        row.shown = countUp(row.shown, row.end);
        showNumber(row.digits, row.shown, {row.font, &_report});
    }
}

} // namespace battle
