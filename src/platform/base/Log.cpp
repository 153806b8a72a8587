#include "platform/base/Log.h"

#include <cstdio>
#include <exception>
#include <mutex>
#include <unordered_set>

static std::mutex mutex;
static std::function<void(const std::string&)> logSink;
static std::unordered_set<std::string> said;

void logLine(std::string_view line)
{
    std::lock_guard lock(mutex);
    if (logSink) return logSink(std::string(line));
    std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}

void logOnce(std::string_view line)
{
    {
        std::lock_guard lock(mutex);
        if (!said.emplace(line).second) return;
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
