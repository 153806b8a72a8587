/*
 * Answers questions about the device from the settings and the App, and leaves restarting and
 * unpacking to the platform's own functions.
 */
#include "native/sdk/SdkExtension.h"

#include "platform/app/App.h"
#include "platform/io/Files.h"
#include "platform/io/Settings.h"

#include <algorithm>

std::string SdkExtension::getPackName() { return Settings::get("packageName").toText(); }

// The setting takes precedence, even when it is false. Otherwise one active network named "wifi"
// is enough, and an empty list gives false.
bool SdkExtension::isWifiConnected()
{
    // With this setting developers can test the questions that come before mobile data is used.
    if (Value wifi = Settings::get("wifi"); !wifi.isAbsent()) return wifi.toBool();
    auto networks = App::instance().networks();
    return std::any_of(networks.begin(), networks.end(),
                       [](const App::Network& network) { return network.active && network.name == "wifi"; });
}

void SdkExtension::restart() { App::instance().restart(); }

void SdkExtension::UnZipFolder(Object* owner, const std::filesystem::path& zipFile,
                               const std::filesystem::path& outPath, std::function<void(bool)> done)
{
    Files::unzip(owner, zipFile, outPath, std::move(done));
}
