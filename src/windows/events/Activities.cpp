/*
 * Runs the events hub: one table, parts(), maps activities to panels, boxes and hosted windows,
 * and _currentFlag holds the flags of what is shown. A flag or a tapped row leads to open(), which
 * fills a box, after a request if one is needed, or has initSubWindow() load a window; both end in
 * visibleWindow(). Showing and hiding must go through visibleWindow(), because leadOut() and
 * backToRoom() judge by the flags. If nothing gets shown, leadOut() falls back to the list or
 * closes the hub.
 */
#include "windows/events/Activities.h"

#include "data/Common.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Numbers.h"
#include "kit/Rows.h"
#include "platform/time/Timer.h"
#include "windows/events/ActivityEntryItem.h"
#include "windows/events/ActivityRewardsListItem.h"
#include "windows/events/FightRank.h"
#include "windows/events/LightStone.h"
#include "windows/events/SectionPass.h"
#include "windows/events/Sign.h"
#include "windows/events/SmallGifts.h"
#include "windows/events/Steps.h"
#include "windows/events/SubWindow.h"
#include "windows/goals/Guide.h"

#include <algorithm>

static WindowMaker
    maker({.layout = "Activities", .slot = &Common::activitiesWin, .codes = {12600, 12698}, .closeOrder = 26},
          [](const Value& arg) { return make<Activities>(unsigned(arg[0].toInt())); });
void openActivitiesWindow(unsigned openSubWindow) { openWindow("Activities", {openSubWindow}); }

// How long the hub may stay empty before leadOut() looks again.
constexpr Ms kPatience = 5s;

/// One thing that the hub can show: a box of its layout, or a window with a layout of its own.
struct Activities::Part {
    // Combined with | in _currentFlag and in the arguments of openWindow() and visibleWindow().
    unsigned flag;
    int kind = 0; ///< `ActivityId` of the activities that open it
    // Null for a hosted window, whose container is found through _window_RefMap.
    Ref<Container> ActivitiesClass::*box = nullptr;
    Panel& (*panel)(Activities&) = nullptr; ///< fills the box
    int request = 0;                        ///< code of the request for its data; 0 = none
    const char* layout = nullptr;
    bool closesOnOutsideTouch = false;

    // Makes a plain function from the member that owns a panel. The static table can thus name
    // panels that each hub creates later.
    template <auto panel> static Panel& of(Activities& hub) { return *(hub.*panel); }
};

const std::vector<Activities::Part>& Activities::parts()
{
    using A = Activities;
    // A row with a kind must have either a panel or a layout, because open() calls the panel of
    // every part without a layout. Rows without a kind are never opened by an activity, only by
    // their flag.
    static const std::vector<Part> all = {
        {UI_ENTER_WINDOW, 0, &A::_actRoomBox},
        {UI_SIGN_WINDOW, 1, &A::_dailyWriteBox, Part::of<&A::_sign>, 12601},
        {UI_SECTION_PASS_WINDOW, 3, &A::_fightMapBox, Part::of<&A::_pass>, 12611},
        {UI_FIGHTING_RANK_WINDOW, 4, &A::_battleKingBox, Part::of<&A::_rank>, 12613},
        {UI_LEVEL_REACH_WINDOW, 5, &A::_levelUpBox, Part::of<&A::_levels>, 12605},
        {UI_FIGHTING_REACH_WINDOW, 6, &A::_battlePointUpBox, Part::of<&A::_powers>, 12615},
        {UI_CARD_REWARDS_WINDOW, 7, &A::_cardBox, Part::of<&A::_cards>, 12617},
        {UI_SUNSHINE_MONEY_WINDOW, 8, &A::_lightStoneBox, Part::of<&A::_stones>, 12622},
        {UI_ACT_NUM_WINDOW, 13, &A::_actNumBox, Part::of<&A::_code>},
        {UI_ACT_FATIGUE_WINDOW, 14, &A::_fatigueActBox, Part::of<&A::_fatigue>, 12639},
        {.flag = UI_SEVEN_GIFT_WINDOW, .kind = 2, .layout = "SevenPacks"},
        {.flag = UI_BINGDING_WINDOW, .kind = 11, .layout = "Binding"},
        {.flag = UI_MONTH_CARD_WINDOW, .kind = 15, .layout = "MonthCard"},
        {.flag = UI_PAY_MONEY_WINDOW, .kind = 16, .layout = "PayMoney"},
        {.flag = UI_DISCOUNT_SALE_WINDOW, .kind = 18, .layout = "Sale"},
        {.flag = UI_GROWTH_FUND_WINDOW, .kind = 19, .layout = "GrowthFund"},
        {.flag = UI_LUCKY_CAT_WINDOW, .kind = 20, .layout = "LuckyCat"},
        {.flag = UI_BUY_GOODS_WINDOW, .box = &A::_stoneBugBox, .closesOnOutsideTouch = true},
        {.flag = UI_REWARDS_INFO_WINDOW, .box = &A::_allWriteBox, .closesOnOutsideTouch = true},
        {.flag = UI_GOODS_INFO_WINDOW, .box = &A::_goodsInfoBox},
    };
    return all;
}

