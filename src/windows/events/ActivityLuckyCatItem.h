#pragma once

#include "kit/BaseListItemRender.h"

/// A message that a player has won.
class ActivityLuckyCatItem : public BaseListItemRender
{
public:
    ActivityLuckyCatItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Label> _text = addLabel(0, 0, 190, {.size = 20, .color = 0xFFFFFF});
    Ref<Image> _line = put(make<Image>(), 0, 70);
};
