/*
 * Draws a hero on offer from his record: pictures, price and power, with a mark while he is hired.
 */
#include "windows/social/employ/EmployListItem_Employ.h"

#include "kit/Heroes.h"
#include "kit/Numbers.h"

void EmployListItem_Employ::reDrawWithDataChanged()
{
    _frame->setTexture(picture("res_employmentframe"));
    _badge->setTexture(picture("res_lvframe"));
    _ground->setTexture(picture("res_blackgold"));
    _mark->setTexture(picture("res_selectframe"));
    _mark->setVisible(_data["IsEmploy"].toBool());
    // The last argument is false for a dead hero, for whom IsDeal is set.
    showHero({.portrait = _role, .name = _name, .level = _lv, .price = _price}, _data, {window(), "res_role", {}},
             !_data["IsDeal"].toBool());
    showNumber(_power, _data["Power"].toInt(),
               {.prefix = "res_fightfont", .window = window(), .align = Align::Center, .width = kWidth});
}
