/*
 * Draws one offer of a sale. SalePrice first settles the currency, and both icons and both prices
 * follow from it. Then the player's level and IsBuy choose between the button and the lock, which
 * share one place.
 */
#include "windows/events/ActivitySaleItem.h"

#include "data/Common.h"
#include "kit/Boxes.h"
#include "kit/Numbers.h"

// The new gold price alone picks the currency, for the old price too. NowGameMoney 500 with
// OldGameMoney 800 reads as 800 and 500 in gold; with NowGameMoney 0 the pair comes from OldMoney
// and NowMoney.
SalePrice::SalePrice(const Value& offer)
{
    bool isGold = offer["NowGameMoney"].toInt() > 0;
    picture = isGold ? "res_gold" : "res_gem";
    old = offer[isGold ? "OldGameMoney" : "OldMoney"].toInt();
    now = offer[isGold ? "NowGameMoney" : "NowMoney"].toInt();
}

ActivitySaleItem::ActivitySaleItem()
{
    constexpr double kSmall = 0.8;
    _oldIcon->setScale(kSmall);
    _goods->setIsDispatcher(true);
    _button->setName("saleBt");
    selectOnButton(_button);
}

void ActivitySaleItem::reDrawWithDataChanged()
{
    constexpr double kPriceField = 82, kLevelField = 38;
    SalePrice price(_data);
    int level = _data["NeedUserLv"].toInt();
    bool isBought = _data["IsBuy"].toBool(), isOpen = level <= Value(Common::userLv).toInt();
    lay(_ground, "res_wpForm");
    _vip->setTexture(picture("res_vip" + _data["NeedVipLv"].toText()));
    _name->setText(_data["Name"]);
    _goods->setGoodsData(_data);
    for (Image* icon : {_oldIcon.get(), _icon.get()}) icon->setTexture(picture(price.picture));
    _old->setText(price.old);
    showNumber(_price, price.now, {.prefix = "res_numb", .window = window(), .style = {.gap = -2}});
    // Shrinks a price that is too wide for its field but never enlarges one: a width of 164 gives
    // 0.5, a width of 41 stays at 1.
    _price->setScale(std::min(1.0, kPriceField / _price->localBounds().width));

    _lock->setTexture(picture("res_button2"));
    showNumber(_level, level, {.prefix = "res_numS", .window = window(), .align = Align::Center, .width = kLevelField});
    // An offer bought already shows no lock, even if its level is above the player's.
    setShown({_lock, _level}, !isBought && !isOpen);
    setButtonPictures(_button, "res_button1", "res_button1_1", "res_button3");
    _button->setVisible(isOpen);
    _button->setEnabled(!isBought);
}
