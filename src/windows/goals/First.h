#pragma once

#include "childclass/FirstClass.h"
#include "data/Windows.h"

/// The gift of the first top-up, or of the day's first.
class First : public FirstClass
{
public:
    void payMoney() override { claim(_btn_payMoneyBt); }
    void getreward() override { claim(_btn_getrewardBt); }
    bool isEveryDayFirst() const { return _isEveryDayFirst; }
    void setIsEveryDayFirst(bool daily);

private:
    void initialize() override;
    void claim(Node* pressed);

    bool _isEveryDayFirst = false;
};

namespace Common
{
inline Slot<First> firstWin;
}
void openFirstWindow();
