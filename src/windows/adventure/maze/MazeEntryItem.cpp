/*
 * Fills a list entry from _data: the maze's picture, the highlight if "isSelected", the lock
 * unless "isOpen".
 */
#include "windows/adventure/maze/MazeEntryItem.h"

void MazeEntryItem::reDrawWithDataChanged()
{
    lay(_picture, _data["Pic"].toText());
    _light->setTexture(picture("mazeChooseLight"));
    _lock->setTexture(picture("mazeLockImg"));
    _light->setVisible(_data["isSelected"].toBool());
    _lock->setVisible(!_data["isOpen"].toBool());
}
