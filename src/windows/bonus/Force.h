#pragma once

#include "childclass/ForceClass.h"
#include "data/Windows.h"

/// Four guardians. The player raises them with guardian power or crystals.
class Force : public ForceClass
{
public:
    void chooseForce(int guardian) override;
    void forceLvUp() override;
    void payForForce() override;
    void gotoPvpShop() override;

private:
    void initialize() override;
    void animate();
    void showInfo(const Value& info, bool hasRisen);
    void celebrate();
    void fetch();
    void confirmPrice(int guardian, int price);
    void rise(int guardian, bool paysCrystals, bool asksPrice = false);

    int _guardian = 1, _owned = 0, _needed = 0;
    std::string _name; ///< name of the guardian shown
    double _gain = 0;  ///< what its next level adds
    Weak<Clip> _aura;
};

namespace Common
{
inline Slot<Force> forceWin;
}
void openForceWindow();
