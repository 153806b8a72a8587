#pragma once

#include "kit/BaseListItemRender.h"

/// A maze in the list, highlighted if it is chosen, with a lock if it isn't open.
class MazeEntryItem : public BaseListItemRender
{
public:
    MazeEntryItem() { selectOnTap(); }

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _picture = put(make<Image>()), _lock = put(make<Image>(), 3, 3), _light = put(make<Image>(), -8, -8);
};
