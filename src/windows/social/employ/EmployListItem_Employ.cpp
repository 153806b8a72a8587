#include "windows/social/employ/EmployListItem_Employ.h"

#include "kit/Heroes.h"
#include "kit/Numbers.h"

constexpr double kWidth = 135;

EmployListItem_Employ::EmployListItem_Employ()
    : _name(make<Label>(std::string(), TextFormat{.size = 15, .align = Align::Center})),
      _lv(make<Label>(std::string(), TextFormat{.size = 15, .bold = true, .align = Align::Center})),
      _price(make<Label>(std::string(), TextFormat{.size = 15, .color = 0xFFE18A, .align = Align::Center}))
{
    _name->setWidth(kWidth);
    _name->setY(6);
    _role->move(25, 28);
    _badge->move(8, 28);
    _lv->setWidth(32);
    _lv->move(8, 31);
    _power->move(0, 116);
    _ground->move(12, 138);
    _price->setWidth(80);
    _price->move(38, 142);
    for (Node* part : std::initializer_list<Node*>{_frame, _role, _badge, _ground, _name, _lv, _price, _power, _mark})
        add(part);
    chosenByTap();
}

void EmployListItem_Employ::reDrawWithDataChanged()
{
    _frame->setTexture(picture("res_employmentframe"));
    _badge->setTexture(picture("res_lvframe"));
    _ground->setTexture(picture("res_blackgold"));
    _mark->setTexture(picture("res_selectframe"));
    _mark->setVisible(_data["IsEmploy"].toBool());
    showHero({.portrait = _role, .name = _name, .level = _lv, .price = _price}, _data, {window(), "res_role", {}},
             !_data["IsDeal"].toBool());
    showNumber(_power, _data["Power"].toInt(),
               {.prefix = "res_fightfont", .window = window(), .align = Align::Center, .width = kWidth});
}
