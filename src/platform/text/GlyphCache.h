#pragma once

#include "platform/display/Texture.h"
#include "platform/text/Glyphs.h"

/// A glyph in the shared textures, and where its corner lies from the pen.
struct GlyphPicture {
    Ref<Texture> picture; ///< none for a blank
    int left = 0, top = 0;
};

/// As drawGlyph(), drawn once for all texts that show it.
GlyphPicture glyphPicture(short face, unsigned index, double size, double shift, double outline);
