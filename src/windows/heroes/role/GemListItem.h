#pragma once

#include "kit/BaseListItemRender.h"

/// A gem in the picker. What doesn't fit is dark and says so.
class GemListItem : public BaseListItemRender
{
public:
    GemListItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _icon = make<Image>(), _mask = make<Image>();
    Ref<Label> _name;
};
