#include "windows/social/guild3/MercenaryItem.h"

#include "data/Common.h"
#include "kit/Heroes.h"
#include "kit/Numbers.h"

MercenaryItem::MercenaryItem()
    : _name(make<Label>(std::string(), TextFormat{.size = 16, .bold = true, .align = Align::Center})),
      _price(make<Label>(std::string(), TextFormat{.size = 20, .bold = true}))
{
    const struct {
        Node* part;
        double x, y;
    } parts[] = {{_ground, 0, 0},  {_head, 34, 30},   {_frame, 66, 74}, {_lv, 66, 77},
                 {_mark, 14, 100}, {_power, 38, 100}, {_name, 2, 6},    {_price, 38, 122}};
    for (const auto& [part, x, y] : parts) {
        part->move(x, y);
        add(part);
    }
    _name->setWidth(128);
    chosenByTap();
}

void MercenaryItem::reDrawWithDataChanged()
{
    constexpr double kFrame = 40;
    constexpr unsigned kGold = 0xFFD24A, kRed = 0xFF5A4A;
    _ground->setTexture(picture("res_roleframe"));
    _frame->setTexture(picture("res_lvframe"));
    _mark->setTexture(picture("res_fighting"));
    showHero({.portrait = _head, .name = _name, .price = _price}, _data, {window(), "res_role"});
    _price->setColor(Common::gameMoney < _data["NeedGameMoney"].toInt() ? kRed : kGold);
    showNumber(_lv, _data["Lv"].toInt(), {"res_lvfont", window(), Align::Center, kFrame, 0, {.gap = -3}});
    showNumber(_power, _data["Power"].toInt(),
               {.prefix = "res_fightingfont", .window = window(), .style = {.gap = -2}});
    setWidth(_ground->width());
    setHeight(_ground->height());
}
