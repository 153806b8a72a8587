/*
 * Sends error texts to the server as request 20098; attempt runs some work and turns a standard
 * exception into such a report.
 */
#include "wire/GameDebug.h"

#include "wire/DataSendPack.h"

#include <fmt/format.h>

void GameDebug::reportBugInfo(const std::string& bugInfo, int Identifying)
{
    DataSendPack::SendData(20098, fmt::format("#REPID[{}]: --> {};\n", Identifying, bugInfo));
}

void GameDebug::attempt(const std::string& title, int Identifying, const std::function<void()>& work)
{
    try {
        work();
    } catch (const std::exception& error) {
        reportBugInfo(title + error.what(), Identifying);
    }
}
