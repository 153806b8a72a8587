#pragma once

#include "childclass/PhysicalClass.h"
#include "data/Windows.h"

/// Buys stamina for crystals. The result is shown by the controller.
class Physical : public PhysicalClass
{
public:
    void sendBuyFatigue();
    void addFatigue() override;
    void closeBuyFatigue() override { closeWin(); }
    void refreshData() override;

private:
    void initialize() override { refreshData(); }
};

namespace Common
{
inline Slot<Physical> physicalWin;
}
void openPhysicalWindow();
