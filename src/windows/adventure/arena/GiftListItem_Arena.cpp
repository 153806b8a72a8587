#include "windows/adventure/arena/GiftListItem_Arena.h"

#include "kit/Goods.h"

GiftListItem_Arena::GiftListItem_Arena()
{
    constexpr double kLeft = 70, kHeight = 60;
    setHeight(kHeight);
    _ground->setX(kLeft);
    _goods->move(kLeft + 10, 2);
    for (Node* part : std::initializer_list<Node*>{_ground, _rank, _goods}) add(part);
}

void GiftListItem_Arena::reDrawWithDataChanged()
{
    _ground->setTexture(picture("giftBg"));
    _rank->setTexture(picture("rankTxt" + _data["Rank"].toText()));
    showGoods(_goods, _data["GoodsList"], {.step = 76});
}
