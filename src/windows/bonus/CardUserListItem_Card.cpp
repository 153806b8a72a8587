/*
 * Draws a player with a button that works once per record.
 */
#include "windows/bonus/CardUserListItem_Card.h"

CardUserListItem_Card::CardUserListItem_Card()
{
    _askBt->setName("askBt");
    selectOnButton(_askBt);
    listen(_askBt.get(), "triggered", this, [this] {
        // Kept in the record, so that a redraw, which sets the button from it, leaves it off.
        _data.set("IsUse", true);
        _askBt->setEnabled(false);
    });
}

void CardUserListItem_Card::reDrawWithDataChanged()
{
    _portrait->setTexture(picture("res_role" + _data["RoleId"].toText()));
    _name->setText(_data["Name"]);
    setButtonPictures(_askBt, "res_claimbutten2", "res_claimbutten1", "res_claimbutten3");
    _askBt->setEnabled(!_data["IsUse"].toBool());
}
