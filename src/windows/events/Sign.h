#pragma once

#include "windows/events/Panel.h"

/// The month's sign-ins: one each day, missed ones for crystals.
class Activities::Sign : public Panel
{
public:
    explicit Sign(Activities& hub);
    void sign(); ///< today
    void makeUp();

    /// Of this year.
    static int getMaxDayWithMonth(int month);

private:
    void fill(const Value& month) override;
    void showCounts();
    void answered(const Value& answer, bool isMadeUp);

    Value _signData;
};
