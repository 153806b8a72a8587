#pragma once

#include "childclass/MonthCardClass.h"
#include "windows/events/SubWindow.h"

/// Cards that give a gift every day, for a month or for life.
class MonthCard : public SubWindow<MonthCardClass>
{
public:
    void closeMonthCardBox() override { back(); }

private:
    void initialize() override;
};
