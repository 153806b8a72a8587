#pragma once

#include "kit/BaseListItemRender.h"

/// A row of the rankings, with a medal for the first three and a number for the others.
class RankListItem_Rank : public BaseListItemRender
{
public:
    RankListItem_Rank() { setHeight(48); }

private:
    void reDrawWithDataChanged() override;

    static constexpr unsigned kPlain = 0xFDE8B9;
    static TextFormat look() { return {.size = 18, .color = kPlain, .bold = true, .align = Align::Center}; }

    Ref<Image> _line = put(make<Image>(), 0, 30), _medal = put(make<Image>(), 28.6, 4);
    Ref<Label> _place = addLabel(0, 12, 100, look()), _name = addLabel(130, 12, 150, look()),
               _value = addLabel(314.13, 12, 150, look());
};
