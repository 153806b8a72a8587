/*
 * Declares a list row for one month card, whose parts are created with the object and filled later
 * from the row's data.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A month card with the days left and today's gift.
class ActivityMonthCardItem : public BaseListItemRender
{
public:
    // The values are compared with the record's Status, so their order must stay: 0, 1 and 2.
    enum Status { Missing, Waiting, Taken };
    ActivityMonthCardItem() { selectOnButton(_button); }

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _state = put(make<Image>(), 18, 12), _card = put(make<Image>());
    Ref<QuadBatch> _days = put(make<QuadBatch>(), 70, 15);
    Ref<Label> _gift = addLabel(94, 226, 76, {.size = 18, .color = 0xFFFFFF});
    Ref<MyButton> _button = put(make<MyButton>("button"), 18, 264);
};
