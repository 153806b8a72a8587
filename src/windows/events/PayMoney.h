#pragma once

#include "childclass/PayMoneyClass.h"
#include "windows/events/SubWindow.h"

/// Rewards for the total top-up during the event, with a tier for each sum.
class PayMoney : public SubWindow<PayMoneyClass>
{
public:
    void closePayMoney() override { back(); }

private:
    void initialize() override;
    void showTiers(const Value& reply);
    void showRewards(const Value& tier);
};
