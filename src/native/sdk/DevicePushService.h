#pragma once

#include "native/sdk/DeviceNotificationExtension.h"

/// Registers the game with the push service, by the id and key of the channel that it was installed from. They are in
/// the setting "pushChannels": {"<last part of the package name>": {"id": …, "key": …}}.
class DevicePushService
{
public:
    static DevicePushService& instance();
    void registerService();
    void unRegisterService() { extension.unRegisterService(); }

    DeviceNotificationExtension extension;
};
