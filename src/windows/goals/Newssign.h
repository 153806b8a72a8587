#pragma once

#include "childclass/NewssignClass.h"
#include "data/Windows.h"

/// The server's notices: a list of titles, and the text of the chosen one.
class Newssign : public NewssignClass
{
private:
    void initialize() override;
    void showNotice();
};

namespace Common
{
inline Slot<Newssign> newssignWin;
}
void openNewssignWindow();
