#pragma once

#include "childclass/TipBoxClass.h"
#include "data/Windows.h"

/// Asks the player a question, for example before he spends something. Only one is open at a time; Kestor::openTipBox()
/// opens it.
class TipBox : public TipBoxClass
{
public:
    enum State { NORMAL = 1, INSERTSTONE = 2, SAVE = 3 }; ///< which buttons it has

    /// `message` is markup. `callback` is called for OK, `cancelCallBack` for cancel and restart.
    TipBox(std::string message, Value callback, Value cancelCallBack = {}, bool isAllowClose = true,
           bool isShowCanel = true, int state = NORMAL);

    void enter() override;
    void closeTipBox() override;
    void renew() override { closeTipBox(); }
    void openShopWin() override;
    void openMaigcWin() override;

private:
    void initialize() override;
    void touched(TouchEvent& event);

    std::string _message;
    Value _callback, _cancelCallBack;
    bool _isAllowClose, _isShowCanel;
    int _state;
};

namespace Common
{
inline Slot<TipBox> tipBoxWin;
}