const Activities::Part* Activities::partOf(const Value& activity)
{
    // Kind 0 is skipped; otherwise an activity whose id reads as 0 would match the box of the
    // list.
    for (const Part& part : parts())
        if (part.kind && part.kind == activity["ActivityId"].toInt()) return &part;
    return nullptr;
}

Activities::Activities(unsigned openSubWindow) : _readyOpenWindow(openSubWindow) {}
// Defined here because the header only declares the panel classes, and unique_ptr needs the full
// types to delete them.
Activities::~Activities() = default;

void Activities::initialize()
{
    // Must come before openWindow() below, which may call a panel at once.
    makePanels();
    // Directly above the list, so that hosted windows cover it.
    addAt(_subWindowLayer, indexOf(_actRoomBox) + 1);

    constexpr double kRoomForLight = 10;
    _actList->setRow<ActivityEntryItem>();
    _actList->setLayout(ListLayout::tiledRows(10, 10, kRoomForLight));
    _actList->verticalPolicy = Scroller::Policy::On;
    onRow(_actList, this, [this](const Value& activity) {
        if (const Part* part = partOf(activity)) open(*part, activity["Id"].toInt());
    });

    _writeGiftList->setRow<ActivityRewardsListItem>();
    ListLayout cells = ListLayout::tiledRows(0, 0);
    cells.alignX = cells.alignY = Align::Center;
    _writeGiftList->setLayout(cells);
    // One listener serves the goods of all panels; the event is stopped here so that it goes no
    // further.
    listen(this, GoodsItem::SHOW_INFO, this, [this](Event& event) {
        event.stop();
        initGoodsInfoWindow(event.data);
    });
    listen(_goodsInfoBox.get(), TouchEvent::kType, this, [this](TouchEvent& event) {
        const Touch* touch = event.touch(_goodsInfoBox, TouchPhase::Ended);
        // A touch that ends on the description leaves the box open.
        if (touch && !touch->belongsTo(_goodsInfo)) visibleWindow(UI_GOODS_INFO_WINDOW, false);
    });

    if (_readyOpenWindow)
        openWindow(_readyOpenWindow);
    else
        showEntries();
}

void Activities::makePanels()
{
    _sign = std::make_unique<Sign>(*this);
    _pass = std::make_unique<SectionPass>(*this);
    _rank = std::make_unique<FightRank>(*this);
    // These three share one class and differ in mode, list and number label.
    _levels = std::make_unique<Steps>(*this, Steps::Levels, _levelUpList, 6);
    _powers = std::make_unique<Steps>(*this, Steps::Powers, _battlePointList, 5, _atkPointNum);
    _cards = std::make_unique<Steps>(*this, Steps::Cards, _cardActList, 7, _nowCardNum);
    _stones = std::make_unique<LightStone>(*this);
    _code = std::make_unique<GiftCode>(*this);
    _fatigue = std::make_unique<Fatigue>(*this);
    _online = std::make_unique<OnlineGift>(*this);
}

void Activities::closeWin()
{
    // The map is emptied before the windows close. If one of them then calls
    // setSubWindowInstance() with null, erase() finds nothing, and leadOut() can't open the list
    // in a closing hub.
    for (auto [flag, window] : std::exchange(_window_RefMap, {})) window->closeWin();
    ActivitiesClass::closeWin();
}

// Showing panels ---------------------------------------------------------------------------------------------

/// Uses the controller's own list, so that changes from the server show at once.
void Activities::showEntries()
{
    _actList->setCollection(sharedRows(Common::activityList));
    visibleWindow(UI_ENTER_WINDOW, true);
}

void Activities::openWindow(unsigned flag)
{
    // The online gift has no row in parts(), so it counts as found without an activity. It is
    // compared as a whole and must be passed alone.
    bool isFound = flag == UI_ONLINE_GIFT_WINDOW;
    for (const Value& activity : Common::activityList) {
        const Part* part = partOf(activity);
        // One call may carry several flags; each activity whose part matches is opened.
        if (!part || !(part->flag & flag)) continue;
        open(*part, activity["Id"].toInt());
        isFound = true;
    }
    if (flag & UI_ENTER_WINDOW) showEntries();
    if (flag == UI_ONLINE_GIFT_WINDOW) _online->ask();
    // Without a match, there is no reason to wait. The delayed call below covers requests that
    // bring no panel in time; it does nothing if something is shown by then.
    if (!isFound) leadOut();
    after(this, kPatience, [this] { leadOut(); });
}

