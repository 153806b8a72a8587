#pragma once

#include <functional>
#include <string>

/// Reports errors to the game server.
class GameDebug
{
public:
    /// `Identifying` distinguishes the reports.
    static void reportBugInfo(const std::string& bugInfo, int Identifying = 0);
    /// Calls `work`. If it throws, that is reported under the title, and the program goes on.
    static void attempt(const std::string& title, int Identifying, const std::function<void()>& work);
};
