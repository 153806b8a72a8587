#pragma once

#include <optional>
#include <string>

namespace battle
{

/// How a fight ended, as the server hears it. What was picked up and the combo points it takes from Common.
struct Result {
    int isWin = 0;
    int maxHitNum = 0;            ///< -1: a trial was left from the town
    std::string skillNotes;       ///< how often each hero used which skill
    int townHp = 0;               ///< of the exp raid's altar
    std::string guildStr;         ///< who had how much left in a guild challenge
    std::optional<int> stars = 0; ///< of an elite stage; the team raid tells none
};
void sendResult(const Result& result);

} // namespace battle
