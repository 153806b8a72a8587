#pragma once

#include "kit/assets/TextureUploader.h"
#include "kit/assets/URLLoaderBase.h"

#include <deque>

/// One file that a queue has brought. The texture belongs to whoever receives it; one that could not be had draws
/// nothing and is not ready.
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
    bool isFinish; ///< nothing waits, is read or uploaded any more
};

/// Reads texture files one after another and puts each on the GPU while the next is read.
/// Every accepted request ends in exactly one call of each receiver, in the order of the requests.
/// Lives by itself while it is busy; disposed, it drops what is still under way.
class QueqeLoader : public Dispatcher
{
public:
    QueqeLoader() = default;
    /// `receiver` is a member function of the owner or a lambda, on a LoadedEvent.
    template <class T, class F> QueqeLoader(T* owner, F receiver) { listenerCompleteReceiver(owner, receiver); }
    template <class T, class F> void listenerCompleteReceiver(T* owner, F receiver)
    {
        listen(this, LoadedEvent::kType, owner, receiver);
    }
    template <class T, class F> void removeCompleteReceiver(T* owner, F receiver)
    {
        unlisten(this, LoadedEvent::kType, owner, receiver);
    }

    /// Refuses an empty path and one that already waits or is being read. Does not start reading.
    bool addLoaderQueue(ResLoaderObj* request);
    void startLoad();
    bool hasContains(const ResLoaderObj* request) const;
    bool hasLoaderList() const { return !_loaderList.empty() || !_uploaderList.empty(); }

private:
    struct Upload {
        Ref<ResLoaderObj> request;
        Ref<TextureUploader> uploader; ///< none for a file that could not be read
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

/// One texture alone; `done` gets it in any case, ready or not.
void loadTexture(Object* owner, const std::string& url, std::function<void(GameTexture*)> done);
