/*
 * Declares a growth fund row whose button, not the whole row, selects it.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A level at which the fund pays back.
class ActivityGrowthFundItem : public BaseListItemRender
{
public:
    // The button already exists here, since member initializers run before the constructor's body.
    ActivityGrowthFundItem() { selectOnButton(_button); }

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>());
    Ref<Label> _name = addLabel(20, 14, 320, {.size = 20, .color = 0x7A3E12, .bold = true});
    Ref<Label> _info = addLabel(20, 46, 320, {.size = 17, .color = 0x6B5238});
    Ref<MyButton> _button = put(make<MyButton>("button"));
};
