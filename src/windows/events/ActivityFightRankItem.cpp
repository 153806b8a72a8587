#include "windows/events/ActivityFightRankItem.h"

#include "kit/Goods.h"

#include <fmt/format.h>

ActivityFightRankItem::ActivityFightRankItem()
{
    constexpr double kHeight = 60;
    setHeight(kHeight);
}

void ActivityFightRankItem::reDrawWithDataChanged()
{
    constexpr double kBandHeight = 50;
    _line->setTexture(picture("rankListLine"));
    _band->setTexture(picture(fmt::format("rankNum{}_{}", _data["MinRank"].toInt(), _data["MaxRank"].toInt())));
    _band->setY((kBandHeight - _band->height()) / 2);
    showGoods(_goods, _data["GoodsList"]);
}
