#pragma once

#include <functional>
#include <string>

/// Tells the game server of errors worth knowing.
class GameDebug
{
public:
    /// The number tells the reports apart.
    static void reportBugInfo(const std::string& bugInfo, int Identifying = 0);
    /// Work whose failure is reported under a title, and stops nothing else.
    static void attempt(const std::string& title, int Identifying, const std::function<void()>& work);
};
