/*
 * Uses the last part of the package name, such as c in a.b.c, as the key and registers only if a
 * record is found.
 */
#include "native/sdk/DevicePushService.h"

#include "native/sdk/SdkExtension.h"
#include "platform/io/Settings.h"

DevicePushService& DevicePushService::instance()
{
    static DevicePushService service;
    return service;
}

void DevicePushService::registerService()
{
    const Value app = Settings::get("pushChannels")[split(SdkExtension::getPackName(), ".").back()];
    if (app.isRecord()) extension.registerService(app["id"].toText(), app["key"].toText());
}
