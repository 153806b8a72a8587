#pragma once

#include "data/Windows.h"
#include "kit/BaseUI.h"

/// The collected cards.
class Card : public BaseUI
{
public:
    using BaseUI::BaseUI;

    virtual void freshLeaderData() { notBuilt("Card::freshLeaderData"); }
};
