#include "windows/heroes/skill/SkillPoints.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "windows/goals/Guide.h"
#include "windows/heroes/skill/Skill.h"

#include <algorithm>

namespace skill
{

constexpr int kPack = 1, kPackSize = 10, kFull = 20;
enum { Buy, Ask };

void SkillPoints::setCount(int count)
{
    Common::nowSp = _count = count;
    _fewest = std::min(_fewest, count);
    showNumber(_window._teamSkillPoint, count, {.prefix = "expfont"});
}

void SkillPoints::stop()
{
    _time.stop();
    _window._teamSkillGetLeble->setText("");
}

void SkillPoints::take(const Value& state, bool isPushed)
{
    bool isMore = state["NowSp"].toInt() > _count;
    setCount(state["NowSp"].toInt());
    // The server forgets its price when it lists skills. A price that already counted the new point would still be
    // right, and the next request would pay it.
    if (!isPushed) _offered = {};
    if (_offered.skillId && isMore) _window.fetch();
    if (state["IsStopSp"].toBool()) {
        if (isPushed) stop();
        return;
    }
    auto show = [this](int left) {
        _window._teamSkillGetLeble->setText(strReplace(Inter::Skill_SkillPointTip, converSecondToMinString(left)));
    };
    double left = std::max(1.0, state["RefreshTimer"].toReal()); // the server may round down to 0
    _time.start(&_window, left, show, [] { tell(11106, {}); });
}

void SkillPoints::askPrice()
{
    ask(&_window, 11107, {kPack, int(Ask)}, [this](const Value& answer) { answered(answer); });
}

/// The answer may be for an earlier request, if one was refused without an answer. Its value tells what it is.
void SkillPoints::answered(const Value& answer)
{
    if (refused(11107, answer)) return;
    if (int price = answer.toInt())
        return confirm(&_window, strReplace(Inter::Skill_IsBuyTenSp, price), [this] { buy(); });
    if (_count < _fewest + kPackSize) setCount(_count + kPackSize); // else the server has pushed them
    if (_count >= kFull) stop();
    _window._costMoneyMiniBox->setVisible(false); // it would still offer the points that were missing
}

void SkillPoints::buy()
{
    if (!Common::vipIsAllowBuySkillPoint) return Common::gameMain->alertMessage("VIP等级不足，无法购买");
    _fewest = _count;
    askOnce(&_window, nullptr, 11107, {kPack, int(Buy)}, [this](const Value& answer) { answered(answer); });
}

void SkillPoints::showCost(const Lack& lack, int crystals)
{
    constexpr const char* kCrystals = "tipTypeMoney";
    _offered = lack;
    _cost = crystals;
    if (lack.skillId != _window._panel.skillId()) return; // accepting it would raise the one chosen since
    if (Common::money <= crystals) return openGuideWindow(kCrystals);
    _window._costMoneyNum->setText(crystals);
    _window._buySp->setText(lack.points);
    _window.open(_window._costMoneyMiniBox);
}

bool SkillPoints::showCostAgain(const Lack& lack)
{
    if (_offered != lack) return false;
    showCost(lack, _cost);
    return true;
}

void SkillPoints::payForSp()
{
    _window._costMoneyMiniBox->setVisible(false);
    if (!canPay({.crystals = _cost})) return;
    _offered = {};
    _window._panel.studySkill(true);
}

} // namespace skill
