#include "windows/events/LightStone.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Goods.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "windows/events/ActivityLightStoneCardItem.h"

#include <algorithm>

static int bundleOf(const Value& offer) { return std::max(1, offer["Num"].toInt()); }

Activities::LightStone::LightStone(Activities& hub) : Panel(hub)
{
    hub._lightStoneList->setRow<ActivityLightStoneCardItem>();
    hub._lightStoneList->setLayout(ListLayout::tiledRows(10, 10));
    onRow(hub._lightStoneList, &hub, [this](const Value& offer) { initBuyInfoWindow(offer); });
    _bundles.start(&hub, {nullptr, hub._addNum, hub._redusNum}, [this](int bundles) {
        _hub._buyNum->setText(bundles * bundleOf(_stoneBuyData));
        _hub._costStone->setText(bundles * _stoneBuyData["NeedStones"].toInt());
    });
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
    _hub._allLightStone->setText(has + _lightStoneData["StonesNum"].toInt());
}

void Activities::LightStone::showBag()
{
    _hub.initGoodsListInfoWindow(LIST_TITLE_FLAG_GET_REWARDS, _lightStoneData["TwoGoodsInfo"]["GoodsList"]);
}

// The purchase box -------------------------------------------------------------------------------------------

int Activities::LightStone::affordable() const
{
    return _lightStoneData["HaveNum"].toInt() / std::max(1, _stoneBuyData["NeedStones"].toInt());
}

void Activities::LightStone::initBuyInfoWindow(const Value& offer)
{
    if (!hasInfo(offer)) return;
    _stoneBuyData = offer;
    fillInfoBox({nullptr, _hub._stoneGoodsImg, _hub._stoneGoodsName, _hub._stoneGoodsInfo}, offer);
    _bundles.reset(affordable());
    _hub.visibleWindow(UI_BUY_GOODS_WINDOW, true);
}

void Activities::LightStone::buy()
{
    if (affordable() < 1) return Common::gameMain->alertMessage(Inter::Activies_NoHaveStones);
    int units = _bundles.count() * bundleOf(_stoneBuyData);
    askOnce(&_hub, _hub._buyStoneBt, 12623, {_activityId, _stoneBuyData["Id"], units}, [this](const Value& answer) {
        if (!answer.isRecord()) return void(refused(12623, answer));
        _lightStoneData.merge(answer);
        _bundles.limit(affordable());
        showStones();
    });
}
