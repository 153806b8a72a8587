#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/ui/Label.h"

/// A hero who comes along for gold.
class MercenaryItem : public BaseListItemRender
{
public:
    MercenaryItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _head = make<Image>(), _frame = make<Image>(), _mark = make<Image>();
    Ref<Label> _name, _price;
    Ref<QuadBatch> _lv = make<QuadBatch>(), _power = make<QuadBatch>();
};