// Expects a part with a kind.
void Activities::open(const Part& part, int activityId)
{
    if (part.layout) return initSubWindow(part, activityId);
    // The reference to the part outlives the request, since the table is static. The activity id
    // is copied.
    auto show = [=, this, &part](const Value& reply) {
        part.panel(*this).show(activityId, reply);
        // A reply for a panel that is already shown only refills it, without opening the box
        // again.
        if (!(_currentFlag & part.flag)) visibleWindow(part.flag, true);
    };
    if (!part.request) return show({});
    bool isForAll = part.flag == UI_SIGN_WINDOW; // the month is the same for everybody
    askView(this, this->*part.box, part.request, isForAll ? std::vector<Value>{} : std::vector<Value>{activityId},
            show);
}

// Null for a hosted window that isn't registered; visibleWindow() then skips it.
Container* Activities::boxOf(const Part& part) const
{
    if (part.box) return this->*part.box;
    IActivitysSubWindow* hosted = getSubWindowInstance(part.flag);
    return hosted ? hosted->window() : nullptr;
}

void Activities::visibleWindow(unsigned flag, bool isShow)
{
    constexpr double kDarkness = 0.75;
    // Changed before the boxes, so that whatever they call sees the new state. With the list and
    // the sign panel shown, hiding the sign panel leaves just the list's flag.
    _currentFlag = isShow ? _currentFlag | flag : _currentFlag & ~flag;
    for (const Part& part : parts()) {
        Container* box = part.flag & flag ? boxOf(part) : nullptr;
        if (!box) continue;
        if (part.flag == UI_ENTER_WINDOW) {
            fade(box, isShow); // it stays open below the others
        } else if (isShow) {
            std::function<void()> beside;
            if (part.closesOnOutsideTouch)
                beside = [this, flag = part.flag] {
                    visibleWindow(flag, false);
                    if (!_currentFlag) closeWin();
                };
            // The box isn't allowed to close by itself, since its flag would stay set. The
            // callback closes it through visibleWindow() instead, and closes the hub if nothing
            // remains.
            openBox(box, {.darkness = kDarkness, .closesOnOutsideTouch = false, .onOutsideTouch = beside});
        } else {
            // A hosted window is closed only after its fade, and may be gone by then, hence the
            // weak reference. A box of the hub's own layout passes null and is merely hidden.
            closeBox(box, [window = Weak<BaseUI>(part.layout ? static_cast<BaseUI*>(box) : nullptr)] {
                if (window) window->closeWin();
            });
        }
    }
    // Both shared boxes are added again to stay above what was just opened. The goods info comes
    // last, because it can be opened from the rewards list.
    for (Container* above : {_allWriteBox.get(), _goodsInfoBox.get()}) add(above);
    // The delay leaves time for another panel to open.
    if (!_currentFlag) after(this, kPatience, [this] { leadOut(); });
}

/// If nothing is shown, opens the list, or closes the hub if there are no activities. Otherwise the player would be
/// left with a dark screen.
void Activities::leadOut()
{
    // Some calls come after a delay, so the state is checked anew.
    if (_currentFlag) return;
    if (Common::activityList.empty()) return closeWin();
    showEntries();
}

void Activities::backToRoom()
{
    if (!(_currentFlag & UI_ENTER_WINDOW)) return closeWin();
    // The rewards list closes alone, leaving the panel that opened it. With list, sign panel and
    // rewards shown, the first call hides the rewards and the second the sign panel.
    bool isListed = _currentFlag & UI_REWARDS_INFO_WINDOW;
    visibleWindow(isListed ? UI_REWARDS_INFO_WINDOW : _currentFlag & ~UI_ENTER_WINDOW, false);
}

void Activities::callBack(int way)
{
    if (way != GuideType::TYPE_14_ACTIVITY) return closeWin();
    // Without the list below, backToRoom() would close the hub instead of returning to the list.
    if (!(_currentFlag & UI_ENTER_WINDOW)) showEntries();
    backToRoom();
}

TooPoor Activities::whenTooPoor()
{
    // The hub may be closed before the player chooses, so the callback holds it weakly.
    return {.onWay = [hub = Weak<Activities>(this)](int way) {
        if (hub) hub->callBack(way);
    }};
}

// Shared boxes -----------------------------------------------------------------------------------------------

