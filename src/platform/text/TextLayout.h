#pragma once

#include "platform/base/Numbers.h"
#include "platform/text/Markup.h"

struct LayoutOptions {
    Align align = Align::Left;
    double leading = 0;
    std::vector<double> tabStops = {};
    double fixedWidth = 0; ///< 0 = as wide as the text
    bool wrap = false;
};

/// The positions of all glyphs of a text in design pixels, the same on every device.
struct TextLayout {
    struct Glyph {
        unsigned index; ///< in its font file; 0 = draws nothing
        int byte;       ///< its position in the text
        short face;
        int style;
        double x, advance;
    };
    struct Line {
        int firstGlyph, endGlyph, firstByte, endByte;
        double x, width, top, baseline, height;
    };
    struct Underline {
        Rect place;
        int style;
    };
    std::vector<TextStyle> styles;
    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    std::vector<Underline> underlines;
    double width = 0, height = 0;

    /// The position and height of the caret before a byte.
    Rect caret(int byte) const;
    /// The byte before which the caret is nearest to a point.
    int byteAt(Point point) const;
};

TextLayout layOut(const StyledText& text, const LayoutOptions& options);
