#pragma once

#include <cstdint>
#include <vector>

struct _PangoFont;

/// The drawn shape of one glyph: how much of each pixel it covers.
struct GlyphShape {
    int left = 0, top = 0; ///< from the pen's place on the baseline
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;
};

/// Number of the font file behind a laid-out font.
short faceOf(_PangoFont* font);
/// Draws a glyph `size` pixels high, the pen `shift` (0 to 1) right of a pixel's edge, widened by an outline.
GlyphShape drawGlyph(short face, unsigned index, double size, double shift, double outline);
