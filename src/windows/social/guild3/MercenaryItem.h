/*
 * Declares the list row for a hero on offer, whose parts are created once and refilled on each
 * redraw.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A hero who can be hired for gold.
class MercenaryItem : public BaseListItemRender
{
public:
    MercenaryItem() { selectOnTap(); }

private:
    void reDrawWithDataChanged() override;

    // Members are initialised in this order, so the ground goes in first.
    Ref<Image> _ground = put(make<Image>()), _head = put(make<Image>(), 34, 30), _frame = put(make<Image>(), 62, 74),
               _mark = put(make<Image>(), 14, 100);
    Ref<QuadBatch> _lv = put(make<QuadBatch>(), 62, 77), _power = put(make<QuadBatch>(), 38, 100);
    Ref<Label> _name = addLabel(2, 6, 128, {.size = 16, .bold = true, .align = Align::Center}),
               _price = addLabel(38, 122, 0, {.size = 20, .bold = true});
};
