#pragma once

#include "platform/text/TextFormat.h"

struct TextStyle {
    double size;
    unsigned color;
    bool bold, italic = false, underline = false;
};

/// A text without its tags, and the places where its style changes.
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
/// Replaces control characters with spaces, including line breaks and marks that change the writing direction.
std::string oneLine(std::string_view text);
/// Removes unknown tags; shows a "<" that doesn't begin a tag. Never fails.
StyledText parseMarkup(std::string_view text, const TextFormat& format);
