/*
 * Declares a list row for one top-up sum, with a mark and a button of which one is shown at a
 * time.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A top-up sum with its reward.
class ActivityPayMonryItem : public BaseListItemRender
{
public:
    // The record's Status is compared with these, so 0, 1 and 2 must keep their order.
    enum Status { Missed, Reached, Taken };
    ActivityPayMonryItem() { selectOnTap(); }

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>());
    Ref<QuadBatch> _sum = put(make<QuadBatch>(), 62, 8);
    Ref<Image> _gift = put(make<Image>(), 55, 42), _mark = put(make<Image>(), 33, 100);
    Ref<MyButton> _button = put(make<MyButton>("button"), 33, 114);
};
