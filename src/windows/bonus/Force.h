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
    void dataReceive(int code, const Value& body) override;

private:
    void initialize() override;
    void animate();
    void showInfo(const Value& info);
    void celebrate();
    void fetch();
    void confirmPrice(int guardian, int price);
    void rise(int guardian, bool paysCrystals, bool asksPrice = false);

    int _guardian = 1, _owned = 0, _needed = 0;
    int _raised = 0;   ///< the guardian whose new level is awaited
    std::string _name; ///< of the guardian shown
    int _lv = 0;       ///< its level
    double _gain = 0;  ///< what its next level adds
    Weak<Clip> _aura;
};

namespace Common
{
inline Slot<Force> forceWin;
}
void openForceWindow();