void Activities::initGoodsInfoWindow(const Value& goods)
{
    // Goods without a description open no box.
    if (!hasInfo(goods)) return;
    fillInfoBox({nullptr, _goodsImg, _goodsName, _goodsInfo}, goods);
    showNumber(_sellMoney, goods["SellPrice"].toInt(), {.prefix = "moneyNum", .window = this});
    visibleWindow(UI_GOODS_INFO_WINDOW, true);
}

void Activities::initGoodsListInfoWindow(unsigned titles, const Value& goods, std::function<void()> take)
{
    // Assigned even when empty, so that the claim of an earlier list can't remain.
    _getCallBack = std::move(take);
    _allWriteGiftTitle->setVisible(titles & LIST_TITLE_FLAG_ALL_REWARDS);
    _writeGiftTitle->setVisible(titles & LIST_TITLE_FLAG_GET_REWARDS);
    _timeGiftImg->setVisible(titles & LIST_TITLE_FLAG_ONLINE_REWARDS);
    _payMoneyBg->setVisible(titles & LIST_TITLE_FLAG_PAY_MONEY);
    _writeGiftList->setItems(goods);
    _pickWriteGiftBt->setVisible(bool(_getCallBack));
    visibleWindow(UI_REWARDS_INFO_WINDOW, true);
}

void Activities::noteTaken(const Value& goods)
{
    const Collection* listed = _writeGiftList->collection();
    // An answer may come when another list is already shown, whose button must stay.
    if (listed && listed->list() == goods) _pickWriteGiftBt->setVisible(false);
}

void Activities::pickWriteGift()
{
    visibleWindow(UI_REWARDS_INFO_WINDOW, false);
    // The callback is taken out before it runs. A second tap finds nothing to claim, and the
    // callback may open a new list with its own claim.
    if (auto take = std::exchange(_getCallBack, {})) take();
}

// Hosted windows ---------------------------------------------------------------------------------------------

IActivitysSubWindow* Activities::getSubWindowInstance(unsigned windowDefined) const
{
    // Uses find(), as operator[] would add an empty entry.
    auto found = _window_RefMap.find(windowDefined);
    return found == _window_RefMap.end() ? nullptr : dynamic_cast<IActivitysSubWindow*>(found->second.get());
}

void Activities::setSubWindowInstance(unsigned windowDefined, BaseUI* window)
{
    if (window)
        _window_RefMap[windowDefined] = window;
    else if (_window_RefMap.erase(windowDefined))
        leadOut(); // the window may have failed to load
}

void Activities::initSubWindow(const Part& part, int activityId)
{
    if (IActivitysSubWindow* known = getSubWindowInstance(part.flag)) {
        // If the window is still loading, the listener from the first call will show it, so a
        // second tap adds nothing.
        if (known->window()->isReady()) visibleWindow(part.flag, true);
        return;
    }
    Ref<BaseUI> window = WindowMaker::makeWindow(part.layout, {});
    auto* hosted = dynamic_cast<IActivitysSubWindow*>(window.get());
    if (!hosted) return;
    hosted->windowDefined = part.flag;
    hosted->activityID = activityId;
    // Registered before loading ends, so that repeated calls find it.
    setSubWindowInstance(part.flag, window);
    // The listener belongs to the window itself; a Ref captured here would let the window keep
    // itself alive.
    once(window.get(), ON_INITIALIZE_COMPLETE, this, [this, window = window.get(), flag = part.flag] {
        _subWindowLayer->add(window);
        visibleWindow(flag, true);
    });
}

/// Receives only what the server sends by itself; answers go to the caller of the request.
void Activities::dataReceive(int seq, const Value& data)
{
    // The loop copies the Ref, so the window survives even if receiveData() unregisters it.
    // Returning at once also avoids walking on through a changed map. The first ready window that
    // lists the code gets the data.
    for (auto [flag, window] : _window_RefMap) {
        auto* hosted = dynamic_cast<IActivitysSubWindow*>(window.get());
        std::vector<int> codes = hosted->dataSections();
        if (window->isReady() && std::count(codes.begin(), codes.end(), seq)) return hosted->receiveData(seq, data);
    }
}

// Buttons of the panels --------------------------------------------------------------------------------------

void Activities::dailyWrite() { _sign->sign(); }
void Activities::writeOld() { _sign->makeUp(); }
void Activities::pickGiftAct4() { _rank->claim(); }
void Activities::stoneGiftBag() { _stones->showBag(); }
void Activities::buyStoneGoods() { _stones->buy(); }
void Activities::activationNum() { _code->use(); }
void Activities::receiveFatigue() { _fatigue->take(); }
