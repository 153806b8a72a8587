#pragma once

#include "platform/net/Http.h"

class NativeConfirm;

/// Brings one file of the update service into the override folder, in segments: what was cut off goes on where it
/// stopped, in a later run too. The file fills "<path>_bak" and takes its name when it is whole.
/// Events: "change" (data: the share that is there), "complete", "cancel" when the player gives up after an error.
class FileDownload : public Dispatcher
{
public:
    /// Breaks off what runs, forgets all listeners and takes the next file.
    void reset(const std::string& savePath, const std::string& downloadPath);
    void download();
    void cancelDownload(); ///< no event follows
    /// Asks the player whether to try again.
    void networkError();

    const std::string& savePath() const { return _savePath; }
    bool isZIP() const { return _savePath.find(".zip") != _savePath.npos; }
    bool isMandatory = false; ///< a whole copy that is there already does not do
    int64_t wantedSize = 0; ///< when it is known before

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
    bool save(); ///< what has arrived
    void finish();

    std::string _savePath, _downloadPath, _mark; ///< the service's mark of the file's state
    int64_t _remoteSize = 0, _loadedSize = 0;
    bool _isChecked = false; ///< the running answer is content
    Ref<HttpRequest> _request;
    Weak<NativeConfirm> _question;
};
