/*
 * Builds a row of fixed height from a background picture and three centred labels side by side.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A row of the arena's rank list.
class RankListItem_Arena : public BaseListItemRender
{
public:
    RankListItem_Arena() { setHeight(30); }

private:
    void reDrawWithDataChanged() override;

    static TextFormat look() { return {.size = 18, .bold = true, .align = Align::Center}; }

    // Declared first, and so created before the labels that lie on it.
    Ref<Image> _ground = put(make<Image>());
    Ref<Label> _rank = addLabel(10, 3, 70, look()), _name = addLabel(110, 3, 150, look()),
               _power = addLabel(300, 3, 100, look());
};
