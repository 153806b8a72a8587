#pragma once

#include "native/update/FileDownload.h"
#include "native/update/UpdateFileList.h"

/// Downloads and installs updates.
/// Events: "updateProgress" (data: the loaded share of the current file), "updateMessage" (data: text), and one at the
/// end: "updateComplete", "updateCancel" when the player gives up, "updateFail".
class Update : public Dispatcher
{
public:
    /// Downloads, deletes or skips each file of the list at this address.
    void downloadUpdateVersion(const std::string& url);
    /// Downloads and unpacks the archive of the next content phase.
    void downloadUpdatePack(const std::string& url);
    void stopNowDownload(); ///< no event follows; loaded parts are kept for the next time

    int numUpdateFiles() const { return _numUpdateFiles; } ///< downloaded by the last version update

private:
    void begin(bool isPack);
    void end(const char* type);
    void prepare(const std::string& path, const std::string& url, void (Update::*fetched)());

    void startList(const std::optional<Bytes>& file);
    void nextFile();
    void fileFetched();
    void applyUpdatePack();
    void packUnpacked(bool done);

    Ref<FileDownload> _download = make<FileDownload>();
    Ref<Dispatcher> _run; ///< owns the listeners and requests of the running update
    bool _isPack = false; ///< whether a content package is being installed
    bool _isUnpacking = false;
    std::optional<UpdateFileList> _list;
    int _numUpdateFiles = 0;
};
