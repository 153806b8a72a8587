#pragma once

#include <string>
#include <string_view>
#include <vector>

enum class Align : unsigned char { Left, Center, Right };

struct TextFormat {
    double size = 20;
    unsigned color = 0xFFFFFF;
    bool bold = false;
    Align align = Align::Left;
    double leading = 0; ///< extra space between lines
    std::vector<double> tabStops = {};
    bool operator==(const TextFormat&) const = default;
};

Align alignOf(const std::string& name);
/// Escapes a text for use inside markup.
std::string escapeMarkup(std::string_view text);
