#pragma once

#include <filesystem>
#include <vector>

/// Makes "sqlite.db" and the embedded descriptions by running these SQL files in order.
void packTables(const std::filesystem::path& package, const std::vector<std::string>& files);

/// Writes the game's fonts: the system's Chinese font, reduced to the characters that the game can show.
void packFonts(const std::filesystem::path& package);
