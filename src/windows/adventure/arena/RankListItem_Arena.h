#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/ui/Label.h"

/// A row of the arena's rank list.
class RankListItem_Arena : public BaseListItemRender
{
public:
    RankListItem_Arena();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>();
    Ref<Label> _rank, _name, _power;
};
