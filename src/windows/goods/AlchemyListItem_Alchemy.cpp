/*
 * Draws one recipe row: icon, name, a green count if any are left, and a background that shows the
 * selection.
 */
#include "windows/goods/AlchemyListItem_Alchemy.h"

#include "kit/Pictures.h"

#include <fmt/format.h>

AlchemyListItem_Alchemy::AlchemyListItem_Alchemy()
{
    // Needed for the font tag that colours the count.
    _name->setMarkup(true);
    selectOnTap();
}

void AlchemyListItem_Alchemy::reDrawWithDataChanged()
{
    int left = _data["Num"].toInt();
    showIcon(_icon, _data["Pic"], 46);
    _name->setText(_data["Name"].toText() + (left > 0 ? fmt::format(" <font color='#66FF66'>({})</font>", left) : ""));
    selectedStateChanged();
}

void AlchemyListItem_Alchemy::selectedStateChanged()
{
    _ground->setTexture(picture(_isSelected ? "alchemyListChoose" : "alchemyListStand"));
}
