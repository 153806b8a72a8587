/*
 * Fills a row from the record that Rewards::showRanks() makes of a player's entry.
 */
#include "windows/adventure/arena/RankListItem_Arena.h"

#include "kit/Texts.h"

void RankListItem_Arena::reDrawWithDataChanged()
{
    _ground->setTexture(picture("pvpRankImg"));
    _rank->setText("No." + _data["Rank"].toText());
    showName(_name, _data["Name"]);
    _power->setText(_data["Power"]);
}
