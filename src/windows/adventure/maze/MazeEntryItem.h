#pragma once

#include "kit/BaseListItemRender.h"

/// A maze to choose, lit when it is chosen, locked as long as it isn't open.
class MazeEntryItem : public BaseListItemRender
{
public:
    MazeEntryItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _picture = make<Image>(), _light = make<Image>(), _lock = make<Image>();
};
