/*
 * Shows a question and carries out the answer. The maker unpacks the arguments in the order of the
 * constructor, initialize() picks the group of buttons from the state and the cancel flag, and
 * each button closes the window before it acts. The two buttons that lead to another window also
 * close the role window if it is open.
 */
#include "windows/TipBox.h"

#include "windows/adventure/tower/Tower.h"
#include "windows/goods/Shop.h"
#include "windows/heroes/role/Role.h"

static WindowMaker
    maker({.layout = "TipBox", .slot = &Common::tipBoxWin, .codes = {0, 0}, .closeOrder = 29}, [](const Value& arg) {
        return make<TipBox>(arg[0].toText(), arg[1], arg[2], arg[3].toBool(), arg[4].toBool(), arg[5].toInt());
    });

TipBox::TipBox(std::string message, Value callback, Value cancelCallBack, bool isAllowClose, bool isShowCanel,
               int state)
    : _message(std::move(message)), _callback(std::move(callback)), _cancelCallBack(std::move(cancelCallBack)),
      _isAllowClose(isAllowClose), _isShowCanel(isShowCanel), _state(state)
{
}

void TipBox::initialize()
{
    TextFormat format = _tipsInfo->format();
    format.leading = 5;
    _tipsInfo->setFormat(format);
    _tipsInfo->setWrap(true);
    _tipsInfo->setText(_message);
    constexpr double kMiddle = 107; // middle of the paper
    // A text 60 high starts at 107 - 30 = 77. The height is read after the text is set, since it
    // depends on the wrapping.
    _tipsInfo->setY(kMiddle - _tipsInfo->height() / 2);

    // INSERTSTONE and SAVE bring their own buttons, so the pair with cancel gives way to them.
    _towBtBox->setVisible(_isShowCanel && _state != INSERTSTONE && _state != SAVE);
    _enterBtBox2->setVisible(!_isShowCanel && _state != SAVE);
    _stoneBtBox->setVisible(_state == INSERTSTONE);
    _closeWinBox2->setVisible(_state == INSERTSTONE);
    _renewBox->setVisible(_state == SAVE);
    listen(this, TouchEvent::kType, this, &TipBox::touched);
}

void TipBox::touched(TouchEvent& event)
{
    // Closing by a touch on __quad runs neither callback, unlike the cancel button.
    if (_isAllowClose && event.touch(__quad, TouchPhase::Began)) closeWin();
}

// Each of these closes the window first, because the callback may open the next question.

void TipBox::enter()
{
    closeWin();
    Callback::run(_callback);
}

void TipBox::closeTipBox()
{
    closeWin();
    Callback::run(_cancelCallBack);
}

void TipBox::openShopWin()
{
    closeWin();
    if (Common::roleWin) Common::roleWin.window()->closeWin();
    follow([] { openEquipShopWindow(); });
}

void TipBox::openMaigcWin()
{
    closeWin();
    if (Common::roleWin) Common::roleWin.window()->closeWin();
    follow(openTowerWindow);
}
