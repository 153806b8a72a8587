/*
 * Takes its constructors from BaseUI and adds one virtual method, which calls notBuilt with its
 * own name.
 */
#pragma once

#include "baseClass/BaseUI.h"
#include "common/Windows.h"

/// The collected cards.
class Card : public BaseUI
{
public:
    using BaseUI::BaseUI;

    virtual void freshLeaderData() { notBuilt("Card::freshLeaderData"); }
};
