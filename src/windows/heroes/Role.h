#pragma once

#include "kit/BaseUI.h"

/// A hero's strength, equipment and outfits.
class Role : public BaseUI
{
public:
    using BaseUI::BaseUI;

    int _nowFashionId = 1; ///< what he wears
};
