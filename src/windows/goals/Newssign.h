#pragma once

#include "childclass/NewssignClass.h"
#include "data/Windows.h"

/// The notices of the server, each with its text.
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
