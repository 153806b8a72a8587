#pragma once

#include "platform/text/TextFormat.h"

struct TextStyle {
    double size;
    unsigned color;
    bool bold, italic = false, underline = false;
};

/// A text without its tags, and the style from each place on.
struct StyledText {
    struct Change {
        int byte;
        TextStyle style;
    };
    std::string text;
    std::vector<Change> changes; ///< the first at byte 0
    const TextStyle& styleAt(int byte) const;
};

StyledText plainText(std::string_view text, const TextFormat& format);
/// Control characters become blanks: line breaks, and marks that turn the direction of what follows.
std::string oneLine(std::string_view text);
/// Unknown tags vanish, a "<" that opens no tag shows; nothing fails.
StyledText parseMarkup(std::string_view text, const TextFormat& format);
