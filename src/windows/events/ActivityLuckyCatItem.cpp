#include "windows/events/ActivityLuckyCatItem.h"

#include "data/Format.h"

constexpr const char* kText =
    "恭喜玩家<font color='#BB7C1D'>【{0}】</font>从招财猫手中换得<font color='#0FFF0F'>{1}</font>"
    "<font color='#C41FB1'>晶石</font>";

ActivityLuckyCatItem::ActivityLuckyCatItem()
{
    setWidth(190);
    setHeight(75);
    _text->setMarkup(true);
    _text->setWrap(true);
}

void ActivityLuckyCatItem::reDrawWithDataChanged()
{
    _line->setTexture(picture("res_line2"));
    _text->setText(strReplace(kText, escapeMarkup(_data["Name"].toText()), _data["Money"]));
}
