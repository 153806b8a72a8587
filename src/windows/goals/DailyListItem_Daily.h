/*
 * Holds the parts of a row in the list of daily tasks.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// A daily task: its target, progress, rewards and buttons.
class DailyListItem_Daily : public BaseListItemRender
{
public:
    DailyListItem_Daily();

private:
    void reDrawWithDataChanged() override;
    void takeLeave();

    Ref<Image> _ground = put(make<Image>());
    // The rewards and both buttons are made without put, because the constructor adds them to
    // _all.
    Ref<Container> _all = put(make<Container>()), _rewards = make<Container>();
    Ref<Label> _title, _target, _progress, _active;
    Ref<MyButton> _goBt = make<MyButton>("button"), _finishBt = make<MyButton>("button");
    bool _isLeaving = false;
};
