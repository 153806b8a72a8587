/*
 * Fills an entry from _data, with background and icon centred in the fixed width and the name
 * below.
 */
#include "windows/adventure/maze/MazePreGoodsItem.h"

#include "kit/assets/SharedAtlases.h"

void MazePreGoodsItem::reDrawWithDataChanged()
{
    _ground->setTexture(picture("mazeGoodsBg"));
    _ground->setX((width() - _ground->width()) / 2);
    _icon->setTexture(icon(_data["Pic"].toText()));
    _icon->actualSize();
    _icon->move((width() - _icon->width()) / 2, 8);
    _name->setText(_data["Name"]);
}
