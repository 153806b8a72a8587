#include "common/GameDebug.h"

#include "platform/base/Log.h"

#include <fmt/format.h>

void GameDebug::reportBugInfo(const std::string& bugInfo, int Identifying)
{
    logLine(fmt::format("#REPID[{}]: --> {};\n", Identifying, bugInfo));
}
