#pragma once

#include <filesystem>
#include <functional>
#include <string>

class Object;

/// Functions of the device.
class SdkExtension
{
public:
    static std::string getPackName(); ///< several parts with dots between them; the last one is the channel's name
    static bool isWifiConnected();
    static void restart(); ///< ends the game and starts it again
    /// Unpacks an archive on a worker thread. Fails if any entry would leave the folder.
    static void UnZipFolder(Object* owner, const std::filesystem::path& zipFile, const std::filesystem::path& outPath,
                            std::function<void(bool)> done);
};
