#pragma once

#include "native/sdk/DeviceNotificationExtension.h"

/// Registers the game with the push service, as the app of the channel that it was installed from. The channels' ids
/// and keys stand in the setting "pushChannels": {"<last part of the package name>": {"id": …, "key": …}}.
class DevicePushService
{
public:
    static DevicePushService& instance();
    void registerService();
    void unRegisterService() { extension.unRegisterService(); }

    DeviceNotificationExtension extension;
};
