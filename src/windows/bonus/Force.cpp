/*
 * Shows one of four guardians and raises its level for guardian power or crystals. Choosing a
 * guardian moves the highlight, restarts the looping clip and asks for that guardian's info with
 * 12300. showInfo fills the labels and keeps the owned and needed amounts that forceLvUp checks
 * before it sends a rise. Paying with crystals takes two requests: the first brings a price, and
 * confirmPrice sends the second once the player agrees. The info that follows a rise comes in
 * through dataReceive, where `_raised` tells whether it still belongs to the guardian on show.
 */
#include "windows/bonus/Force.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/PlayClip.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Visual.h"
#include "platform/text/Tones.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/adventure/arena/Arena.h"

#include <cmath>
#include <fmt/format.h>

static WindowMaker maker({.layout = "Force", .slot = &Common::forceWin, .codes = {12300, 12398}, .closeOrder = 16},
                         [](const Value&) { return make<Force>(); });
void openForceWindow() { openWindow("Force"); }

constexpr int kHighest = 30;
constexpr Point kAuras[] = {{0, -30}, {0, -10}, {2, 10}, {7, 0}}; ///< offset from the middle of each guardian
constexpr const char* kUnits[] = {"", "", "%", "%"};

void Force::initialize()
{
    setBroad(_costForceNum);
    _chooseLight->setTouchable(false); // it covers the chosen guardian
    showBalances(this,
                 {.gold = _gameMoney, .crystals = _money, .moreGold = _addGameMoneyBt, .moreCrystals = _addMoneyBt});
    chooseForce(1);
}

void Force::chooseForce(int guardian)
{
    constexpr double kEdge = 11;
    _guardian = guardian;
    // The light reaches 11 px beyond the picture at the top left: a guardian at x 100 puts it at x
    // 89.
    _chooseLight->move(forceImg(guardian)->x() - kEdge, forceImg(guardian)->y() - kEdge);
    for (int i = 1; i <= 4; ++i) {
        forceBigImg(i)->setVisible(i == guardian);
        forceName(i)->setVisible(i == guardian);
    }
    animate();
    fetch();
}

void Force::fetch()
{
    askView(this, 12300, {_guardian}, [this](const Value& info) { showInfo(info); });
}

void Force::dataReceive(int code, const Value& body)
{
    // The exchange clears `_raised` with the first 12300 that arrives here, so one rise lets one
    // info through. If guardian 2 was raised and 3 is shown by then, 2 differs from 3 and the info
    // is dropped. With `_raised` at 0 nothing matches, as guardians count from 1.
    if (code == 12300 && std::exchange(_raised, 0) == _guardian) showInfo(body); // else another one is shown by now
}

void Force::animate()
{
    if (_aura) _aura->removeFromParent(true);
    // The clip is placed from the picture's bounds in this window: for guardian 3, a picture at x
    // 100 that is 200 wide gives 100 + 100 + 2 = 202.
    Rect place = forceBigImg(_guardian)->bounds(this);
    Point shift = kAuras[_guardian - 1];
    _aura =
        playClip(this, selectResArrByName(fmt::format("forceEffcet{}", _guardian)),
                 {place.x + place.width / 2 + shift.x, place.y + place.height / 2 + shift.y}, {.fps = 0, .loop = true});
    if (_aura) _aura->setTouchable(false);
}

// The chosen guardian ------------------------------------------------------------------------------------------

/// "205%" is 205.
static double number(const Value& effect)
{
    std::string text = effect.toText();
    // Without a percent sign find returns npos, and substr then keeps the whole text.
    return Value(text.substr(0, text.find('%'))).toReal();
}

