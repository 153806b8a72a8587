#pragma once

#include <cstdint>
#include <vector>

struct _PangoFont;

/// The drawn shape of one glyph: how much of each pixel it covers.
struct GlyphShape {
    int left = 0, top = 0; ///< offset from the pen on the baseline
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;
};

/// The number of the font file that a Pango font comes from.
short faceOf(_PangoFont* font);
/// Draws a glyph. `size` and `outline` are in pixels; `shift` (0 to 1) is the distance of the pen from the pixel's left
/// edge.
GlyphShape drawGlyph(short face, unsigned index, double size, double shift, double outline);
