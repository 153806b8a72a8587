#pragma once

#include <functional>
#include <string>
#include <string_view>

/// One line to the program's log.
void logLine(std::string_view line);
/// The same, but each text only once in a run: for missing files and data.
void logOnce(std::string_view line);
/// What only a developer wants to read; silent before showDebugLines().
void logDebug(std::string_view line);
void showDebugLines();
/// Tests read the log through this; none gives it back to standard error.
void setLogSink(std::function<void(const std::string&)> sink);

/// Runs a handler; an exception that leaves it is logged and ends that handler only.
void guarded(const std::function<void()>& handler);
