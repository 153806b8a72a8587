/*
 * Runs one update at a time, a version or a content package, through a single FileDownload. A
 * version update fetches a list, then nextFile() and fileFetched() take turns until the list is
 * empty. A package is one archive, whose unpacking goes on even after a cancel. The listeners and
 * requests of a run belong to _run, so disposing it keeps late results of a stopped run away.
 */
#include "native/update/Update.h"

#include "data/Format.h"
#include "data/Game.h"
#include "data/LocalStorageSession.h"
#include "native/sdk/SdkExtension.h"
#include "native/update/UpdateInfo.h"
#include "platform/base/Log.h"

constexpr const char* kUnfinishedProgram = "unfinishedProgram"; // the launcher reads this flag, too
constexpr const char* kPack = "temp/update.zip";

void Update::begin(bool isPack)
{
    stopNowDownload();
    _run = make<Dispatcher>();
    _isPack = isPack;
}

void Update::stopNowDownload()
{
    if (_run) _run->dispose();
    _run = nullptr;
    _download->reset("", "");
}

void Update::end(const char* type)
{
    // Stopping comes before the event, so a listener can start the next update from within it.
    stopNowDownload();
    dispatch(type);
}

void Update::prepare(const std::string& path, const std::string& url, void (Update::*fetched)())
{
    // reset() removes all listeners, so they are added after it.
    _download->reset(path, url);
    listen(_download.get(), "change", _run, [this](Event& event) { dispatch("updateProgress", event.data); });
    listen(_download.get(), "complete", _run, [this, fetched] { (this->*fetched)(); });
    listen(_download.get(), "cancel", _run, [this] { end("updateCancel"); });
}

// The newest version, file by file

void Update::downloadUpdateVersion(const std::string& url)
{
    begin(false);
    httpGet(_run, url, [this](const std::optional<Bytes>& file) { startList(file); });
}

void Update::startList(const std::optional<Bytes>& file)
{
    UpdateInfo* info = Common::updateInfo;
    auto list = file ? Xml::parse(*file) : std::nullopt;
    if (!list) return end("updateFail");
    // At the end serverVersion is recorded as installed, so the list must lead to exactly that
    // version.
    if (list->attribute("versionto") != info->serverVersion) {
        logLine("版本合不上，XML文件列表版本和服务器版本不一致。");
        return end("updateFail");
    }
    _list.emplace(*list, info->clientPhase());
    // Every name is checked before the first file is touched, because the names become paths to
    // write and delete.
    if (!_list->isSound()) return end("updateFail");
    auto& session = LocalStorageSession::localStorageSession();
    _numUpdateFiles = session.getFlag(kUnfinishedProgram); // files from an earlier, unfinished run also need a restart
    // Set only after the old flag was read above; otherwise each list with the program would count
    // as unfinished.
    if (_list->bringsProgram()) session.setFlag(kUnfinishedProgram);
    nextFile();
}

void Update::nextFile()
{
    // Files that need no work are passed over in the loop. Each asynchronous step returns, and its
    // callback enters this method again.
    while (auto file = _list->nextUpdateFile()) {
        // The current file has already left the queue: with 5 files the first message says 5 - 4 =
        // 1.
        dispatch("updateMessage", strReplace("正在更新第{0}个文件，总共需更新{1}个。",
                                             _list->numFiles - _list->numQueue(), _list->numFiles));
        auto copy = Files::overridePath(file->fileName);
        if (file->isDelete()) {
            if (Files::size(copy) < 0) continue;
            return Files::remove(_run, copy, [this](bool done) { done ? nextFile() : end("updateFail"); });
        }
        if (file->exist() && !file->isZIP()) continue; // an archive that still exists hasn't been unpacked
        auto url = Common::updateInfo->latestResourceURL() + percentEncode(file->fileName, "/");
        prepare(file->fileName, url, &Update::fileFetched);
        _download->isMandatory = file->isMandatory;
        _download->wantedSize = file->latestSize;
        return _download->download();
    }
    // Recorded only when the list is done. After an interruption the old version still selects the
    // same list.
    Common::updateInfo->setClientVersion(Common::updateInfo->serverVersion);
    LocalStorageSession::localStorageSession().deleteFlag(kUnfinishedProgram);
    end("updateComplete");
}

void Update::fileFetched()
{
    // Deletions aren't counted, so on their own they cause no restart.
    ++_numUpdateFiles;
    if (!_download->isZIP()) return nextFile();
    auto archive = Files::overridePath(_download->savePath());
    SdkExtension::UnZipFolder(_run, archive, Files::overridePath(""), [=, this](bool unpacked) {
        // The archive goes in both cases: a leftover would count as not yet unpacked, and a retry
        // should fetch a new copy.
        Files::remove(_run, archive, [=, this](bool) { unpacked ? nextFile() : _download->askToRetry(); });
    });
}

// The next content phase, as one archive

void Update::downloadUpdatePack(const std::string& url)
{
    begin(true);
    // Also needed during an earlier unpacking: if that fails, packUnpacked() retries with this
    // path and these listeners.
    prepare(kPack, url, &Update::applyUpdatePack);
    // The player may have cancelled and started it again while the archive was being unpacked.
    _isUnpacking ? dispatch("updateProgress", 1) : _download->download();
}

/// Unpacking can't be cancelled. The update that is running at its end gets the result.
void Update::applyUpdatePack()
{
    _isUnpacking = true;
    // The owner is this object, not _run, so that the result arrives after a cancel too and clears
    // _isUnpacking.
    SdkExtension::UnZipFolder(this, Files::overridePath(kPack), Files::overridePath(""),
                              [this](bool done) { packUnpacked(done); });
}

void Update::packUnpacked(bool done)
{
    _isUnpacking = false;
    // _run alone isn't enough, since a version update may have started in the meantime.
    if (!_run || !_isPack) return; // cancelled: the archive is kept for the next time
    if (done) Common::updateInfo->setClientPhase(Common::updateInfo->clientPhase() + 1);
    Files::remove(_run, Files::overridePath(kPack),
                  [=, this](bool) { done ? end("updateComplete") : _download->askToRetry(); });
}
