#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/display/Image.h"
#include "platform/ui/Label.h"

/// A recipe: what comes out, and how often it can still be made today.
class AlchemyListItem_Alchemy : public BaseListItemRender
{
public:
    AlchemyListItem_Alchemy();

private:
    void reDrawWithDataChanged() override;
    void selectedStateChanged() override;

    Ref<Image> _ground = make<Image>(), _icon = make<Image>();
    Ref<Label> _name = make<Label>(std::string(), TextFormat{.size = 16, .bold = true});
};
