#pragma once

#include "kit/BaseListItemRender.h"

/// An item that can be found in a maze.
class MazePreGoodsItem : public BaseListItemRender
{
public:
    MazePreGoodsItem() { setWidth(kWidth); }

private:
    void reDrawWithDataChanged() override;

    static constexpr double kWidth = 100;

    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>());
    Ref<Label> _name = addLabel(0, 60, kWidth, {.size = 14, .align = Align::Center});
};
