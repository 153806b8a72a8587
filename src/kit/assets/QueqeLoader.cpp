/*
 * Moves requests through two queues: _loaderList for reading, one file at a time, and
 * _uploaderList for the GPU. fileRead() shifts a request from the first to the second and starts
 * the next read; deliver() hands out finished textures from the front only. _busy is the loader's
 * reference to itself, held until both queues are empty or it is disposed, so callers may drop
 * theirs.
 */
#include "kit/assets/QueqeLoader.h"

#include "platform/base/Log.h"

bool QueqeLoader::addLoaderQueue(ResLoaderObj* request)
{
    // Only requests still in _loaderList are compared; a file that is already uploading can be
    // queued again.
    if (request->resUrl.empty() || hasContains(request)) {
        logDebug("QueqeLoader::addLoaderQueue -> 重复的加载 " + request->resUrl);
        return false;
    }
    _loaderList.push_back(request);
    return true;
}

bool QueqeLoader::hasContains(const ResLoaderObj* request) const
{
    return std::any_of(_loaderList.begin(), _loaderList.end(),
                       [=](const auto& waiting) { return waiting->resUrl == request->resUrl; });
}

void QueqeLoader::startLoad()
{
    if (_isLoading || _loaderList.empty()) return;
    _isLoading = true;
    _busy = this;
    auto reader = make<URLLoaderEx>(_loaderList.front());
    once(reader.get(), "complete", this, [this, reader = reader.get()] { fileRead(*reader); });
    reader->load(textureFile(reader->resObj->resUrl));
}

void QueqeLoader::fileRead(URLLoaderEx& reader)
{
    _loaderList.pop_front();
    _isLoading = false;
    _uploaderList.push_back({reader.resObj, nullptr, true});
    begin(_uploaderList.back(), reader.takeData());
    startLoad();
    deliver();
}

void QueqeLoader::begin(Upload& upload, std::optional<Bytes> file)
{
    // An unreadable file counts as ended at once and later yields an empty texture, so it doesn't
    // hold up the requests behind it.
    upload.ended = !file;
    upload.uploader = file ? make<TextureUploader>(upload.request->resUrl, std::move(*file)) : nullptr;
    if (!file) return;
    Ref<TextureUploader> uploader = upload.uploader;
    once(uploader.get(), "complete", this, [this, uploader = uploader.get()] { uploadEnded(uploader); });
    uploader->uploadToGPU();
}

void QueqeLoader::uploadEnded(const TextureUploader* uploader)
{
    for (Upload& upload : _uploaderList) {
        if (upload.uploader != uploader) continue;
        // During the second read the entry keeps its place and isn't ended, so later requests wait
        // behind it.
        if (!uploader->isReady() && Files::reportDamaged(textureFile(upload.request->resUrl)))
            return readAgain(upload.request);
        upload.ended = true;
    }
    deliver();
}

void QueqeLoader::readAgain(ResLoaderObj* request)
{
    auto reader = make<URLLoaderEx>(request);
    once(reader.get(), "complete", this, [this, reader = reader.get()] {
        for (Upload& upload : _uploaderList)
            if (upload.request == reader->resObj) {
                begin(upload, reader->takeData());
                break;
            }
        deliver();
    });
    reader->load(textureFile(request->resUrl));
}

void QueqeLoader::deliver()
{
    // A nested call returns, as the running loop picks up whatever has ended by then.
    if (_delivering) return;
    Ref<QueqeLoader> keep(this);
    _delivering = true;
    // If B finishes before A, the loop stops at A; once A ends, both go out in order.
    while (!_uploaderList.empty() && _uploaderList.front().ended) {
        Upload upload = std::move(_uploaderList.front());
        // Removed before the event, so that isFinish is true for the last request.
        _uploaderList.pop_front();
        auto texture = upload.uploader ? upload.uploader->takeTexture() : make<GameTexture>();
        if (!hasListener(LoadedEvent::kType)) texture->releaseBase();
        LoadedEvent event(upload.request, texture, !hasLoaderList());
        dispatch(event);
        if (upload.request->isAutoRecycle) upload.request->recycle();
    }
    _delivering = false;
    if (!hasLoaderList()) _busy = nullptr;
}

void QueqeLoader::onDispose()
{
    for (Upload& upload : _uploaderList)
        if (upload.uploader) upload.uploader->dispose();
    _uploaderList.clear();
    _loaderList.clear();
    _busy = nullptr;
}

void loadTexture(Object* owner, const std::string& url, std::function<void(GameTexture*)> done)
{
    // The queue refuses an empty path and would never call back.
    if (url.empty()) return done(make<GameTexture>());
    auto queue = make<QueqeLoader>(owner, [done = std::move(done)](LoadedEvent& loaded) { done(loaded.texture); });
    queue->addLoaderQueue(ResLoaderObj::getResLoaderObject(0, url));
    queue->startLoad();
}
