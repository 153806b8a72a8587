#pragma once

#include "childclass/HelperClass.h"
#include "data/Windows.h"

/// Advice in five tabs. Most rows have a button that opens the right window.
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
