#pragma once

#include <optional>
#include <string>

/// The device's push service. Desktops have none, so this only stores what was registered.
class DeviceNotificationExtension
{
public:
    struct App {
        std::string id, key;
    };
    void registerService(const std::string& appId, const std::string& appKey) { registered = App{appId, appKey}; }
    void unRegisterService() { registered.reset(); }

    std::optional<App> registered;
};
