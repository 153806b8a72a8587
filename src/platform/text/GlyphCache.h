#pragma once

#include "platform/display/Texture.h"
#include "platform/text/Glyphs.h"

/// A glyph in the shared textures, and the offset of its upper left corner from the pen.
struct GlyphPicture {
    Ref<Texture> picture; ///< null for a blank
    int left = 0, top = 0;
};

/// Like drawGlyph(), but each glyph is drawn only once for all texts.
GlyphPicture glyphPicture(short face, unsigned index, double size, double shift, double outline);
