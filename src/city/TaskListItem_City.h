#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/ui/Label.h"

/// A task in the town's list: its title, what is to be done, and whether it is done.
class TaskListItem_City : public BaseListItemRender
{
public:
    static constexpr int kHeight = 55;
    TaskListItem_City();

private:
    void reDrawWithDataChanged() override;
    void selectedStateChanged() override;
    void touched(TouchEvent& event);

    Ref<Image> _bg, _isFinishImg;
    Ref<Label> _taskName, _taskTarget;
};
