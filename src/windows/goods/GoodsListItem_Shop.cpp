#include "windows/goods/GoodsListItem_Shop.h"

#include "data/Common.h"
#include "kit/assets/Pictures.h"
#include "kit/Numbers.h"

ShopPrice::ShopPrice(const Value& article)
    : isGold(article["GameMoney"].toInt() > 0), each(article[isGold ? "GameMoney" : "Money"].toInt()),
      icon(isGold ? "res_Gold" : "res_Spar")
{
}

void ShopPrice::show(QuadBatch* digits, int count) const
{
    showNumber(digits, int64_t(each) * count, {.prefix = isGold ? "goldfont" : "jsfont", .style = {.share = 0.8}});
}

GoodsListItem_Shop::GoodsListItem_Shop()
{
    _icon->move(12, 16);
    _name->setWidth(102);
    _name->setWrap(true);
    _name->move(78, 12);
    _currency->move(76, 58);
    _price->move(104, 61);
    _bought->move(54, 32);
    for (Node* part : std::initializer_list<Node*>{_frame, _icon, _name, _currency, _price, _bought}) add(part);
    for (Node* part : std::initializer_list<Node*>{_name, _bought}) part->setTouchable(false);
    chosenByTap();
}

void GoodsListItem_Shop::reDrawWithDataChanged()
{
    constexpr double kIcon = 60;
    ShopPrice price(_data);
    _frame->setTexture(picture("res_equipshopframe"));
    _icon->setTexture(icon(_data["Pic"].toText()));
    _icon->setWidth(kIcon);
    _icon->setHeight(kIcon);
    _name->setText(_data["Name"]);
    _currency->setTexture(picture(price.icon));
    price.show(_price);
    _bought->setTexture(picture("res_havetobuy"));
    _bought->setVisible(_data.has("Num") && _data["Num"].toInt() == 0);
}
