/*
 * Loads one file in segments and can continue after an interruption. download() first probes for
 * the size, then hasCheck() decides whether the file is already there, can be resumed or must
 * start over; segments follow until finish() moves the result into place. Until then the bytes
 * gather in a "_bak" file, while a stored flag and source record tell whether they may be
 * continued. Failures lead to askToRetry(), and the player's consent starts again with the probe.
 * reset() has to come before download().
 */
#include "native/update/FileDownload.h"

#include "data/Game.h"
#include "data/LocalStorageSession.h"
#include "kestor/Kestor.h"
#include "native/NativeConfirm.h"
#include "native/update/UpdateFileList.h"
#include "platform/base/Log.h"

#include <fmt/format.h>

constexpr int64_t kSegment = 1 << 20; // bytes; each request asks for one more

static LocalStorageSession& session() { return LocalStorageSession::localStorageSession(); }
static std::filesystem::path partial(const std::string& path) { return Files::overridePath(path + "_bak"); }

void FileDownload::reset(const std::string& savePath, const std::string& downloadPath)
{
    cancelDownload();
    // The previous file's listeners must not hear about the next one, so attach new ones after
    // reset().
    removeListeners();
    _savePath = savePath;
    _downloadPath = downloadPath;
    isMandatory = false;
    wantedSize = _remoteSize = _loadedSize = 0;
}

/// The name of the flag that is stored while the file is incomplete.
std::string FileDownload::flag() const { return isGameModule(_savePath) ? _savePath + "_bak" : _savePath; }

/// Describes the remote file that the loaded bytes belong to.
Value FileDownload::source() const
{
    return Value::record({{"address", _downloadPath}, {"size", _remoteSize}, {"mark", _mark}});
}

void FileDownload::cancelDownload()
{
    if (_request) std::exchange(_request, nullptr)->dispose();
    if (NativeConfirm* question = _question.get()) question->removeMe();
}

void FileDownload::request(Headers headers, void (FileDownload::*progress)(Event&))
{
    cancelDownload();
    _request = make<HttpRequest>(_downloadPath, std::move(headers));
    listen(_request.get(), "progress", this, progress);
    listen(_request.get(), "ioError", this, &FileDownload::askToRetry);
    _request->start();
}

/// The first request only finds out the file's size.
void FileDownload::download() { request({}, &FileDownload::probed); }

static std::string markOf(const Headers& headers)
{
    for (const char* name : {"etag", "last-modified"})
        if (auto header = headers.find(name); header != headers.end()) return header->second;
    // With neither header the mark is empty, and only address and size can tell two sources apart.
    return {};
}

void FileDownload::probed(Event& event)
{
    _remoteSize = event.data["total"].toInt64();
    _mark = markOf(_request->headers());
    // A wantedSize of 0 means that no size is prescribed; any positive one is then accepted.
    if (_request->status() != 200 || _remoteSize < 1 || (wantedSize && _remoteSize != wantedSize)) return askToRetry();
    _request->dispose();
    hasCheck();
}

void FileDownload::hasCheck()
{
    if (!isMandatory && Files::size(Files::overridePath(_savePath)) == _remoteSize) {
        logLine("需要下载的文件已存在，直接完成 -> " + _savePath);
        dispatch("change", 1);
        return dispatch("complete");
    }
    int64_t loaded = Files::size(partial(_savePath));
    if (loaded < 0) return startDownload(0);
    // The partial file is continued only if it is flagged as incomplete and comes from the same
    // address, size and mark. Otherwise parts of two different files could be joined.
    if (session().getFlag(flag()) && session().getLocalObject(sourceKey()).equals(source()) && loaded <= _remoteSize) {
        logLine("断点续传继续 -> " + _savePath);
        return startDownload(loaded);
    }
    logLine("覆盖旧版本文件 -> " + _savePath);
    startAgain();
}

void FileDownload::startAgain()
{
    _request->dispose();
    // Segments are appended, so the old bytes must be gone before the first new one arrives.
    Files::remove(this, partial(_savePath), [this](bool done) { done ? startDownload(0) : askToRetry(); });
}

/// Whether the device has too little space for the missing bytes.
static bool isDiskFull(int64_t missing)
{
    std::error_code error;
    auto space = std::filesystem::space(Files::storage(), error);
    // Demands room for at least one segment, even if less is missing. If the space can't be
    // determined, the download goes on.
    return !error && int64_t(space.available) < std::max<int64_t>(missing, kSegment);
}

