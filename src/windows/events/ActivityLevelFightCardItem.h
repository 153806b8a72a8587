#pragma once

#include "kit/BaseListItemRender.h"

/// A step with a reward: a certain level, power or number of cards.
class ActivityLevelFightCardItem : public BaseListItemRender
{
public:
    ActivityLevelFightCardItem();
    /// Whether the step is reached and its reward not taken yet.
    static bool isWaiting(const Value& step);

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _power = put(make<Image>(), 6, 6);
    Ref<Label> _name = addLabel(0, 8, 172, {.size = 18, .color = 0x000000, .align = Align::Center});
    Ref<MyButton> _button = put(make<MyButton>("button"), 34, 104);
};
