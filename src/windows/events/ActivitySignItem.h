/*
 * Declares the tile for one sign-in of the month.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A sign-in of the month with its reward.
class ActivitySignItem : public BaseListItemRender
{
public:
    ActivitySignItem();

private:
    void reDrawWithDataChanged() override;

    // Members are initialised in this order and put() adds them in it, so moving one changes which
    // part covers which.
    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>(), 11, 11);
    Ref<Label> _count = addLabel(11, 38, 44, {.size = 12, .align = Align::Right});
    Ref<Image> _mark = put(make<Image>()), _double = put(make<Image>(), 3, 4);
};
