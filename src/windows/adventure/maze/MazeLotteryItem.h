#pragma once

#include "platform/ui/Label.h"

class BaseUI;

/// A card of the lottery. Event: ON_SELECTED_ITEM when it is tapped while face down.
class MazeLotteryItem : public Container
{
public:
    static constexpr const char* ON_SELECTED_ITEM = "onSelectedItem";
    static constexpr double kWidth = 130, kHeight = 160;

    MazeLotteryItem(const BaseUI* window, const Value& goods);
    void switchToSelect();                ///< turns the card face down
    void switchToGet(const Value& goods); ///< turns it face up again, with the prize

private:
    void show(const Value& goods);
    void touched(TouchEvent& event);

    const BaseUI* _window;
    Ref<Image> _light, _icon, _plate;
    Ref<Label> _name, _count;
};
