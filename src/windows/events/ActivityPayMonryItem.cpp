/*
 * Draws a top-up sum with its reward, and lets Status choose between the mark for a taken reward
 * and the button.
 */
#include "windows/events/ActivityPayMonryItem.h"

#include "kit/Numbers.h"

void ActivityPayMonryItem::reDrawWithDataChanged()
{
    int status = _data["Status"].toInt();
    lay(_ground, "res_payMoneyListBg");
    showNumber(_sum, _data["PayNum"].toInt(), {.prefix = "res_numb", .window = window(), .style = {.gap = -2}});
    _gift->setTexture(picture(_data["Pic"].toText()));
    _mark->setTexture(picture("res_lingqu"));
    _mark->setVisible(status == Taken);
    setButtonPictures(_button, "res_pickGiftBt1", "res_pickGiftBt2", "res_pickGiftBt3");
    _button->setVisible(status != Taken);
    // Status 0 leaves the button visible but disabled, 1 enables it, and 2 has hidden it above.
    _button->setEnabled(status == Reached);
}
