#pragma once

#include <optional>
#include <string>

namespace battle
{

/// The result of a fight for the server. Collected items and combo points are taken from Common.
struct Result {
    int isWin = 0;
    int maxHitNum = 0;            ///< -1: the player left a trial from the town
    std::string skillNotes;       ///< how often each hero has used which skill
    int townHp = 0;               ///< HP left of the exp raid's altar
    std::string guildStr;         ///< remaining HP and MP in a guild challenge
    std::optional<int> stars = 0; ///< of an elite stage; none in a team raid
};
void sendResult(const Result& result);

} // namespace battle
