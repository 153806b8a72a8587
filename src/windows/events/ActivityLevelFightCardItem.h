#pragma once

#include "kit/BaseListItemRender.h"

/// A level, a power or a number of cards that is rewarded.
class ActivityLevelFightCardItem : public BaseListItemRender
{
public:
    ActivityLevelFightCardItem();
    /// Reached, and not taken yet.
    static bool isWaiting(const Value& step);

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _power = put(make<Image>(), 6, 6);
    Ref<Label> _name = words(0, 8, 172, {.size = 18, .color = 0x000000, .align = Align::Center});
    Ref<MyButton> _button = put(make<MyButton>("button"), 34, 104);
};
