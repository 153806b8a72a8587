#pragma once

#include "native/update/FileDownload.h"
#include "native/update/UpdateFileList.h"

/// Does the work of an update.
/// Events: "updateProgress" (data: the share of the running transfer), "updateMessage" (data: text), and one at the
/// end: "updateComplete", "updateCancel" when the player gives up, "updateFail".
class Update : public Dispatcher
{
public:
    /// Brings, deletes or skips each file of the list at the address.
    void downloadUpdateVersion(const std::string& url);
    /// Brings and unpacks the archive of the next content phase.
    void downloadUpdatePack(const std::string& url);
    void stopNowDownload(); ///< no event follows; what is there stays for the next time

    int numUpdateFiles() const { return _numUpdateFiles; } ///< fetched by the last version update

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
    Ref<Dispatcher> _run; ///< what the running update waits for ends with it
    bool _isPack = false; ///< it installs a package
    bool _isUnpacking = false;
    std::optional<UpdateFileList> _list;
    int _numUpdateFiles = 0;
};
