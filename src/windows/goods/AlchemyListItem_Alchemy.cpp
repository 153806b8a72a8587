#include "windows/goods/AlchemyListItem_Alchemy.h"

#include "data/Common.h"
#include "kit/assets/Pictures.h"

#include <fmt/format.h>

AlchemyListItem_Alchemy::AlchemyListItem_Alchemy()
{
    _icon->move(9, 9);
    _name->move(64, 21);
    _name->setMarkup(true);
    for (Node* part : std::initializer_list<Node*>{_ground, _icon, _name}) add(part);
    chosenByTap();
}

void AlchemyListItem_Alchemy::reDrawWithDataChanged()
{
    constexpr double kIcon = 46;
    int left = _data["Num"].toInt();
    _icon->setTexture(icon(_data["Pic"].toText()));
    _icon->setWidth(kIcon);
    _icon->setHeight(kIcon);
    _name->setText(_data["Name"].toText() + (left > 0 ? fmt::format(" <font color='#66FF66'>({})</font>", left) : ""));
    selectedStateChanged();
}

void AlchemyListItem_Alchemy::selectedStateChanged()
{
    _ground->setTexture(picture(_isSelected ? "alchemyListChoose" : "alchemyListStand"));
}
