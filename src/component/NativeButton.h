#pragma once

#include "component/NativeResourceManager.h"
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
        Button::triggered();
        dispatch("click");
    }
};
