/*
 * Runs the gold wheel: requests one or ten spins, shows the result and then gives the buttons
 * back. The buttons lead to spin(), which checks the request and keeps it in `_spin`;
 * buyGameMoney() sends it and marks `_info` as old. answered() hands the rows to settle() for the
 * pointer or to reveal() for the list, and both paths end in giveButtonsBack(), which fetches new
 * info if it is still old. turn() runs every frame and drives the pointer while `_state` is
 * Turning or Settling.
 */
#include "windows/goods/MoneyTree.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Visual.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goods/GoodListItem_MoneyTree.h"
#include "windows/goods/Vip.h"

#include <cmath>
#include <fmt/format.h>
#include <numbers>

static WindowMaker
    maker({.layout = "MoneyTree", .slot = &Common::moneyTreeWin, .codes = {12700, 12798}, .closeOrder = 17},
          [](const Value&) { return make<MoneyTree>(); });
void openMoneyTreeWindow() { openWindow("MoneyTree"); }

constexpr int kTen = 10;
constexpr double kRise = 200; ///< how far a crit pop-up rises while it fades, in px
// setRotation() takes radians, while `_way` and the sectors are in degrees.
constexpr double kDegree = std::numbers::pi / 180;

void MoneyTree::initialize()
{
    showOnly({}, {_critGoldBox, _moneyTreeMinBox, _freeBt1, _freeBt2});
    double x = std::floor(_gotoMoney->width() / 2), y = _gotoMoney->height() * 2 / 3;
    _gotoMoney->setPivot(x, y);
    // Moving the picture by the new pivot keeps it where the layout put it; only its centre of
    // rotation changes.
    _gotoMoney->move(_gotoMoney->x() + x, _gotoMoney->y() + y);
    _gotoMoney->setTouchable(false);
    _pickMoneyList->setRow<GoodListItem_MoneyTree>();
    _pickMoneyList->setLayout(ListLayout::vertical(-10, 4));
    for (Label* label : {_treeTimes1Num.get(), _treeTimes2Num.get()}) label->setText(converSecondToDateString(0));
    listen(this, "enterFrame", this, [this](Event& event) { turn(event.data.toReal()); });
    // buyGameMoney() repeats `_spin`, which stands for a single paid spin until another one has
    // been requested.
    setGuideRows(this, {{"costbuttenBt", [this] { _freeBt1->visible() ? freeMoneyTree() : buyGameMoney(); }},
                        {"moneyBigBlackBox", [this] { closeWin(); }}});
    fetch();
}

void MoneyTree::fetch()
{
    askView(this, 12700, {}, [this](const Value& info) { showInfo(info); });
}

void MoneyTree::dataReceive(int code, const Value& body)
{
    if (code == 12700) showInfo(body); // some servers send it after each spin
}

void MoneyTree::showInfo(const Value& info)
{
    int64_t used = info["NowNum"].toInt(), most = info["MaxNum"].toInt();
    // Has to be worked out before `_info` is overwritten. If 5 spins were left and now there are
    // 10, the buttons come back. After an ordinary spin the rest falls, say from 5 to 4, and they
    // stay as they are, because an animation may still be running.
    bool hasMore = most - used > _info["MaxNum"].toInt() - _info["NowNum"].toInt(); // a new day or VIP level
    _info = info;
    _isOld = false;
    _baseMonsy->setText(info["GameMoney"].toInt());
    _costMoney->setText(info["NeedMoney"].toInt());
    _numberOfTimes->setText(fmt::format("{}/{}", most - used, most));
    tellGuide("info");
    // Hides the free button while time is left and shows it when the countdown ends. A negative
    // time counts as 0.
    auto wait = [](Countdown& countdown, Label* label, Node* button, double seconds) {
        button->setVisible(seconds <= 0);
        countdown.start(label, std::max(seconds, 0.0), [button] { button->setVisible(true); });
    };
    wait(_untilOne, _treeTimes1Num, _freeBt1, info["BuyMoney1"].toReal());
    wait(_untilTen, _treeTimes2Num, _freeBt2, info["BuyMoney10"].toReal());
    for (MyButton* button : {_costbuttenBt.get(), _tenbuttenBt.get()})
        if (hasMore) button->setEnabled(true);
    // Comes after the buttons may have been enabled above, so that these limits have the last
    // word.
    if (used >= most) _costbuttenBt->setEnabled(false);
    if (!info["NeedMoney_10"].toInt()) _tenbuttenBt->setEnabled(false);
}

// Spinning -----------------------------------------------------------------------------------------------------

void MoneyTree::payForMoney()
{
    if (!awaitsAnswer(this, {12700})) spin({.isTen = false, .isFree = false}); // the price may have changed
}

void MoneyTree::payForTenMoney()
{
    if (_info.isAbsent() || awaitsAnswer(this, {12700})) return;
    int price = _info["NeedMoney_10"].toInt();
    // A price of 0 means that ten spins aren't on offer at present.
    if (!price) return offerMore();
    confirmPrice(this, Inter::MoneyTree_MoneyTip, price, [this] {
        spin({.isTen = true, .isFree = !_untilTen.left()}); // they may be free by now
    });
}

