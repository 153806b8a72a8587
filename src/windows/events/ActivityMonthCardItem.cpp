/*
 * Draws a month card from its record, where Status decides what is shown: a card not held has
 * neither a day count nor a button, and a held one has a button that works only while its gift is
 * waiting.
 */
#include "windows/events/ActivityMonthCardItem.h"

#include "kit/Numbers.h"

void ActivityMonthCardItem::reDrawWithDataChanged()
{
    // This DayNum marks a card without an end, so a picture of its own replaces the day count.
    constexpr int kForLife = 9999999;
    constexpr double kDaysField = 35, kAboveMiddle = 10;
    int status = _data["Status"].toInt(), days = _data["DayNum"].toInt();
    bool isHeld = status != Missing, isForLife = days == kForLife;
    lay(_ground, "res_cardframe");
    _state->setTexture(picture(!isHeld ? "res_nobuy" : isForLife ? "res_forever" : "res_day"));
    showNumber(_days, days, {.prefix = "res_buyfont", .window = window(), .align = Align::Center, .width = kDaysField});
    _days->setVisible(isHeld && !isForLife);
    _card->setTexture(picture(_data["Pic"].toText()));
    _card->actualSize();
    // Centred on the ground, then raised by 10: a ground 300 high and a card 200 high give 40.
    _card->move((_ground->width() - _card->width()) / 2, (_ground->height() - _card->height()) / 2 - kAboveMiddle);
    _gift->setText(_data["GiftMoney"]);
    setButtonPictures(_button, "res_receivebutten1", "res_receivebutten2", "res_havereceivedbutten");
    _button->setName("cardBt");
    _button->setVisible(isHeld);
    _button->setEnabled(status == Waiting);
}
