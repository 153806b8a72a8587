#pragma once

#include "kit/BaseListItemRender.h"

/// A hero of the carousel, grey if the player doesn't own him.
class RoleListItem_Arena : public BaseListItemRender
{
public:
    RoleListItem_Arena();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _figure = put(make<Image>());
};
