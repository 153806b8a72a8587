/*
 * Runs jobs on a small pool of threads and their completions on the main thread. A job is listed
 * on the main thread, which owns it, and queued for the workers as a bare pointer; a worker runs
 * it and sets its atomic flag. Once per frame, run() collects the flagged work, calls the
 * completions, then polls the sources and fires the timers.
 */
#include "platform/time/Loop.h"

#include "platform/base/Log.h"
#include "platform/time/Timer.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <unistd.h>
#include <vector>

namespace
{

struct Work {
    std::function<void()> job, done;
    Weak<Object> owner;
    bool owned = false;
    std::atomic<bool> ended = false;
};
using WorkRef = std::shared_ptr<Work>;

class Workers
{
public:
    Workers()
    {
        // hardware_concurrency() may return 0 if the number is unknown; the lower bound then gives
        // two threads.
        unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 6u);
        for (unsigned i = 0; i < count; ++i) _threads.emplace_back([this] { run(); });
    }
    ~Workers()
    {
        {
            // Jobs that still wait are dropped, while join() lets the running ones finish.
            std::lock_guard lock(_mutex);
            _stopping = true;
            _waiting.clear();
        }
        _news.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

    void add(const WorkRef& work)
    {
        {
            std::lock_guard lock(_mutex);
            _waiting.push_back(work.get());
            ++_open;
        }
        _news.notify_one();
    }
    void wait()
    {
        std::unique_lock lock(_mutex);
        _idle.wait(lock, [this] { return _open == 0; });
    }

private:
    void run()
    {
        nice(5); // affects this thread only: drawing has priority
        std::unique_lock lock(_mutex);
        for (;;) {
            _news.wait(lock, [this] { return _stopping || !_waiting.empty(); });
            if (_stopping) return;
            Work* work = _waiting.front();
            _waiting.pop_front();
            lock.unlock();
            guarded(work->job);
            // Destroys what the job captured here on the worker, before the main thread can see
            // the work as ended.
            work->job = nullptr;
            // From here the main thread may free the work, so the worker must not touch it any
            // more.
            work->ended = true;
            lock.lock();
            // Counts queued and running jobs alike. As the flag is set before this, all work has
            // its flag when wait() returns.
            if (--_open == 0) _idle.notify_all();
        }
    }

    std::mutex _mutex;
    std::condition_variable _news, _idle;
    std::deque<Work*> _waiting;
    std::vector<std::thread> _threads;
    int _open = 0;
    bool _stopping = false;
};

// Only the main thread uses these two. Each job stays here until its completion is called.
std::deque<WorkRef> inOrder, unordered;
std::vector<void (*)()> sources;

Workers& workers()
{
    static Workers workers;
    return workers;
}

void finish(const WorkRef& work)
{
    Ref<Object> owner(work->owner.get());
    // Tells work whose owner is gone from work that never had one; the latter is always completed.
    if (work->owned && !owner) return;
    guarded(work->done);
}

} // namespace

void Loop::enqueue(Object* owner, bool ordered, std::function<void()> job, std::function<void()> done)
{
    auto work = std::make_shared<Work>();
    work->job = std::move(job);
    work->done = std::move(done);
    work->owner = owner;
    work->owned = owner;
    (ordered ? inOrder : unordered).push_back(work);
    workers().add(work);
}

void Loop::addSource(void (*poll)())
{
    if (std::find(sources.begin(), sources.end(), poll) == sources.end()) sources.push_back(poll);
}

void Loop::run()
{
    // Jobs that a completion starts are completed in the next frame at the earliest.
    std::vector<WorkRef> ended;
    // Work that still runs holds back all that was requested after it: if A runs while B and C
    // have ended, none of the three is completed in this frame.
    while (!inOrder.empty() && inOrder.front()->ended) {
        ended.push_back(inOrder.front());
        inOrder.pop_front();
    }
    // The predicate is called once per element, so it can also collect what it removes.
    std::erase_if(unordered, [&](const WorkRef& work) { return work->ended && (ended.push_back(work), true); });
    for (const WorkRef& work : ended) finish(work);

    for (size_t i = 0; i < sources.size(); ++i) sources[i]();
    runTimers();
}

void Loop::waitForWork() { workers().wait(); }

// Stays true for ended jobs until run() has taken them off the lists.
bool Loop::working() { return !inOrder.empty() || !unordered.empty(); }
