/*
 * Fills a row of the growth fund and derives the state of its button from the player's level and
 * IsRec.
 */
#include "windows/events/ActivityGrowthFundItem.h"

#include "data/Common.h"
#include "kit/Texts.h"

void ActivityGrowthFundItem::reDrawWithDataChanged()
{
    constexpr double kMargin = 16;
    lay(_ground, "res_growthfundframe");
    showName(_name, _data["Name"]);
    showName(_info, _data["Info"]);
    setButtonPictures(_button, "res_haveReceivebutten1", "res_haveReceivebutten2", "res_haveReceive");
    _button->setName("fundBt");
    _button->move(_ground->width() - _button->width() - kMargin, (_ground->height() - _button->height()) / 2);
    // With NeedUserLv 30, the button is hidden at level 29 and appears at 30.
    _button->setVisible(_data["NeedUserLv"].toInt() <= Value(Common::userLv).toInt());
    _button->setEnabled(!_data["IsRec"].toBool());
}
