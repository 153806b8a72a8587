#pragma once

#include "windows/events/Panel.h"

/// Exchanges light stones for goods, in whole bundles.
class Activities::LightStone : public Panel
{
public:
    explicit LightStone(Activities& hub);
    void showBag(); ///< shows the goods in the gift bag
    void buy();

private:
    void fill(const Value& reply) override;
    void showStones();
    void initBuyInfoWindow(const Value& offer);
    void count(int bundles);
    bool canAfford(int bundles) const;

    Value _lightStoneData, _stoneBuyData; ///< the exchange, and the offer in the purchase box
    int _stoneBuyNum = 1;                 ///< number of bundles to buy
};
