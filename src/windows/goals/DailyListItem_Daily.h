#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/MyButton.h"

/// One task of the day: what, how far, what for, and its buttons.
class DailyListItem_Daily : public BaseListItemRender
{
public:
    DailyListItem_Daily();

private:
    void reDrawWithDataChanged() override;
    void selectedStateChanged() override {}
    void takeLeave();
    void skin(MyButton* button, const char* up, const char* down) const;

    Ref<Container> _all = make<Container>(), _rewards = make<Container>();
    Ref<Image> _ground = make<Image>();
    Ref<Label> _title, _target, _progress, _active;
    Ref<MyButton> _goBt = make<MyButton>("button"), _finishBt = make<MyButton>("button");
    bool _isLeaving = false;
};
