#pragma once

#include "data/NotBuilt.h"
#include "data/Windows.h"
#include "kit/BaseUI.h"

/// The player's guild, or the ones to join.
class Guild : public BaseUI
{
public:
    using BaseUI::BaseUI;

    virtual void openCreateGuild() { notBuilt("Guild::openCreateGuild"); }
    virtual void showInfo() { notBuilt("Guild::showInfo"); }
};
