#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/display/Clip.h"

/// An activity in the hub's list; a light runs around it while something can be taken.
class ActivityEntryItem : public BaseListItemRender
{
public:
    ActivityEntryItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _picture = put(make<Image>());
    Ref<Clip> _light;
};
