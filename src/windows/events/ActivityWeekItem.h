#pragma once

#include "kit/PlacedRow.h"

/// One of the seven days.
class ActivityWeekItem : public PlacedRow
{
public:
    static constexpr double kScale = 0.8;
    ActivityWeekItem();
    void shade(bool isShaded); ///< while a day is chosen; then it takes no touches

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _card = put(make<Image>()), _shade = put(make<Image>());
};
