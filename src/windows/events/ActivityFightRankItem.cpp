/*
 * Draws one range of ranks with its goods, preferring a picture for the range and falling back to
 * text.
 */
#include "windows/events/ActivityFightRankItem.h"

#include "kit/Goods.h"

#include <fmt/format.h>

ActivityFightRankItem::ActivityFightRankItem()
{
    constexpr double kHeight = 60;
    setHeight(kHeight);
    _ranks->setOutline(1);
}

void ActivityFightRankItem::reDrawWithDataChanged()
{
    constexpr double kBandHeight = 50;
    _line->setTexture(picture("rankListLine"));
    int first = _data["MinRank"].toInt(), last = _data["MaxRank"].toInt();
    _band->setTexture(picture(fmt::format("rankNum{}_{}", first, last)));
    _band->setY((kBandHeight - _band->height()) / 2);
    std::string ranks = first == last ? std::to_string(first) : fmt::format("{}-{}", first, last);
    // Zero width means there is no picture. Ranks 4 to 10 then read "第4-10名", a single rank 1
    // "第1名".
    _ranks->setText(_band->width() > 0 ? "" : "第" + ranks + "名");
    showGoods(_goods, _data["GoodsList"], {.width = 295, .align = Align::Left});
}