void Force::showInfo(const Value& info)
{
    // This must run before `_name` and `_lv` are overwritten. The name has to match too, because
    // going from a guardian at level 3 to another at level 8 is no rise.
    bool hasRisen = info["Name"].toText() == _name && info["Lv"].toInt() > _lv;
    if (hasRisen) celebrate();
    _name = info["Name"].toText();
    _lv = info["Lv"].toInt();
    // At level 30 the owned amount counts as 0, whatever the info says, and the label shows that
    // 0.
    _owned = _lv >= kHighest ? 0 : info["NowNum"].toInt();
    _needed = info["NeedNum"].toInt();
    _forceNum->setText(_owned);
    showNumber(_forceLv, _lv, {.prefix = "res_lvfont", .window = this});

    std::string effect = info["NowEffName"].toText(), next = info["NextEffNum"].toText();
    _effectName->setText(effect.empty() ? "无" : effect);
    _effectNum->setText(info["NowEffNum"].toText());
    _effectAddName->setText(next.empty() ? "已满级" : info["NextEffName"].toText());
    _effectAddNum->setText(next);
    // Rounding to three decimals removes the noise of binary fractions: 1.5 - 1.2 gives
    // 0.30000000000000004, which becomes 0.3.
    _gain = std::round((number(info["NextEffNum"]) - number(info["NowEffNum"])) * 1000) / 1000;

    _costForceNum->setText(fmt::format("x{}", _needed));
    _costForceNum->setColor(_owned < _needed ? Tone::Bad : 0xFFFFFF);
    if (hasRisen && _owned < _needed) ignoreRepeatedTaps(); // or another tap would cover the result with a box
    goOnInGuide(NewGuideSort::Force);
}

/// Shows what the new level has added. `_gain` still comes from the info before it.
void Force::celebrate()
{
    constexpr int kGuardianRose = 3;
    constexpr double kRise = 30;
    Common::gpuStage->mainRender->showUpEffect(kGuardianRose, Common::screenWidth / 2, Common::screenHeight / 2);
    auto gain = make<Label>("↑" + Value(_gain).toText() + kUnits[_guardian - 1],
                            TextFormat{.size = 20, .color = Tone::Good, .align = Align::Right});
    // With the same width and right alignment, the gain ends at the same edge as the value it
    // rises from.
    gain->setWidth(_effectAddNum->width());
    gain->setTouchable(false);
    gain->move(_effectAddNum->x(), _effectAddNum->y());
    setBroad(gain);
    add(gain);
    moveEffect(gain, gain->x(), gain->y() - kRise);
}

// Levels ---------------------------------------------------------------------------------------------------------

/// The answer is a price in crystals or a refusal.
void Force::rise(int guardian, bool paysCrystals, bool asksPrice)
{
    _raised = guardian;
    auto answered = [=, this](const Value& price) {
        // refused comes first, so it sees the answer even if the player has moved on. A price for
        // a guardian that is no longer shown opens no question.
        if (!refused(12301, price) && guardian == _guardian) confirmPrice(guardian, price.toInt());
    };
    askPerTap(this, _forceBt, {12301, 12300}, {guardian, int(paysCrystals), int(asksPrice)}, answered);
}

void Force::forceLvUp()
{
    if (awaitsAnswer(this, {12300})) return; // its value and price aren't shown yet
    // This comes before the VIP check, so a player who is short of power gets the box even when
    // vipForceNum is 0.
    if (_owned < _needed) {
        Common::gameMain->alertMessage(Inter::Force_NoEnoughForce);
        return openBox(_forceMinBox);
    }
    if (Common::vipForceNum < 1) return Common::gameMain->alertMessage(Inter::Common_NeedVipLv);
    rise(_guardian, false);
}

void Force::payForForce()
{
    closeBox(_forceMinBox);
    // Asks only for the price. The rise that pays goes out from confirmPrice, where asksPrice
    // keeps its default of false.
    rise(_guardian, true, true);
}

void Force::confirmPrice(int guardian, int price)
{
    Common::gameMain->openTipBox(
        strReplace(Inter::Force_NeedMoney, price),
        [window = Weak<Force>(this), guardian] {
            if (window) window->rise(guardian, true);
        },
        {}, true, false);
}

void Force::gotoPvpShop()
{
    constexpr int kHonourShop = 2;
    closeWin();
    follow([] { openArenaWindow(kHonourShop); });
}
