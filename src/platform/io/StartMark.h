#pragma once

#include <string>
#include <string_view>

/// Records on disk how far the game has come. If files of an update keep it from getting further, the launcher sees
/// that at the next start.
namespace StartMark
{

constexpr std::string_view kLoading = "loading"; ///< the player can do nothing yet
constexpr std::string_view kLogin = "login";
constexpr std::string_view kTown = "town";

void set(std::string_view now);
/// Called when the game waits for the player, the network or a long download, so that its files aren't blamed for it.
void pause();
void clear();
std::string reached(); ///< "" if there is no mark, as before the window has opened

} // namespace StartMark
