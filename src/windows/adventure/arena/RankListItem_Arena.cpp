#include "windows/adventure/arena/RankListItem_Arena.h"

void RankListItem_Arena::reDrawWithDataChanged()
{
    _ground->setTexture(picture("pvpRankImg"));
    _rank->setText("No." + _data["Rank"].toText());
    _name->setText(_data["Name"]);
    _power->setText(_data["Power"]);
}
