/*
 * Draws one stage row. Order picks the chapter's title and icon, and Status picks what stands at
 * the right end: a button to take the goods or to go to the stage, or a picture for a taken or
 * closed one.
 */
#include "windows/events/ActivitySectionPassItem.h"

#include "kit/Goods.h"

ActivitySectionPassItem::ActivitySectionPassItem()
{
    constexpr double kHeight = 75;
    setHeight(kHeight);
    _button->setName("passBt");
    selectOnButton(_button);
}

void ActivitySectionPassItem::reDrawWithDataChanged()
{
    std::string order = _data["Order"].toText();
    int status = _data["Status"].toInt();
    _line->setTexture(picture("mapListLine"));
    _title->setTexture(picture("mapTitle" + order));
    _icon->setTexture(picture("mapIcon" + order));
    _stage->setText(_data["TitleName"]);
    showGoods(_goods, _data["GoodsList"], {.width = 380, .align = Align::Left});

    bool isCleared = status == Cleared;
    // Two of the four states show the button and the other two the picture, so they never overlap.
    // A Status outside the enum, such as 3, shows neither.
    _button->setVisible(isCleared || status == Open);
    _button->setDefaultSkin(make<Image>(picture(isCleared ? "bigPickGiftBt1" : "gotoMapBt1")));
    _button->setDownSkin(make<Image>(picture(isCleared ? "bigPickGiftBt2" : "gotoMapBt2")));
    _state->setVisible(status == Taken || status == Closed);
    _state->setTexture(picture(status == Taken ? "havePick" : "notOpen"));
}
