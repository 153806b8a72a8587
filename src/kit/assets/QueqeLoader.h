#pragma once

#include "kit/assets/TextureUploader.h"
#include "kit/assets/URLLoaderBase.h"

#include <deque>

/// One loaded file. The receiver owns the texture. If the file couldn't be loaded, the texture draws nothing and isn't
/// ready.
class LoadedEvent : public Event
{
public:
    static constexpr const char* kType = "loaded";
    LoadedEvent(ResLoaderObj* request, GameTexture* texture, bool isFinish)
        : Event(kType), request(request), texture(texture), isFinish(isFinish)
    {
    }
    ResLoaderObj* request;
    GameTexture* texture;
    bool isFinish; ///< the queue is empty
};

/// Loads texture files one after another; each is uploaded to the GPU while the next is read.
/// Every accepted request ends with exactly one call of each receiver, in the order of the requests.
/// Keeps itself alive while it is busy. Disposing it drops the rest of the queue.
class QueqeLoader : public Dispatcher
{
public:
    QueqeLoader() = default;
    /// `receiver` is a member function of the owner or a lambda; it takes a LoadedEvent.
    template <class T, class F> QueqeLoader(T* owner, F receiver) { listenerCompleteReceiver(owner, receiver); }
    template <class T, class F> void listenerCompleteReceiver(T* owner, F receiver)
    {
        listen(this, LoadedEvent::kType, owner, receiver);
    }
    template <class T, class F> void removeCompleteReceiver(T* owner, F receiver)
    {
        unlisten(this, LoadedEvent::kType, owner, receiver);
    }

    /// Returns false for an empty path and for one that is already in the queue. Call startLoad() afterwards.
    bool addLoaderQueue(ResLoaderObj* request);
    void startLoad();
    bool hasContains(const ResLoaderObj* request) const;
    bool hasLoaderList() const { return !_loaderList.empty() || !_uploaderList.empty(); }

private:
    struct Upload {
        Ref<ResLoaderObj> request;
        Ref<TextureUploader> uploader; ///< null if the file couldn't be read
        bool ended;
    };
    void onDispose() override;
    void fileRead(URLLoaderEx& reader);
    void begin(Upload& upload, std::optional<Bytes> file);
    void readAgain(ResLoaderObj* request);
    void uploadEnded(const TextureUploader* uploader);
    void deliver();

    std::deque<Ref<ResLoaderObj>> _loaderList; ///< the first one is being read
    std::deque<Upload> _uploaderList;
    bool _isLoading = false, _delivering = false;
    Ref<QueqeLoader> _busy;
};

/// Loads one texture. `done` is always called, even if the texture isn't ready.
void loadTexture(Object* owner, const std::string& url, std::function<void(GameTexture*)> done);
