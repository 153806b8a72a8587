/*
 * Draws one place of the Guide window's list; its button can be pressed only while the row's
 * IsOpen is true.
 */
#include "windows/goals/GuideItem.h"

#include "data/Inter.h"
#include "kit/Pictures.h"

GuideItem::GuideItem()
{
    _goBt->setName("goBt");
    selectOnButton(
        _goBt, [this] { return _data.has("StreetId") ? Inter::Guide_NoActivateStreet : Inter::Guide_NoOpenFunction; });
}

void GuideItem::reDrawWithDataChanged()
{
    // Background and button pictures don't depend on the data, so only the first drawing sets
    // them.
    if (!_ground->texture()) {
        _ground->setTexture(picture("res_guideframe"));
        setButtonPictures(_goBt, "res_gotobutten1", "res_gotobutten2", "res_gotobutten3");
    }
    showIconAt(_icon, _data["IconPic"], {39, 39}, 46);
    _title->setText(_data["Title"]);
    _info->setText(_data["Info"]);
    _goBt->setEnabled(_data["IsOpen"].toBool());
}
