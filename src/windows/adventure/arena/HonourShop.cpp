/*
 * Asks for the shop's page, lists its articles and sends the purchase of the one chosen. choose()
 * keeps the Id of the tapped article in _id, and buy() sends whatever is there, so a choice has to
 * come before it. The shop's page arrives in show(), which redraws the points and the list.
 */
#include "windows/adventure/arena/HonourShop.h"

#include "data/GoodsSort.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Rows.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/arena/GoodsListItem_Arena.h"
#include "wire/DataSendPack.h"

namespace arena
{

void HonourShop::start()
{
    List* list = _window._pkShopList;
    list->setRow<GoodsListItem_Arena>();
    list->setLayout(ListLayout::tiledRows(10, 10));
    _window._pvpGoodsInfo->setWrap(true);
    onRow(list, &_window, [this](const Value& article) { choose(article); });
}

void HonourShop::enter()
{
    // The box may still be open from an earlier visit, with an old article in it.
    _window._pvpMiniWinBox->setVisible(false);
    askView(&_window, _window._pkShopBox, 12050, {}, [this](const Value& shop) { show(shop); });
}

void HonourShop::show(const Value& shop)
{
    _window._honorPoint->setText(shop["ArenaDot"]);
    Value articles = Value::list();
    for (const Value& article : shop["GoodsList"])
        if (int sort = article["GoodsSortId"].toInt(); sort == GoodsSort::Item || sort == GoodsSort::Material)
            articles.push(article);
    _window._pkShopList->setItems(articles);
}

void HonourShop::choose(const Value& article)
{
    _id = article["Id"];
    _window._pvpGoodsName->setText(article["Name"]);
    _window._pvpGoodsImg->setTexture(icon(article["Pic"].toText()));
    _window._pvpGoodsImg->actualSize();
    _window._pvpGoodsMoney->setText(article["NeedArenaDot"]);
    // Only the second part of the description is shown: from three parts the middle one, and
    // nothing if there is no break.
    auto parts = split(article["Info"].toText(), "<br />");
    _window._pvpGoodsInfo->setText(parts.size() > 1 ? parts[1] : "");
    openBox(_window._pvpMiniWinBox);
}

void HonourShop::buy()
{
    DataSendPack::SendData(12051, _id); // not by askOnce(): the player may buy the same again before the answer
    closeBox(_window._pvpMiniWinBox);
    readViewsAgain(); // for the honour points that are left
}

} // namespace arena
