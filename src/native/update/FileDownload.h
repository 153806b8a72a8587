#pragma once

#include "platform/net/Http.h"

class NativeConfirm;

/// Downloads a file from the update service to the override folder, in segments. An interrupted download continues
/// where it stopped, also in a later run. The file is written as "<path>_bak" and renamed when it is complete.
/// Events: "change" (data: the loaded share), "complete", "cancel" when the player gives up after an error.
class FileDownload : public Dispatcher
{
public:
    /// Cancels the running download, removes all listeners, and sets the next file.
    void reset(const std::string& savePath, const std::string& downloadPath);
    void download();
    void cancelDownload(); ///< no event follows
    /// Cancels the download and asks the player whether to try again.
    void askToRetry();

    const std::string& savePath() const { return _savePath; }
    bool isZIP() const { return _savePath.find(".zip") != _savePath.npos; }
    bool isMandatory = false; ///< downloads the file even if a complete copy exists
    int64_t wantedSize = 0;   ///< the expected size; 0 = unknown

private:
    std::string flag() const;
    std::string sourceKey() const { return flag() + "_source"; }
    Value source() const;

    void request(Headers headers, void (FileDownload::*progress)(Event&));
    void probed(Event& event);
    void hasCheck();
    void startAgain();
    void startDownload(int64_t loadedSize);
    void downloadFileSegment();
    void segmentProgress(Event& event);
    void segmentArrived();
    bool isContent(int64_t total) const;
    bool save(); ///< appends the received bytes to the file
    void finish();

    std::string _savePath, _downloadPath, _mark; ///< _mark identifies the version of the remote file
    int64_t _remoteSize = 0, _loadedSize = 0;
    bool _isChecked = false; ///< whether the running response is the right file
    Ref<HttpRequest> _request;
    Weak<NativeConfirm> _question;
};
