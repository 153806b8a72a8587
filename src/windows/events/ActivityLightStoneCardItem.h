#pragma once

#include "kit/BaseListItemRender.h"

/// Goods that can be bought with light stones.
class ActivityLightStoneCardItem : public BaseListItemRender
{
public:
    ActivityLightStoneCardItem()
    {
        selectOnTap();
        _count->setOutline(2);
    }

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>(), 10, 12);
    Ref<QuadBatch> _price = put(make<QuadBatch>(), 88, 44);
    Ref<Label> _name = addLabel(12, 88, 150, {.size = 16, .color = 0x000000}),
               _count = addLabel(10, 58, 62, {.size = 17, .align = Align::Right}); ///< pieces in one bundle
};
