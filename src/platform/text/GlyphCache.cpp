/*
 * Remembers where drawn glyphs lie in the shared textures, so that drawGlyph() runs only for a new
 * combination of face, glyph and rounded measures, or after the texture was released.
 */
#include "platform/text/GlyphCache.h"

#include "platform/display/Renderer.h"

#include <unordered_map>

GlyphPicture glyphPicture(short face, unsigned index, double size, double shift, double outline)
{
    struct Known {
        Weak<GpuTexture> page;
        Rect place; ///< empty for a blank
        int left, top;
    };
    static auto* known = new std::unordered_map<uint64_t, Known>;
    // Rounded so finely that nobody sees it: sizes to 1/16 pixel, positions to 1/4, outlines to 1/8.
    auto steps = [](double value, int parts, uint64_t most) { return std::min(uint64_t(value * parts + 0.5), most); };
    uint64_t sizeStep = steps(size, 16, 8191), shiftStep = steps(shift, 4, 4), outlineStep = steps(outline, 8, 255);
    // From the low end: 8 bits for the outline, 3 for the shift, 13 for the size, 20 for the glyph
    // index, then the face. The limits given to steps() keep a measure from spilling into its
    // neighbour.
    uint64_t key = ((uint64_t(face) << 20 | index) << 13 | sizeStep) << 11 | shiftStep << 8 | outlineStep;

    if (auto found = known->find(key); found != known->end()) {
        const auto& [page, place, left, top] = found->second;
        if (place.empty()) return {};
        if (page && !page->released()) return {page->picture()->region(place), left, top};
    }
    // Drawn from the rounded values, so that the picture fits every size that shares its key:
    // 20.02 pixels become 320 steps, thus 20.
    GlyphShape shape = drawGlyph(face, index, sizeStep / 16.0, shiftStep / 4.0, outlineStep / 8.0);
    Ref<Texture> picture = Renderer::instance().keep(shape.width, shape.height, shape.coverage.data());
    if (picture)
        (*known)[key] = {picture->base(), picture->rect(), shape.left, shape.top};
    else if (shape.width == 0)
        (*known)[key] = {};
    return {picture, shape.left, shape.top};
}