void MoneyTree::spin(Spin spin)
{
    // Compared before `_spin` is replaced below. After a free single spin, a second one has to
    // wait for new info, while ten free ones may start at once.
    bool isRepeated = spin.isTen == _spin.isTen && spin.isFree == _spin.isFree;
    if (_info.isAbsent() || (spin.isFree && _isOld && isRepeated)) return; // whether there is another isn't known yet
    if (!spin.isFree && !canPay({.crystals = _info["NeedMoney"].toInt()})) return;
    // Free spins skip this limit as well as the check of the balance.
    if (!spin.isFree && _info["NowNum"].toInt() >= _info["MaxNum"].toInt()) {
        for (MyButton* button : {_costbuttenBt.get(), _tenbuttenBt.get()}) button->setEnabled(true);
        return offerMore();
    }
    _spin = spin;
    if (!spin.isTen) {
        _gotoMoney->setRotation(0);
        // The pointer turns at full speed until the answer arrives. Ten spins leave it alone.
        _state = Turning;
    }
    buyGameMoney();
    for (MyButton* button : {_costbuttenBt.get(), _tenbuttenBt.get()}) button->setEnabled(false);
}

void MoneyTree::buyGameMoney()
{
    // Both callbacks keep a copy of the request, since `_spin` may be replaced by another one
    // before the answer. The second passes an empty Value, which answered() treats as a failure.
    askOnce(
        this, nullptr, 12701, {_spin.isTen ? kTen : 1, int(_spin.isFree)},
        [this, spin = _spin](const Value& rows) { answered(spin, rows); },
        [this, spin = _spin] { answered(spin, {}); });
    _isOld = true;
}

/// Offers a higher VIP level, which allows more spins.
void MoneyTree::offerMore()
{
    // At the highest level there is nothing left to offer, so a plain message has to do.
    if (Common::vipLv >= Vip::MAX_VIP_LV) return Common::gameMain->alertMessage(Inter::MoneyTree_NoHaveNum);
    confirm(this, Inter::MoneyTree_VipTip, [] { follow([] { openVipWindow(); }); });
}

void MoneyTree::answered(Spin spin, const Value& rows)
{
    if (rows.isList() && !rows.empty()) return spin.isTen ? reveal(rows) : settle(rows);
    refused(12701, rows);
    if (_state == Settling) return; // an earlier spin hasn't shown its gain yet, and enables the buttons afterwards
    // When ten spins fail, the pointer isn't reset, because a single spin may still be using it.
    if (!spin.isTen) {
        _state = Idle;
        _gotoMoney->setRotation(0);
    }
    giveButtonsBack();
}

void MoneyTree::giveButtonsBack()
{
    _costbuttenBt->setEnabled(true);
    _tenbuttenBt->setEnabled(_info["NeedMoney_10"].toInt() > 0);
    if (_spin.isFree) ignoreRepeatedTaps(); // or another tap would buy a spin
    if (_spin.isFree && _isOld) (_spin.isTen ? _freeBt2 : _freeBt1)->setVisible(false); // there may be no other one
    // If the server has sent the info by itself in the meantime, showInfo() has cleared `_isOld`
    // and no request is needed.
    if (_isOld) fetch();
    tellGuide("turned");
}

// The pointer --------------------------------------------------------------------------------------------------

/// Where a multiplier is on the wheel, in degrees clockwise from the pointer's first position.
static double sectorOf(int times)
{
    // The index gives the angle: 6 is at index 2, so at 2 * 60 = 120 degrees. A multiplier that
    // isn't listed ends up in the last sector, at 300 degrees, like 1.
    constexpr int kClockwise[] = {10, 8, 6, 4, 2, 1};
    constexpr double kSector = 60;
    int sector = 0;
    while (sector < int(std::size(kClockwise)) - 1 && kClockwise[sector] != times) ++sector;
    return sector * kSector;
}

void MoneyTree::settle(const Value& rows)
{
    _rows = rows;
    // Adds one full turn: a multiplier of 4 gives 180 + 360 = 540 degrees. The way counts from the
    // first position, so the rotation returns to 0 wherever the pointer was.
    _way = sectorOf(rows[0]["CritNum"].toInt()) + 360;
    _gotoMoney->setRotation(0);
    _state = Settling;
}

/// Called every frame. Makes one step for each 1/60 s.
void MoneyTree::turn(double seconds)
{
    constexpr double kFps = 60;
    // Drops the remainder, so that the next spin doesn't start with leftover steps.
    if (_state == Idle) return void(_frames = 0);
    // At 30 frames per second each call makes two steps; at 120, every second call makes one. The
    // state is tested again each time because step() may finish the spin.
    for (_frames += seconds * kFps; _frames >= 1 && _state != Idle; --_frames) step();
}

