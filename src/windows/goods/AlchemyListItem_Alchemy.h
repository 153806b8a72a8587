#pragma once

#include "kit/BaseListItemRender.h"

/// A recipe: its product, and how often it can still be made today.
class AlchemyListItem_Alchemy : public BaseListItemRender
{
public:
    AlchemyListItem_Alchemy();

private:
    void reDrawWithDataChanged() override;
    void selectedStateChanged() override;

    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>(), 9, 9);
    Ref<Label> _name = addLabel(64, 21, 0, {.size = 16, .bold = true});
};
