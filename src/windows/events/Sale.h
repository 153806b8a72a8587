#pragma once

#include "childclass/SaleClass.h"
#include "windows/events/SubWindow.h"

/// A few goods at reduced prices, each once.
class Sale : public SubWindow<SaleClass>
{
public:
    void closeSaleBox() override { back(); }
    void buybutten() override;

private:
    void initialize() override;
    void choose(const Value& offer);

    Value _offer; ///< in the purchase box
};
