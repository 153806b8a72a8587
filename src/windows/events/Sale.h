#pragma once

#include "childclass/SaleClass.h"
#include "windows/events/SubWindow.h"

/// Goods at reduced prices. Each can be bought once.
class Sale : public SubWindow<SaleClass>
{
public:
    void closeSaleBox() override { back(); }
    void buybutten() override;

private:
    void initialize() override;
    void choose(const Value& offer);

    Value _offer; ///< the offer in the purchase box
};
