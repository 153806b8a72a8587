#pragma once

#include "kit/BaseListItemRender.h"

/// A row of the window Guide: a place, and the button that opens it.
class GuideItem : public BaseListItemRender
{
public:
    GuideItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>());
    Ref<Label> _title = addLabel(84, 14, 0, {.size = 19, .color = 0x7A3E12, .bold = true}),
               _info = addLabel(84, 42, 0, {.size = 16, .color = 0x3B2A1C});
    Ref<MyButton> _goBt = put(make<MyButton>("button"), 400, 15);
};
