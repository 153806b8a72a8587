#pragma once

#include "kit/BaseListItemRender.h"

/// A card in the grid, also one that is missing.
class CardListItem_Card : public BaseListItemRender
{
public:
    CardListItem_Card();

private:
    void reDrawWithDataChanged() override;
    void showLevel();
    void blink(bool blinks);

    Ref<Image> _ground = make<Image>(), _card = make<Image>(), _rank = make<Image>(), _badge = make<Image>(),
               _lv = make<Image>(), _lvUp = make<Image>();
    Ref<QuadBatch> _level = make<QuadBatch>();
    Ref<Label> _name, _bonus;
};
