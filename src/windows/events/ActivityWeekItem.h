#pragma once

#include "kit/BaseListItemRender.h"

/// One of the seven days.
class ActivityWeekItem : public BaseListItemRender
{
public:
    static constexpr double kScale = 0.8;
    ActivityWeekItem();
    void shade(bool isShaded); ///< darkens the card and disables touches, while a day is chosen

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _card = put(make<Image>()), _shade = put(make<Image>());
};
