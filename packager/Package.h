#pragma once

#include <filesystem>
#include <vector>

/// Makes "sqlite.db" and the embedded descriptions by running the files in their order.
void packTables(const std::filesystem::path& package, const std::vector<std::string>& files);

/// Cuts the system's Chinese face to the characters that the game can show.
void packFonts(const std::filesystem::path& package);
