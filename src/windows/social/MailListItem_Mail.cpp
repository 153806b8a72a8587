/*
 * Fills a row of the mail list and recolours it when its selection changes.
 */
#include "windows/social/MailListItem_Mail.h"

#include "kit/Texts.h"

constexpr unsigned kLight = 0xF6D1A4, kDark = 0x4B2B12;

void MailListItem_Mail::reDrawWithDataChanged()
{
    // Goods take precedence: a mail that was read but still has goods shows res_image3, not
    // res_image2.
    _icon->setTexture(picture(_data["IsGoods"].toBool()    ? "res_image3"
                              : _data["IsReaded"].toBool() ? "res_image2"
                                                           : "res_image1"));
    showName(_title, _data["Title"]);
    _sender->setText(_data["SortName"]);
    _date->setText(_data["SendTime"].toText().substr(0, 10));
    // Sets the frame and the label colours too, which the lines above leave alone.
    selectedStateChanged();
}

void MailListItem_Mail::selectedStateChanged()
{
    _frame->setTexture(picture(_isSelected ? "res_selectframe1" : "res_selectframe2"));
    for (Label* label : {_title.get(), _sender.get(), _date.get()}) {
        label->setColor(_isSelected ? kDark : kLight);
        label->setOutline(_isSelected ? 0 : 1); // dark letters on paper need none
    }
}
