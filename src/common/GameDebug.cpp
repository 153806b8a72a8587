/*
 * Packs the number and the text into one line, such as "#REPID[7]: --> text;", and sends it under
 * code 20098.
 */
#include "common/GameDebug.h"

#include "common/DataSendPack.h"

#include <fmt/format.h>

void GameDebug::reportBugInfo(const std::string& bugInfo, int Identifying)
{
    DataSendPack::SendData(20098, fmt::format("#REPID[{}]: --> {};\n", Identifying, bugInfo));
}
