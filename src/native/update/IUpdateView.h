#pragma once

#include "native/NativeScreen.h"

enum class UpdateMode { Version, Package };

/// Shows the progress of an update: the login screen for a new version, the download screen for a content package.
/// Event: "cancel" when the player cancels the update.
class IUpdateView : public NativeScreen
{
public:
    virtual void showRestartWindow() {} ///< called when files were replaced
    virtual void setDonwloadInfo(const std::string& text) = 0;
    virtual void updateProgress(double rate) = 0;
    virtual void switchToDownloading() = 0;
    virtual void setUpdateMode(UpdateMode mode) {}
    virtual void closeView() = 0; ///< called when the update has ended, successful or not
};
