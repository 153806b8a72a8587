#include "windows/adventure/maze/MazeEntryItem.h"

MazeEntryItem::MazeEntryItem()
{
    for (Node* part : std::initializer_list<Node*>{_picture, _lock, _light}) add(part);
    _light->move(-8, -8);
    _lock->move(3, 3);
    chosenByTap();
}

void MazeEntryItem::reDrawWithDataChanged()
{
    _picture->setTexture(picture(_data["Pic"].toText()));
    _light->setTexture(picture("mazeChooseLight"));
    _lock->setTexture(picture("mazeLockImg"));
    _light->setVisible(_data["isSelected"].toBool());
    _lock->setVisible(!_data["isOpen"].toBool());
    setWidth(_picture->width());
    setHeight(_picture->height());
}