void MoneyTree::step()
{
    constexpr double kTurning = 40 * kDegree, kSettling = 0.06;
    if (_state == Turning) return _gotoMoney->setRotation(_gotoMoney->rotation() + kTurning);
    // Each step covers 6% of what is left, so the pointer slows down evenly. From 540 degrees the
    // first step is 32.4, and after 102 steps, about 1.7 s, less than 1 degree remains and the
    // spin ends.
    _gotoMoney->setRotation(_gotoMoney->rotation() + _way * kSettling * kDegree);
    _way *= 1 - kSettling;
    if (_way < 1) stopped();
}

void MoneyTree::stopped()
{
    _state = Idle;
    if (int times = _rows[0]["CritNum"].toInt(); times > 1) {
        Point middle{Common::screenWidth / 2.0, Common::screenHeight / 2.0};
        showEffect("goldEffect", middle.x, middle.y, this);
        SoundAction::playSound("pickmoney");
        Ref<Container> crit = critPopUp(times);
        MainRender* root = Common::gpuStage->mainRender;
        // Measured in the coordinates of `root`, because the pop-up is added there and not to the
        // window.
        Rect wheel = _gotoMoney->bounds(root);
        crit->move(wheel.x + wheel.width / 2, wheel.y + wheel.height / 2);
        root->add(crit); // it outlives the window
        moveEffect2(crit, crit->x(), crit->y() - kRise);
    }
    // Passed on only now, so that the gain isn't announced while the pointer is still turning.
    Common::gameMain->jobs->messages.getItem(_rows);
    giveButtonsBack();
}

/// A banner with the multiplier, still invisible. Its pivot is in the middle.
Ref<Container> MoneyTree::critPopUp(int times) const
{
    auto crit = make<Container>();
    auto banner = make<Image>(_baoji->texture());
    auto number = make<QuadBatch>();
    showNumber(number, times, {.prefix = "num", .window = this});
    number->move(banner->width() * 0.58, int((banner->height() - number->height()) / 2));
    crit->add(banner);
    crit->add(number);
    // With the pivot in the middle, boast() can shrink the pop-up without shifting it.
    crit->setPivot(banner->width() / 2, banner->height() / 2);
    crit->setAlpha(0);
    crit->setTouchable(false);
    return crit;
}

// Ten spins ----------------------------------------------------------------------------------------------------

void MoneyTree::reveal(const Value& rows)
{
    constexpr Ms kStep = 500ms;
    _pickMoneyList->setItems(Value::list());
    _gold = _shownGold = 0;
    // Index of the next row. Row 0 appears at once and the timer adds rows 1 to 9, so the last one
    // comes after 9 * 0.5 = 4.5 s.
    _revealed = 1;
    bool isLesson = isGuided(); // its finger points at what the box covers
    if (!_moneyTreeMinBox->visible()) openBox(_moneyTreeMinBox, {.darkness = 0.5, .closesOnOutsideTouch = isLesson});
    revealRow(rows[0]);
    // A timer left from earlier spins would advance the same `_revealed`.
    cancel(_reveal);
    _reveal = every(this, kStep, [=, this] {
        // If the answer has fewer than ten rows, the remaining ticks add nothing, but the buttons
        // still come back after the last tick.
        if (const Value& row = rows[_revealed]; row.isRecord()) {
            revealRow(row);
            if (int times = row["CritNum"].toInt(); times > 1) boast(times);
        }
        if (++_revealed < kTen) return;
        cancel(_reveal);
        giveButtonsBack();
    });
}

void MoneyTree::revealRow(const Value& row)
{
    constexpr double kCounting = 0.5;
    constexpr Property<MoneyTree> kGold{&MoneyTree::shownGold, &MoneyTree::showGold};
    _pickMoneyList->collection()->insert(0, row);
    _gold += row["Num"].toInt();
    // Counts from the number on the screen to the new total: after 100 gold, a row with 200 runs
    // from 100 to 300. It takes 0.5 s, as long as the pause between two rows.
    tween(this, kCounting)->to(kGold, _gold);
}

void MoneyTree::boast(int times)
{
    constexpr double kLarge = 2, kLanding = 0.2;
    Ref<Container> made = critPopUp(times);
    // add() below makes the pop-up a child of the window, so the callback needs only a plain
    // pointer.
    Container* crit = made;
    crit->move(Common::screenWidth / 2.0, Common::screenHeight / 2.0);
    crit->setScale(kLarge);
    add(crit);
    tween(crit, kLanding, easeOutBack)
        ->to(Prop::alpha, 1)
        ->to(Prop::scaleX, 1)
        ->to(Prop::scaleY, 1)
        ->onComplete([crit] { moveEffect2(crit, crit->x(), crit->y() - kRise); });
}

void MoneyTree::showGold(double gold)
{
    // Keeps the fraction for the tween; the screen shows whole gold.
    _shownGold = gold;
    showNumber(_gameMoneyNum, int64_t(gold), {.prefix = "goldfont", .window = this});
}

// Doesn't cancel `_reveal`, whose last tick gives the buttons back.
void MoneyTree::closeMinWin() { closeBox(_moneyTreeMinBox); }
