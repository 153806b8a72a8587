#pragma once

#include <string>
#include <string_view>

/// How far the running game has come. It stays on disk: files of an update that the game never gets past show in the
/// next start.
namespace StartMark
{

constexpr std::string_view kLoading = "loading"; ///< the player can do nothing yet
constexpr std::string_view kLogin = "login";
constexpr std::string_view kTown = "town";

void set(std::string_view now);
/// What the game waits for now is no fault of its files: the player, the network, a long download.
void pause();
void clear();
std::string place(); ///< "" before the game has opened its window

} // namespace StartMark
