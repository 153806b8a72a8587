#pragma once

#include "kit/CountPicker.h"
#include "windows/events/Panel.h"

/// Light stones for goods, in whole bundles.
class Activities::LightStone : public Panel
{
public:
    explicit LightStone(Activities& hub);
    void showBag(); ///< what there is to have
    void buy();

private:
    void fill(const Value& reply) override;
    void showStones();
    void initBuyInfoWindow(const Value& offer);
    int affordable() const;

    Value _lightStoneData, _stoneBuyData; ///< the exchange, and the offer in the purchase box
    CountPicker _bundles;
};
