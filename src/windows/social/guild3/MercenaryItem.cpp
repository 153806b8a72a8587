/*
 * Draws one offer of a hero for hire, setting its pictures, numbers and price again from `_data`
 * on every redraw.
 */
#include "windows/social/guild3/MercenaryItem.h"

#include "data/Common.h"
#include "kit/Heroes.h"
#include "kit/Numbers.h"
#include "platform/text/Tones.h"

void MercenaryItem::reDrawWithDataChanged()
{
    constexpr double kFrame = 48;
    constexpr unsigned kGold = 0xFFD24A, kRed = Tone::Bad;
    lay(_ground, "res_roleframe");
    _frame->setTexture(picture("res_lvframe"));
    _mark->setTexture(picture("res_fighting"));
    showHero({.portrait = _head, .name = _name, .price = _price}, _data, {window(), "res_role"});
    // Depends on the player's gold too: with 500, a price of 500 is gold-coloured and 501 red.
    _price->setColor(Common::gameMoney < _data["NeedGameMoney"].toInt() ? kRed : kGold);
    showNumber(_lv, _data["Lv"].toInt(), {"res_lvfont", window(), Align::Center, kFrame, 0, {.gap = -3}});
    showNumber(_power, _data["Power"].toInt(),
               {.prefix = "res_fightingfont", .window = window(), .style = {.gap = -2}});
}
