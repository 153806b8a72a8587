/*
 * Shows what one hero has gained: his portrait, a number that counts up and a bar that fills once
 * per level. gainOf() does the arithmetic without touching the display, initData() starts the
 * animations, and fill() and addEffect() keep themselves going through their end callbacks. The
 * pictures come from the open report window, so that window must exist before an item is made.
 */
#include "battle/report/BattleReportHeroExpItem.h"

#include "battle/report/BattleReport.h"
#include "data/Team.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/DigitStrip.h"

constexpr int kHighestLv = 100;

battle::ExpGain battle::gainOf(int64_t nowExp, int64_t addExp, int lv, const std::function<int64_t(int lv)>& needed)
{
    // With 50 + 300 experience at level 1 and steps of 100, 200 and 400, the rest goes 350, 250,
    // 50. That gives 2 levels and a share of 50 / 400 = 0.125.
    ExpGain gain;
    int64_t rest = nowExp + addExp, next = needed(lv + 1);
    // The test for next > 0 ends the loop at the highest level; with a step of 0 it would never
    // stop. What is left over there is dropped, and the share stays 0.
    for (; next > 0 && rest >= next; next = needed(lv + gain.levels + 1)) {
        rest -= next;
        ++gain.levels;
    }
    if (next > 0 && rest > 0) gain.share = double(rest) / double(next);
    return gain;
}

BattleReportHeroExpItem::BattleReportHeroExpItem()
    : _bar(make<Image>(Common::battleReportWin.window()->selectResByName("expLine"))),
      _number(make<DigitStrip>(Common::battleReportWin.window(), "expfont")), _full(_bar->width())
{
    add(make<Image>(Common::battleReportWin.window()->selectResByName("expFrame")));
    _head->move(4, 4);
    _bar->move(62, 40);
    _number->move(117, 15);
    _number->hGap = -2;
    for (Node* part : std::initializer_list<Node*>{_head, _bar, _number}) add(part);
}

void BattleReportHeroExpItem::initData(int heroId, int addExp, int nowExp, int nowLevel)
{
    constexpr double kHead = 52;
    _head->setTexture(commonPicture("role_" + std::to_string(heroId)));
    _head->setWidth(kHead);
    _head->setHeight(kHead);
    _bar->setVisible(false);
    _number->setNumber(0);
    // At the highest level only the portrait and a 0 are shown.
    if (nowLevel >= kHighestLv) return;
    tween(this, 0.5)->to([] { return 0; }, [this](double number) { _number->setNumber(int(number)); }, addExp);
    fill(battle::gainOf(nowExp, addExp, nowLevel, [=](int lv) { return expFor(heroId, lv); }));
    addEffect("expeffect1", {-14, -19});
    addEffect("expeffect2", {50, 25});
}

/// Fills the bar once for each level gained, then up to the rest.
void BattleReportHeroExpItem::fill(battle::ExpGain gain)
{
    // A gain of {2, 0.25} fills the bar fully twice, then to a quarter. A remaining share of 0
    // hides the bar and ends the chain.
    double share = gain.levels ? 1 : gain.share;
    _bar->setVisible(share > 0);
    if (share <= 0) return;
    _bar->setWidth(0);
    tween(_bar, 0.5, easeInOut)->delay(gain.levels ? 0.2 : 0)->to(Prop::width, _full * share)->onComplete([=, this] {
        if (gain.levels) fill({gain.levels - 1, gain.share});
    });
}

/// Repeats an effect. Both effects share one counter.
void BattleReportHeroExpItem::addEffect(const char* strip, Point at)
{
    constexpr int kCycles = 6;
    auto frames = Common::battleReportWin.window()->selectResArrByName(strip);
    playClip(this, frames, at, {.pivot = ClipStyle::Own, .onEnd = [=, this] {
                                    // Both effects start once, and the first five endings of
                                    // either start another pass, so seven passes are played in
                                    // all.
                                    if (++_cycles < kCycles) addEffect(strip, at);
                                }});
}
