#pragma once

#include "kit/BaseListItemRender.h"

/// A hero that somebody lends, and his price.
class EmployListItem_Employ : public BaseListItemRender
{
public:
    EmployListItem_Employ();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _frame = make<Image>(), _role = make<Image>(), _badge = make<Image>(), _ground = make<Image>(),
               _mark = make<Image>();
    Ref<Label> _name, _lv, _price;
    Ref<QuadBatch> _power = make<QuadBatch>();
};
