#pragma once

#include "platform/display/Image.h"

class DigitStrip;

namespace battle
{

/// How a hero's bar moves: full once for each level gained, then up to a share of the next level.
struct ExpGain {
    int levels = 0;
    double share = 0;
    bool operator==(const ExpGain&) const = default;
};
/// `needed(lv)` is the experience from the previous level to `lv`; 0 = there is no such level.
ExpGain gainOf(int64_t nowExp, int64_t addExp, int lv, const std::function<int64_t(int lv)>& needed);

} // namespace battle

/// A hero's portrait with an experience bar that fills up with what he has gained.
class BattleReportHeroExpItem : public Container
{
public:
    BattleReportHeroExpItem();
    void initData(int heroId, int addExp, int nowExp, int nowLevel);

private:
    void fill(battle::ExpGain gain);
    void addEffect(const char* strip, Point at);

    Ref<Image> _head = make<Image>(), _bar;
    Ref<DigitStrip> _number;
    double _full;    ///< the bar's width
    int _cycles = 0; ///< passes of both effects so far
};
