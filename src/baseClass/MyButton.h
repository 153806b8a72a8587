#pragma once

#include "baseClass/BaseUI.h"
#include "platform/ui/Button.h"

/// The push button of every window.
class MyButton : public Button, public IGuideComponent
{
public:
    explicit MyButton(std::string sound = {}) : _sound(std::move(sound)) {}
    void guideProcess(const Touch* touch = nullptr) override {}

    bool isTouch = false; ///< held by its key or by the HUD
    int keyCode = 0;
    Value _data;
    std::string _sound;
};

/// A tab: selected, it takes no touches until code unselects it.
class MyToggleButton : public ToggleButton
{
public:
    MyToggleButton() = default;
};
