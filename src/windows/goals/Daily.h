#pragma once

#include "data/Windows.h"
#include "kit/BaseUI.h"

/// The tasks of the day.
class Daily : public BaseUI
{
public:
    using BaseUI::BaseUI;

    virtual void refreshDaily(const Value& tasks) { notBuilt("Daily::refreshDaily"); }
};
