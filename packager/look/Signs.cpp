// Icons, medals, heads, figures, letters and numbers.
#include "Style.h"

#include "../Shapes.h"

#include <algorithm>

namespace look
{

namespace
{

// A shape on a square of the colour of its rank; without a rank the shape alone.
void icon(cairo_t* cr, const Element& e)
{
    double size = std::min(e.w, e.h), x = (e.w - size) / 2, y = (e.h - size) / 2;
    int rank = int(e.value("rank", 0));
    // The attribute `tile` wins over the colour of the rank. With neither, the name is empty and
    // no square is drawn.
    std::string tile = e.text("tile", rank ? rankTone(rank) : "");
    if (!tile.empty()) {
        Tone tone = toneNamed(tile);
        roundRect(cr, x + 1, y + 1, size - 2, size - 2, size * 0.16);
        setRadial(cr, x + size / 2, y + size * 0.42, size * 0.75,
                  {{0, mix(tone.light, tone.middle, 0.5)},
                   {0.55, mix(tone.middle, tone.dark, 0.5)},
                   {1, darker(tone.dark, 0.45)}});
        cairo_fill(cr);
        thinRim(cr, x + 1, y + 1, size - 2, size - 2, size * 0.16, darker(tone.dark, 0.6), 1.5);
        thinRim(cr, x + 2.5, y + 2.5, size - 5, size - 5, size * 0.13, tone.light.alpha(0.8), 1.2);
    }
    // A share of the size on each side. On a tile of 48 the default leaves 5.76 units, so the
    // shape is about 36.5 wide; without a tile it fills the icon.
    double inset = e.value("inset", tile.empty() ? 0 : 0.12) * size;
    shapes::draw(cr, e.text("shape"), x + inset, y + inset, size - 2 * inset);
    // Stars need a rank and also the attribute `stars`. Three of them start at 0.245, 0.415 and
    // 0.585 of the size and end at 0.755, which centres the row.
    for (int star = 0; star < rank && e.value("stars", 0); ++star)
        shapes::draw(cr, "star", x + size * (0.5 + (star - rank / 2.0) * 0.17), y + size * 0.8, size * 0.17);
}
const Kind iconKind("icon", icon, 48, 48);

// A button of the town and the fight: a round medal with a caption at its foot.
void medal(cairo_t* cr, const Element& e)
{
    std::string text = e.text("text");
    // The medal hangs at the top of the element, not in its middle: at size 64 its centre is at 32
    // however high the element is. Extra height goes to the caption.
    double size = std::min(e.w, e.h), c = e.w / 2, r = size / 2 - 2, y = r + 2;
    Tone tone = toneOf(e, "night");
    blurred(cr, c - r, y - r, 2 * r, 2 * r, 1, [&](cairo_t* b) {
        circle(b, c, y + 1, r);
        fill(b, Colour(0x000000, 0.5));
    });
    circle(cr, c, y, r - 0.5);
    setLinear(cr, 0, y - r, 0, y + r, {{0, 0xFFF0BE}, {0.45, 0xC98C3C}, {0.6, 0x9A6226}, {1, 0xF0C878}});
    cairo_fill(cr);
    // The face leaves 2.5 units of the golden disc visible as a rim.
    circle(cr, c, y, r - 3);
    setRadial(cr, c, y - r * 0.3, r * 1.2, {{0, tone.light}, {0.5, tone.middle}, {1, tone.dark}});
    cairo_fill(cr);
    double inset = e.value("inset", 0.2) * size;
    // With a caption the shape moves up by a twentieth of the size, as the caption covers the foot
    // of the medal.
    shapes::draw(cr, e.text("shape"), c - size / 2 + inset, y - size / 2 + inset - (text.empty() ? 0 : size * 0.05),
                 size - 2 * inset);
    cairo_save(cr);
    circle(cr, c, y, r - 3);
    cairo_clip(cr);
    // A round gleam squashed into a flat one. The clip is set before the scale and stays a circle,
    // and the centre's y is divided by 0.55 so that the scale brings it back: 9.5 becomes 17.3 and
    // lands at 9.5 again.
    cairo_scale(cr, 1, 0.55);
    setRadial(cr, c, (y - r * 0.75) / 0.55, r * 0.9, {{0, Colour(0xFFFFFF, 0.32)}, {1, Colour(0xFFFFFF, 0)}});
    cairo_paint(cr);
    cairo_restore(cr);
    if (text.empty()) return;
    // The caption keeps 14 units of height on medals smaller than about 52.
    double high = std::max(14.0, size * 0.27);
    drawText(cr, text, 0, e.h - high - 1, e.w, high, captionLook(e.value("size", high * 0.95)));
}
const Kind medalKind("medal", medal, 64, 64);

// A head in a frame: round, square, or none.
void portrait(cairo_t* cr, const Element& e)
{
    std::string style = e.text("frame", "square");
    Tone tone = toneOf(e, "azure");
    double size = std::min(e.w, e.h);
    // The outline is used at three insets: 1 for the background, 2 for the clip, 1.2 for the
    // frame. The frame's line of 2.4 covers 0 to 2.4 and so hides the edge of the clip.
    auto shape = [&](double inset) {
        if (style == "round")
            circle(cr, e.w / 2, e.h / 2, size / 2 - inset);
        else
            roundRect(cr, inset, inset, e.w - 2 * inset, e.h - 2 * inset, 7);
    };
    // Saved even without a frame, because the shift and zoom for the figure must be undone as
    // well.
    cairo_save(cr);
    if (style != "none") {
        shape(1);
        setRadial(cr, e.w / 2, e.h * 0.4, size * 0.75,
                  {{0, lighter(tone.light, 0.3)}, {0.6, tone.middle}, {1, tone.dark}});
        cairo_fill(cr);
        shape(2);
        cairo_clip(cr);
    }
    // A head is some 70 units high and 85 above the feet.
    double zoom = std::max(e.w, e.h) / e.value("view", 70);
    // Puts the spot `high` units above the feet into the middle of the picture. At size 64 the
    // zoom is about 0.91, so the feet lie 75 units below the middle, outside the frame. A positive
    // `left` moves the figure to the left.
    cairo_translate(cr, e.w / 2 - e.value("left", 0) * zoom, e.h / 2 + e.value("high", 82) * zoom);
    cairo_scale(cr, zoom, zoom);
    drawFigure(cr, e.text("figure"), int(e.value("outfit", 1)));
    cairo_restore(cr);
    if (style == "none") return;
    shape(1.2);
    setLinear(cr, 0, 0, 0, e.h, {{0, 0xFFF0BE}, {0.5, 0xC98C3C}, {1, 0xF0C878}});
    cairo_set_line_width(cr, 2.4);
    cairo_stroke(cr);
}
const Kind portraitKind("portrait", portrait, 64, 64);

// A whole figure, as high as the picture.
void person(cairo_t* cr, const Element& e)
{
    double zoom = e.h / e.value("view", 122);
    cairo_translate(cr, e.w / 2, e.h * 0.95);
    // Whatever text `mirror` holds turns the figure round, even "0"; only an empty one leaves it
    // as it is.
    cairo_scale(cr, e.text("mirror").empty() ? zoom : -zoom, zoom);
    if (e.value("shadow", 1) > 0) {
        // The order matters. The gradient is set before the save, so the restore keeps it. The
        // path is not part of the saved state, so the circle traced under the flat scale remains
        // an ellipse, 32 by about 7, when it is filled.
        setRadial(cr, 0, 0, 32, {{0, Colour(0x000000, 0.4)}, {1, Colour(0x000000, 0)}});
        cairo_save(cr);
        cairo_scale(cr, 1, 0.22);
        circle(cr, 0, 0, 32);
        cairo_restore(cr);
        cairo_fill(cr);
    }
    // The attribute `at` freezes the figure at one moment; otherwise it follows the element's
    // time. Without `action` it stands.
    drawFigure(cr, e.text("figure"), int(e.value("outfit", 1)), int(e.value("action", -1)), e.value("at", e.time));
}
const Kind personKind("figure", person, 100, 130);

// The colours that texts and digits share. Without a rim the letters go one step darker, from
// middle to dark, to stand out on light ground, and the rim's colour becomes fully transparent.
TextLook lettering(const Element& e)
{
    Tone tone = toneOf(e, "gold");
    TextLook look = captionLook(e.value("size", 20));
    bool rim = e.value("rim", 1) > 0; // letters without a rim are for light backgrounds
    look.colour = rim ? tone.light : tone.middle;
    look.low = rim ? tone.middle : tone.dark;
    look.rim = rim ? darker(tone.dark, 0.7).alpha(0.95) : Colour(0, 0);
    return look;
}

// Draws the element's glyph, not its attribute `text`, and uses the full width without the margin
// that text keeps. The rim is thicker than that of a caption: about 3.9 instead of 2.9 at size 20.
void digits(cairo_t* cr, const Element& e)
{
    TextLook look = lettering(e);
    look.rimWidth = look.size / 7 + 1;
    drawText(cr, e.glyph, 0, 0, e.w, e.h, look);
}
const Kind digitsKind("digits", digits, 0, 0);

// Two units stay free at each side, whatever the alignment.
void text(cairo_t* cr, const Element& e)
{
    TextLook look = lettering(e);
    look.align = e.value("align", 0.5);
    drawText(cr, e.text("text"), 2, 0, e.w - 4, e.h, look);
}
const Kind textKind("text", text, 120, 28);

// The corners have a radius of half the height, so a badge of 20 by 20 is a disc and a wider one
// has round ends.
void badge(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "red");
    roundRect(cr, 0.5, 0.5, e.w - 1, e.h - 1, e.h / 2);
    setLinear(cr, 0, 0, 0, e.h, {{0, tone.light}, {0.4, tone.middle}, {1, tone.dark}});
    cairo_fill_preserve(cr);
    stroke(cr, 0xFFF3DC, 1.4);
    drawText(cr, e.text("text"), 2, 0, e.w - 4, e.h, captionLook(e.value("size", e.h * 0.66)));
}
const Kind badgeKind("badge", badge, 20, 20);

// Two thin rings with nothing between them. At a size of 100 their radii are 47 and 31; the outer
// line reaches 49 and so stays inside the element.
void ring(cairo_t* cr, const Element& e)
{
    double r = std::min(e.w, e.h) / 2;
    for (auto [inset, width, alpha] : {std::tuple(3.0, 4.0, 0.75), std::tuple(r * 0.38, 1.5, 0.4)}) {
        circle(cr, e.w / 2, e.h / 2, r - inset);
        setLinear(cr, 0, 0, 0, e.h, {{0, Colour(0xFFF0BE, alpha)}, {1, Colour(0xC98C3C, alpha)}});
        cairo_set_line_width(cr, width);
        cairo_stroke(cr);
    }
}
const Kind ringKind("ring", ring, 100, 100);

// The knob of the joystick.
void stick(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "azure");
    // Radius and centre are the same number, so the knob fills the square at the upper left of the
    // element.
    double r = std::min(e.w, e.h) / 2, c = r;
    circle(cr, c, c, r - 1);
    setLinear(cr, 0, 0, 0, e.h, {{0, 0xFFF0BE}, {0.5, 0xC98C3C}, {1, 0xF0C878}});
    cairo_fill(cr);
    circle(cr, c, c, r - 4);
    setRadial(cr, c, c * 0.6, r * 1.1, {{0, tone.light}, {0.5, tone.middle}, {1, tone.dark}});
    cairo_fill(cr);
    circle(cr, c, c, r * 0.42);
    // Dark above and light below, the reverse of the golden rim, which makes the middle look
    // hollow.
    setLinear(cr, 0, c - r * 0.4, 0, c + r * 0.4, {{0, tone.dark.alpha(0.8)}, {1, tone.light.alpha(0.6)}});
    cairo_fill(cr);
}
const Kind stickKind("stick", stick, 60, 60);

} // namespace

} // namespace look
