/*
 * Lists the offers from request 12630 and sells one through a purchase box. A row's event calls
 * choose(), which stores the offer and fills the box. The button in the box then calls
 * buybutten(), which works on that stored offer, so choose() has to come first.
 */
#include "windows/events/Sale.h"

#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Rows.h"
#include "windows/events/Activities.h"
#include "windows/events/ActivitySaleItem.h"
#include "windows/events/Claim.h"

static WindowMaker maker("Sale", [](const Value&) { return make<Sale>(); });

void Sale::initialize()
{
    _list_commodityList->setRow<ActivitySaleItem>();
    _list_commodityList->setLayout(ListLayout::horizontal(20));
    onRow(_list_commodityList, this, [this](const Value& offer) { choose(offer); });
    askView(this, 12630, {}, [this](const Value& offers) { _list_commodityList->setItems(offers); });
}

void Sale::choose(const Value& offer)
{
    SalePrice price(offer);
    _offer = offer;
    _img_itemIcon->setTexture(icon(offer["Pic"].toText()));
    _img_itemIcon->actualSize();
    _lbl_name->setText(offer["Name"]);
    _txa_commodityInfo->setText(offer["Info"]);
    _img_maneyIcon->setTexture(selectResByName(price.picture));
    _img_maneyIcon->actualSize();
    _lbl_priceNum->setText(price.now);
    openBox(_container_commodityInfoBox, {.darkness = 0.75});
}

void Sale::buybutten()
{
    static const Claim kOffer{12631, "ShopId", "IsBuy"};
    // Both currencies are checked, though the box shows only the one price that SalePrice gives.
    Cost cost{.gold = _offer["NowGameMoney"].toInt(), .crystals = _offer["NowMoney"].toInt()};
    // Without enough gold or crystals no claim is sent, and the box stays open.
    if (!canPay(cost, Common::activitiesWin->whenTooPoor())) return;
    claim(this, _list_commodityList, kOffer, {_offer["ShopId"]});
    closeBox(_container_commodityInfoBox);
}
