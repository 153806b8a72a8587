#pragma once

#include "kit/BaseListItemRender.h"

/// A stage with a reward: its chapter, the goods, and a button to take them or to go to the stage.
class ActivitySectionPassItem : public BaseListItemRender
{
public:
    enum Status { Closed = 0, Cleared = 1, Taken = 2, Open = 4 };
    ActivitySectionPassItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _line = put(make<Image>(), 0, 73), _icon = put(make<Image>(), 8, 8), _title = put(make<Image>(), 74, 8);
    Ref<Label> _stage = addLabel(76, 40, 130, {.size = 17, .color = 0xC9D6F2});
    Ref<Container> _goods = put(make<Container>(), 220, 8);
    Ref<Image> _state = put(make<Image>(), 614, 17);
    Ref<MyButton> _button = put(make<MyButton>("button"), 610, 14);
};
