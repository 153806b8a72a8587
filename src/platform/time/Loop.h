#pragma once

#include "platform/base/Object.h"

#include <functional>
#include <memory>

/// The part of a frame that needs no screen: finished work, sockets, timers.
/// Workers see bytes, never an Object or a Value.
class Loop
{
public:
    /// Runs `job` beside the frames, then `done` on the main thread, unless the owner has gone.
    /// Jobs end in the order in which they were asked for, whichever worker was faster.
    template <class Job, class Done> static void work(Object* owner, Job job, Done done)
    {
        start(owner, true, std::move(job), std::move(done));
    }
    /// For work that takes long, such as unpacking: nobody waits for its end.
    template <class Job, class Done> static void workAside(Object* owner, Job job, Done done)
    {
        start(owner, false, std::move(job), std::move(done));
    }

    /// Called once a frame before the timers: sockets look for news here.
    static void addSource(void (*poll)());

    /// Completions, sources, timers: the beginning of each frame.
    static void run();
    /// Waits until every running job has ended; their completions come with the next run().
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
