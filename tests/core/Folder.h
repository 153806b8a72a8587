#pragma once

#include "platform/io/Files.h"
#include "platform/io/Store.h"
#include "platform/time/Loop.h"

#include <chrono>
#include <stdlib.h>
#include <thread>

/// A temporary folder with a package and a storage folder, removed at the end.
struct Folder {
    Folder()
    {
        char name[] = "/tmp/kestor-test-XXXXXX";
        path = mkdtemp(name);
        Files::setRoots(path / "package", storage());
    }
    ~Folder()
    {
        Store::waitForWrites();
        std::filesystem::remove_all(path);
    }

    /// The storage folder. A process started by nextRun() uses that of the first run.
    std::filesystem::path storage() const
    {
        const char* given = getenv("STORAGE");
        return given ? std::filesystem::path(given) : path / "storage";
    }

    std::filesystem::path path;
};

/// Runs the loop until the condition holds; false after a minute.
template <class Condition> bool runUntil(Condition condition)
{
    auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        Loop::run();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
