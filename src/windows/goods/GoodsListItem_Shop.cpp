/*
 * Derives an article's price and currency from its record, and draws the article as a shelf row
 * with the price of one piece.
 */
#include "windows/goods/GoodsListItem_Shop.h"

#include "kit/Numbers.h"
#include "kit/Pictures.h"

// A `GameMoney` above 0 makes it a gold price; otherwise `Money` holds it, in crystals. `isGold`
// must stay declared before `each` and `icon`, whose initializers read it.
ShopPrice::ShopPrice(const Value& article)
    : isGold(article["GameMoney"].toInt() > 0), each(article[isGold ? "GameMoney" : "Money"].toInt()),
      icon(isGold ? "res_Gold" : "res_Spar")
{
}

void ShopPrice::show(QuadBatch* digits, int count, bool onPaper) const
{
    const char* prefix = onPaper ? "20blackfont" : isGold ? "goldfont" : "jsfont";
    showNumber(digits, int64_t(each) * count, {.prefix = prefix, .style = {.share = 0.8}});
}

GoodsListItem_Shop::GoodsListItem_Shop()
{
    _name->setWrap(true);
    _bought->setTouchable(false);
    selectOnTap();
}

void GoodsListItem_Shop::reDrawWithDataChanged()
{
    ShopPrice price(_data);
    _frame->setTexture(picture("res_equipshopframe"));
    showIcon(_icon, _data["Pic"], 60);
    _name->setText(_data["Name"]);
    _currency->setTexture(picture(price.icon));
    price.show(_price, 1, true);
    _bought->setTexture(picture("res_havetobuy"));
    // A record without `Num` gets no mark: a missing field must not count as 0.
    _bought->setVisible(_data.has("Num") && _data["Num"].toInt() == 0);
}
