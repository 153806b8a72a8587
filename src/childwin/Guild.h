#pragma once

#include "baseClass/BaseUI.h"
#include "common/Windows.h"

/// The player's guild, or the ones to join.
class Guild : public BaseUI
{
public:
    using BaseUI::BaseUI;

    virtual void openCreateGuild() { notBuilt("Guild::openCreateGuild"); }
    virtual void showInfo() { notBuilt("Guild::showInfo"); }
};
