/*
 * Runs the exchange of light stones for goods. fill() keeps the reply in _lightStoneData; a chosen
 * offer goes to _stoneBuyData and opens the purchase box, where two buttons change _stoneBuyNum
 * through count(). buy() sends the order and writes the new stone numbers into the kept reply, so
 * canAfford() and the labels go by the new balance.
 */
#include "windows/events/LightStone.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Goods.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "windows/events/ActivityLightStoneCardItem.h"

#include <algorithm>

// Num 0 counts as a bundle of one piece, so an order never comes to 0 pieces.
static int bundleOf(const Value& offer) { return std::max(1, offer["Num"].toInt()); }

Activities::LightStone::LightStone(Activities& hub) : Panel(hub)
{
    hub._lightStoneList->setRow<ActivityLightStoneCardItem>();
    hub._lightStoneList->setLayout(ListLayout::tiledRows(10, 10));
    onRow(hub._lightStoneList, &hub, [this](const Value& offer) { initBuyInfoWindow(offer); });
    listen(hub._addNum.get(), "triggered", &hub, [this] {
        // Goes up only as far as the stones last: at 30 a bundle with 100 held, 3 is the most,
        // since 4 would cost 120.
        if (canAfford(_stoneBuyNum + 1)) count(_stoneBuyNum + 1);
    });
    listen(hub._redusNum.get(), "triggered", &hub, [this] { count(std::max(_stoneBuyNum - 1, 1)); });
}

void Activities::LightStone::fill(const Value& reply)
{
    _lightStoneData = reply;
    showPeriod(reply, {_hub._monthStart8, _hub._dayStart8, _hub._timeStart8},
               {_hub._endMonth8, _hub._endDay8, _hub._endTime8});
    _hub._lightStoneList->setItems(reply["GoodsList"]);
    showStones();
}

void Activities::LightStone::showStones()
{
    int has = _lightStoneData["HaveNum"].toInt();
    _hub._nowLightStone->setText(has);
    // StonesNum comes on top of the stones held: 40 held and 25 more show 40 and 65.
    _hub._allLightStone->setText(has + _lightStoneData["StonesNum"].toInt());
}

void Activities::LightStone::showBag()
{
    _hub.initGoodsListInfoWindow(LIST_TITLE_FLAG_GET_REWARDS, _lightStoneData["TwoGoodsInfo"]["GoodsList"]);
}

// The purchase box -------------------------------------------------------------------------------------------

bool Activities::LightStone::canAfford(int bundles) const
{
    return bundles * _stoneBuyData["NeedStones"].toInt() <= _lightStoneData["HaveNum"].toInt();
}

void Activities::LightStone::count(int bundles)
{
    _stoneBuyNum = bundles;
    // The player sees pieces, not bundles: 3 bundles of 5 pieces at 20 stones each show 15 and 60.
    _hub._buyNum->setText(bundles * bundleOf(_stoneBuyData));
    _hub._costStone->setText(bundles * _stoneBuyData["NeedStones"].toInt());
}

void Activities::LightStone::initBuyInfoWindow(const Value& offer)
{
    // An offer turned down here opens no box and leaves the earlier one in _stoneBuyData.
    if (!hasInfo(offer)) return;
    _stoneBuyData = offer;
    fillInfoBox({nullptr, _hub._stoneGoodsImg, _hub._stoneGoodsName, _hub._stoneGoodsInfo}, offer);
    // Has to follow the assignment of _stoneBuyData, whose price and bundle size it reads. It also
    // drops the number chosen for the previous offer.
    count(1);
    _hub.visibleWindow(UI_BUY_GOODS_WINDOW, true);
}

void Activities::LightStone::buy()
{
    if (!canAfford(1)) return Common::gameMain->alertMessage(Inter::Activies_NoHaveStones);
    // The order is sent in pieces: 3 bundles of 5 go out as 15.
    int units = _stoneBuyNum * bundleOf(_stoneBuyData);
    askOnce(&_hub, _hub._buyStoneBt, 12623, {_activityId, _stoneBuyData["Id"], units}, [this](const Value& answer) {
        // A success brings a record with the new numbers. Anything else is handled as a refusal
        // and leaves the balance as it was.
        if (!answer.isRecord()) return void(refused(12623, answer));
        for (const char* key : {"HaveNum", "StonesNum"}) _lightStoneData.set(key, answer[key]); // a missing one is 0
        showStones();
    });
}
