#pragma once

#include "windows/events/Panel.h"

/// The sign-in calendar of the month. The player signs in once a day, and can make up missed days for crystals.
class Activities::Sign : public Panel
{
public:
    explicit Sign(Activities& hub);
    void sign(); ///< signs in for today
    void makeUp();

    /// The number of days in a month of the current year.
    static int getMaxDayWithMonth(int month);

private:
    void fill(const Value& month) override;
    void showCounts();
    void answered(const Value& answer, bool isMadeUp);

    Value _signData;
};
