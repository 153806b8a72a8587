#pragma once

#include "childclass/FirstClass.h"
#include "data/Windows.h"

/// Values of `Common::firstStatus`; with the others the gift for the very first top-up is offered.
namespace FirstStatus
{
enum { Daily = 2, Given = 3 };
}

/// The gift for the first top-up, or for the first one of the day.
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
