#pragma once

#include "kit/BaseListItemRender.h"

/// A gem in the picker. One that doesn't fit is dark, and a tap tells why.
class GemListItem : public BaseListItemRender
{
public:
    GemListItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>()), _mask = put(make<Image>());
    Ref<Label> _name = put(make<Label>("", TextFormat{.size = 14, .color = 0xE2D2AE, .align = Align::Center}));
};
