#pragma once

#include "kit/assets/SoundAction.h"
#include "native/NativeScreen.h"
#include "platform/ui/Button.h"

/// A button of the native screens: two pictures, up and pressed. Event: "click".
class NativeButton : public Button
{
public:
    NativeButton(const std::string& resId, const std::string& up, const std::string& down)
    {
        auto& pictures = NativeResourceManager::instance();
        setDefaultSkin(pictures.getBitmapByName(resId, up));
        setDownSkin(pictures.getBitmapByName(resId, down));
    }

protected:
    void triggered() override
    {
        SoundAction::playSound("button");
        Button::triggered();
        dispatch("click");
    }
};

/// Creates a button called `name`, with the pictures name1 (up) and name2 (pressed).
inline Ref<NativeButton> nativeButton(const std::string& resId, const std::string& name, Object* owner,
                                      std::function<void()> tapped)
{
    auto button = make<NativeButton>(resId, name + "1", name + "2");
    button->setName(name);
    listen(button.get(), "click", owner, std::move(tapped));
    return button;
}
