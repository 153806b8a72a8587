#pragma once

#include "kit/BaseListItemRender.h"

/// The head of a pet. If the pet isn't owned, a tap offers to open the catalogue.
class PetHeadItem : public BaseListItemRender
{
public:
    PetHeadItem();

private:
    void reDrawWithDataChanged() override;
    void selectedStateChanged() override { _light->setVisible(_isSelected); }
    void tapped();

    Ref<Image> _head = put(make<Image>()), _light = put(make<Image>());
};
