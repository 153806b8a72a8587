#pragma once

#include "kit/BaseListItemRender.h"
#include "platform/display/Clip.h"

/// An activity in the hub's list. A light moves around it while there is a reward to take.
class ActivityEntryItem : public BaseListItemRender
{
public:
    ActivityEntryItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _picture = put(make<Image>());
    Ref<Clip> _light;
};