void FileDownload::startDownload(int64_t loadedSize)
{
    _loadedSize = loadedSize;
    if (isDiskFull(_remoteSize - _loadedSize)) return askToRetry();
    // Stored before the first segment is requested, so that an interruption from here on can be
    // resumed.
    session().setLocalObject(sourceKey(), source());
    session().setFlag(flag());
    // An earlier run may have loaded everything without getting the file moved.
    if (_loadedSize == _remoteSize) return finish();
    downloadFileSegment();
    if (_loadedSize > 0) dispatch("change", ratio(double(_loadedSize), double(_remoteSize)));
}

void FileDownload::downloadFileSegment()
{
    _isChecked = false;
    // Both ends of a range are inclusive: bytes=0-1048576 brings 1048577 bytes, and the next range
    // starts at 1048577. An end past the last byte is allowed in HTTP.
    int64_t end = std::min(_loadedSize + kSegment, _remoteSize);
    request({{"Range", fmt::format("bytes={}-{}", _loadedSize, end)}}, &FileDownload::segmentProgress);
    listen(_request.get(), "complete", this, &FileDownload::segmentArrived);
}

/// Whether the response continues the file from the loaded size on. At the beginning it may also be the whole file.
bool FileDownload::isContent(int64_t total) const
{
    if (markOf(_request->headers()) != _mark) return false; // the file has changed meanwhile
    if (_request->status() == 200) return _loadedSize == 0 && total == _remoteSize;
    auto range = _request->headers().find("content-range");
    return _request->status() == 206 && range != _request->headers().end() &&
           range->second.starts_with(fmt::format("bytes {}-", _loadedSize)) &&
           range->second.ends_with(fmt::format("/{}", _remoteSize));
}

void FileDownload::segmentProgress(Event& event)
{
    // Checked once per request, before anything is saved. Later the test would fail for a valid
    // response, since save() moves _loadedSize past the start of the range. A 200 in mid-file
    // brings the whole file instead of the range, hence the new start.
    if (!_isChecked && !isContent(event.data["total"].toInt64()))
        return _request->status() == 200 && _loadedSize > 0 ? startAgain() : askToRetry();
    _isChecked = true;
    int64_t loaded = _loadedSize + int64_t(_request->body().size());
    if (loaded > _remoteSize) return askToRetry();
    // The server sends the whole file at once.
    if (int64_t(_request->body().size()) > kSegment + 1 && !save()) return askToRetry();
    auto segments = [](int64_t size) { return (size + kSegment - 1) / kSegment; };
    double share = ratio(double(loaded), double(_remoteSize));
    logLine(fmt::format("加载进度:{:.2f}% 分段{}/{}", share * 100, segments(loaded), segments(_remoteSize)));
    dispatch("change", share);
}

void FileDownload::segmentArrived()
{
    int64_t before = _loadedSize;
    if (!save()) return askToRetry();
    if (_loadedSize == _remoteSize) return finish();
    // A segment without bytes would otherwise be requested again for ever.
    if (_loadedSize == before || _loadedSize > _remoteSize) return askToRetry();
    downloadFileSegment();
}

bool FileDownload::save()
{
    Bytes bytes = _request->take();
    if (!Files::append(partial(_savePath), bytes)) return false;
    // Counted only after the write has succeeded, to keep the count in step with the partial file.
    _loadedSize += int64_t(bytes.size());
    return true;
}

void FileDownload::finish()
{
    // The flag and source are deleted only after the move. If it fails, a retry finds all bytes
    // and needs just the move.
    if (!Files::move(partial(_savePath), Files::overridePath(_savePath))) return askToRetry();
    session().deleteFlag(flag());
    session().deleteLocalObject(sourceKey());
    dispatch("change", 1);
    dispatch("complete");
}

void FileDownload::askToRetry()
{
    cancelDownload();
    bool isHere = _loadedSize == _remoteSize; // but it couldn't be unpacked
    bool isFull = isDiskFull(isHere ? _remoteSize : _remoteSize - _loadedSize);
    logLine((isFull ? "存储空间不足 " : "FileDownload::onDownloadError ") + _downloadPath);
    NativeConfirm* question = isFull ? Common::gameMain->createNativeConfirm(
                                           "存储空间不足", "设备的存储空间不足，下载中断了。请清理出空间后继续下载。")
                                     : Common::gameMain->createNativeConfirm(
                                           "网络异常", "哎呀，当前网络异常导致下载中断了，是否仍然尝试继续下载呢？");
    _question = question;
    listen(question, "complete", this, [this] {
        // Cleared first, because download() leads to cancelDownload(), which would remove the
        // question while it is still being answered.
        _question = nullptr;
        download();
    });
    listen(question, "cancel", this, [this] {
        _question = nullptr;
        dispatch("cancel");
    });
}
