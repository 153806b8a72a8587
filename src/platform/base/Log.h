#pragma once

#include <functional>
#include <string>
#include <string_view>

/// Writes one line to the program's log.
void logLine(std::string_view line);
/// Writes each text only once per run; for missing files and data.
void logOnce(std::string_view line);
/// Writes a line for developers. Ignored until showDebugLines() is called, unless there is a log sink.
void logDebug(std::string_view line);
void showDebugLines();
/// Sends all lines to a function instead of standard error, for tests; null ends that.
void setLogSink(std::function<void(const std::string&)> sink);

/// Runs a handler. An exception that it throws is logged, and the program goes on.
void guarded(const std::function<void()>& handler);
