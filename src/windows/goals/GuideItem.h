#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/MyButton.h"
#include "kit/MyControls.h"

/// One way of the where-to-get window: what it is, and a button that leads there.
class GuideItem : public BaseListItemRender
{
public:
    GuideItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _icon = make<Image>();
    Ref<Label> _title, _info;
    Ref<MyButton> _goBt = make<MyButton>("button");
};
