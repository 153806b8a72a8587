#pragma once

#include "kit/BaseListItemRender.h"

/// What may be found in a maze.
class MazePreGoodsItem : public BaseListItemRender
{
public:
    MazePreGoodsItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _icon = make<Image>();
    Ref<Label> _name;
};
