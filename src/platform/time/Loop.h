#pragma once

#include "platform/base/Object.h"

#include <functional>
#include <memory>

/// The part of a frame that needs no screen: finished jobs, sockets, timers.
/// Jobs on worker threads must not use any Object or Value.
class Loop
{
public:
    /// Runs `job` on a worker thread, then `done` on the main thread, unless the owner was disposed.
    /// The calls of `done` come in the order in which the jobs were requested.
    template <class Job, class Done> static void work(Object* owner, Job job, Done done)
    {
        start(owner, true, std::move(job), std::move(done));
    }
    /// The same for long jobs such as unpacking: other jobs don't wait for them.
    template <class Job, class Done> static void workUnordered(Object* owner, Job job, Done done)
    {
        start(owner, false, std::move(job), std::move(done));
    }

    /// Adds a function that is called once per frame before the timers; sockets use it to check for data.
    static void addSource(void (*poll)());

    /// Calls completions, sources and timers, at the start of each frame.
    static void run();
    /// Waits until all jobs have ended; their completions are called by the next run().
    static void waitForWork();
    static bool working();

private:
    template <class Job, class Done> static void start(Object* owner, bool inOrder, Job job, Done done)
    {
        using Result = std::invoke_result_t<Job>;
        if constexpr (std::is_void_v<Result>) {
            enqueue(owner, inOrder, std::move(job), std::move(done));
        } else {
            auto result = std::make_shared<Result>();
            enqueue(
                owner, inOrder, [result, job = std::move(job)]() mutable { *result = job(); },
                [result, done = std::move(done)]() mutable { done(std::move(*result)); });
        }
    }
    static void enqueue(Object* owner, bool inOrder, std::function<void()> job, std::function<void()> done);
};
