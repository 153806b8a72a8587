#pragma once

#include "childclass/HelperClass.h"
#include "data/Windows.h"

/// Advice in five tabs; most rows lead to where it is followed.
class Helper : public HelperClass
{
public:
    explicit Helper(int tab) : _wanted(tab) {}
    void changeHelp(int tab) override;

private:
    void initialize() override;
    void go(const Value& advice);

    int _wanted, _tab = 0;
};

namespace Common
{
inline Slot<Helper> helperWin;
}
void openHelperWindow(int sortId = 1);
