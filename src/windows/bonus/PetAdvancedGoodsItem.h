#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/GoodsItem.h"

/// A material of an advance: its slot counts what is needed, its name is red while there is too little.
class PetAdvancedGoodsItem : public BaseListItemRender
{
public:
    PetAdvancedGoodsItem();

private:
    void reDrawWithDataChanged() override;

    Ref<GoodsItem> _goods = make<GoodsItem>();
    Ref<Label> _name;
};
