/*
 * Sends log lines through logLine(), which shortens and cleans them and writes them under one
 * lock, so that lines from several threads don't mix. The other functions decide whether a line is
 * written, or turn an exception into one.
 */
#include "platform/base/Log.h"

#include <cstdio>
#include <exception>
#include <mutex>
#include <unordered_set>

static std::mutex mutex;
static std::function<void(const std::string&)> logSink;
static std::unordered_set<std::string> said;

constexpr size_t kLongest = 2000; // some lines contain text from a server, of any length

void logLine(std::string_view text)
{
    std::string line(text.substr(0, kLongest));
    // Line breaks become spaces, so one call stays one line; the cast spares UTF-8 bytes above
    // 127.
    for (char& c : line)
        if (uint8_t(c) < ' ' || c == 127) c = ' ';
    std::lock_guard lock(mutex);
    // The sink runs under the lock, so it must not log or replace itself: that would deadlock.
    if (logSink) return logSink(line);
    std::fprintf(stderr, "%s\n", line.c_str());
}

void logOnce(std::string_view line)
{
    {
        // Released before logLine(), which takes the same non-recursive mutex.
        std::lock_guard lock(mutex);
        if (!said.emplace(line.substr(0, kLongest)).second) return;
    }
    logLine(line);
}

static bool showsDebug = false;
void showDebugLines() { showsDebug = true; }

void logDebug(std::string_view line)
{
    if (showsDebug || logSink) logLine(line);
}

void setLogSink(std::function<void(const std::string&)> sink)
{
    std::lock_guard lock(mutex);
    logSink = std::move(sink);
}

void guarded(const std::function<void()>& handler)
{
    try {
        handler();
    } catch (const std::exception& error) {
        logLine(std::string("A handler failed: ") + error.what());
    }
}
