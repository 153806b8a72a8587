/*
 * Lays out a row for a hero on offer; reDrawWithDataChanged() fills it from the record.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A hero of another player, and his price.
class EmployListItem_Employ : public BaseListItemRender
{
public:
    EmployListItem_Employ() { selectOnTap(); }

private:
    void reDrawWithDataChanged() override;

    // The name and the power are centred across this width.
    static constexpr double kWidth = 135;

    Ref<Image> _frame = put(make<Image>()), _role = put(make<Image>(), 25, 28), _badge = put(make<Image>(), 8, 28),
               _ground = put(make<Image>(), 12, 138);
    // _lv starts 3 below the top of _badge and _price 4 below that of _ground; move each pair
    // together.
    Ref<Label> _name = addLabel(0, 6, kWidth, {.size = 15, .align = Align::Center}),
               _lv = addLabel(8, 31, 32, {.size = 15, .bold = true, .align = Align::Center}),
               _price = addLabel(38, 142, 80, {.size = 15, .color = 0xFFE18A, .align = Align::Center});
    Ref<QuadBatch> _power = put(make<QuadBatch>(), 0, 116);
    Ref<Image> _mark = put(make<Image>());
};
