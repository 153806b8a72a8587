#pragma once

#include <filesystem>
#include <functional>
#include <string>

class Object;

/// What the program asks of its device.
class SdkExtension
{
public:
    static std::string getPackName(); ///< a dotted text; its last part names the channel
    static bool isWifiConnected();
    static void restart(); ///< ends the game and starts it anew
    /// Unpacks beside the frames. An archive with a member that would leave the folder fails whole.
    static void UnZipFolder(Object* owner, const std::filesystem::path& zipFile, const std::filesystem::path& outPath,
                            std::function<void(bool)> done);
};
