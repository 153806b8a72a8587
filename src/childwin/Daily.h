#pragma once

#include "baseClass/BaseUI.h"
#include "common/Windows.h"

/// The tasks of the day.
class Daily : public BaseUI
{
public:
    using BaseUI::BaseUI;

    virtual void refreshDaily(const Value& tasks) { notBuilt("Daily::refreshDaily"); }
};
