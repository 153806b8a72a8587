#include "native/update/Update.h"

#include "data/Format.h"
#include "data/Game.h"
#include "data/LocalStorageSession.h"
#include "native/sdk/SdkExtension.h"
#include "native/update/UpdateInfo.h"
#include "platform/base/Log.h"

constexpr const char* kUnfinishedProgram = "unfinishedProgram"; // the launcher looks for it
constexpr const char* kPack = "temp/update.zip";

static std::filesystem::path updated(const std::string& path) { return Files::resolvePath(path, true); }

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
    stopNowDownload();
    dispatch(type);
}

void Update::prepare(const std::string& path, const std::string& url, void (Update::*fetched)())
{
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
    if (list->attribute("versionto") != info->serverVersion) {
        logLine("版本合不上，XML文件列表版本和服务器版本不一致。");
        return end("updateFail");
    }
    _list.emplace(*list, info->clientPhase());
    if (!_list->isSound()) return end("updateFail");
    auto& session = LocalStorageSession::localStorageSession();
    _numUpdateFiles = session.getFlag(kUnfinishedProgram); // what an earlier run brought is not in use yet
    if (_list->bringsProgram()) session.setFlag(kUnfinishedProgram);
    nextFile();
}

void Update::nextFile()
{
    while (auto file = _list->nextUpdateFile()) {
        dispatch("updateMessage", strReplace("正在更新第{0}个文件，总共需更新{1}个。",
                                             _list->numFiles - _list->numQueue(), _list->numFiles));
        auto copy = updated(file->fileName);
        if (file->isDelete()) {
            if (Files::size(copy) < 0) continue;
            return Files::remove(_run, copy, [this](bool done) { done ? nextFile() : end("updateFail"); });
        }
        if (file->exist() && !file->isZIP()) continue; // an archive that is still there was never unpacked
        prepare(file->fileName, Common::updateInfo->latestResourceURL() + file->fileName, &Update::fileFetched);
        _download->isMandatory = file->isMandatory;
        _download->wantedSize = file->latestSize;
        return _download->download();
    }
    Common::updateInfo->setClientVersion(Common::updateInfo->serverVersion);
    LocalStorageSession::localStorageSession().deleteFlag(kUnfinishedProgram);
    end("updateComplete");
}

void Update::fileFetched()
{
    ++_numUpdateFiles;
    if (!_download->isZIP()) return nextFile();
    auto archive = updated(_download->savePath());
    SdkExtension::UnZipFolder(_run, archive, updated(""), [=, this](bool unpacked) {
        Files::remove(_run, archive, [=, this](bool) { unpacked ? nextFile() : _download->networkError(); });
    });
}

// The next content phase, as one archive

void Update::downloadUpdatePack(const std::string& url)
{
    begin(true);
    prepare(kPack, url, &Update::applyUpdatePack);
    // The player may have given up and come back while it unpacks.
    _isUnpacking ? dispatch("updateProgress", 1) : _download->download();
}

/// Cannot be broken off: it ends for whoever waits then.
void Update::applyUpdatePack()
{
    _isUnpacking = true;
    SdkExtension::UnZipFolder(this, updated(kPack), updated(""), [this](bool done) { packUnpacked(done); });
}

void Update::packUnpacked(bool done)
{
    _isUnpacking = false;
    if (!_run || !_isPack) return; // given up: the archive waits for the next time
    if (done) Common::updateInfo->setClientPhase(Common::updateInfo->clientPhase() + 1);
    Files::remove(_run, updated(kPack), [=, this](bool) { done ? end("updateComplete") : _download->networkError(); });
}
