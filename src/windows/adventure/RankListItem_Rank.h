#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/ui/Label.h"

/// A row of the boards: a medal for the first three, a number for everybody else.
class RankListItem_Rank : public BaseListItemRender
{
public:
    RankListItem_Rank();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _line = make<Image>(), _medal = make<Image>();
    Ref<Label> _place, _name, _value;
};
