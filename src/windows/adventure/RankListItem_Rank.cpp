/*
 * Fills a row for either ranking from one record; the place decides between medal and number.
 */
#include "windows/adventure/RankListItem_Rank.h"

#include "kit/Texts.h"

void RankListItem_Rank::reDrawWithDataChanged()
{
    constexpr unsigned kMedals[] = {0xFDB731, 0xFFFFFF, 0xB16A3E};
    int place = _data["Rank"].toInt();
    bool hasMedal = place >= 1 && place <= 3;
    _line->setTexture(picture("line"));
    if (hasMedal) {
        _medal->setTexture(picture("rankImg" + std::to_string(place)));
        _medal->actualSize();
    }
    _medal->setVisible(hasMedal);
    _place->setVisible(!hasMedal);
    _place->setText(place);
    showName(_name, _data["Name"]);
    // Power is shown if it isn't 0, otherwise the level, so the same row serves both boards.
    _value->setText(_data[_data["Power"].toInt() ? "Power" : "Lv"].toInt());
    // Places count from 1, so place 2 takes kMedals[1].
    for (Label* label : {_name.get(), _value.get()}) label->setColor(hasMedal ? kMedals[place - 1] : kPlain);
}
