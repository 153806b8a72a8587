#pragma once

#include <string>

/// Tells the game server of errors worth knowing.
class GameDebug
{
public:
    /// The number tells the reports apart.
    static void reportBugInfo(const std::string& bugInfo, int Identifying = 0);
};
