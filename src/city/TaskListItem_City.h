#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/ui/Label.h"

/// A row in the town's list of tasks: title, goal, and whether it is done.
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
