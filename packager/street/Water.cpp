// A canal, its boats and its bridges.
#include "Thing.h"

#include <algorithm>

namespace street
{

namespace
{

// Water in a gap of the street; `to` is its right end.
void water(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    // An absolute x like t.x, not a width.
    double to = t.number("to", t.x + 300);
    Colour colour = t.colour("colour", 0x5FB4C8);
    cairo_rectangle(cr, t.x, t.y, to - t.x, t.size);
    setLinear(cr, 0, t.y, 0, t.y + t.size,
              {{0, mix(colour, kWarm, 0.5)}, {0.4, colour}, {1, mix(colour, 0x1F3A6A, 0.5)}});
    cairo_fill(cr);
    // One glint for every two units of depth: a size of 60 gives 30.
    for (int i = 0; i < int(t.size / 2); i++) {
        // `half` must be drawn before `x`, whose range depends on it: the whole glint then stays
        // between the banks. From 100 to 400 with a half of 20, x lies between 120 and 380.
        double y = t.y + 2 + random() * (t.size - 4), half = random(6, 26), x = random(t.x + half, to - half);
        line(cr, {{x - half, y}, {x, y - 1}, {x + half, y}}, 1.4, Colour(0xFFFFFF, random(0.15, 0.6)));
    }
}
const Kind waterKind("water", water);

// A flat boat of that length on the water; with an `awning` of mats or a `sail` of that colour.
void boat(cairo_t* cr, const Thing& t)
{
    // x is the middle of the boat, and all other measures follow from its length.
    double w = t.size, h = w * 0.15, left = t.x - w / 2, right = t.x + w / 2;
    Colour wood = t.colour("colour", 0x8A5A3C), ink = mix(wood, kInk, 0.65);
    ellipse(cr, t.x, t.y + h * 0.25, w * 0.52, h * 0.5);
    fill(cr, kShadow.alpha(0.25));
    // The value of `sail` both asks for a sail and gives its colour.
    if (!t.text("sail").empty()) {
        Colour cloth = t.colour("sail", 0xFFF0D0);
        // The mast starts lower than the hull's rim, which is 0.625 h above y in the middle. The
        // hull is drawn later and hides the foot; the awning relies on this too.
        line(cr, {{t.x, t.y - h * 0.5}, {t.x, t.y - w * 0.86}}, std::max(2., w * 0.025), mix(wood, kShadow, 0.3));
        cairo_move_to(cr, t.x + w * 0.03, t.y - w * 0.82);
        cairo_curve_to(cr, t.x + w * 0.34, t.y - w * 0.7, t.x + w * 0.38, t.y - w * 0.4, t.x + w * 0.3, t.y - h * 1.4);
        cairo_line_to(cr, t.x + w * 0.03, t.y - h * 1.4);
        cairo_close_path(cr);
        setLinear(cr, t.x, 0, t.x + w * 0.36, 0, {{0, mix(cloth, kWarm, 0.4)}, {1, mix(cloth, kShadow, 0.25)}});
        cairo_fill_preserve(cr);
        stroke(cr, ink, 1.4);
        for (double y : {0.28, 0.46, 0.64})
            line(cr, {{t.x + w * 0.03, t.y - w * y}, {t.x + w * 0.33, t.y - w * (y - 0.02)}}, 1.2, ink.alpha(0.5));
    }
    if (t.number("awning", 0) > 0) {
        // `top` is the height of the control points, and the arch climbs only three quarters of
        // the way there. With a length of 200 it starts 15 above y, aims at 64 and peaks at about
        // 52.
        double a = t.x - w * 0.24, b = t.x + w * 0.2, top = t.y - w * 0.32;
        cairo_move_to(cr, a, t.y - h * 0.5);
        cairo_curve_to(cr, a, top, b, top, b, t.y - h * 0.5);
        cairo_close_path(cr);
        setLinear(cr, 0, top, 0, t.y, {{0, 0xE0B878}, {0.7, 0xA87A4C}, {1, 0x5F4038}});
        cairo_fill_preserve(cr);
        stroke(cr, ink, 1.8);
        for (double x : {0.2, 0.4, 0.6, 0.8}) {
            // `rise` is a parabola with 1 in the middle, 0.64 at the outer ribs and 0.96 at the
            // inner ones. The factor 0.74 stays just below the arch's three quarters, so that no
            // rib sticks out of the mats.
            double at = a + (b - a) * x, rise = 4 * x * (1 - x);
            line(cr, {{at, t.y - h * 0.6}, {at, t.y - h * 0.5 - (w * 0.32 - h * 0.5) * 0.74 * rise}}, 1.6,
                 Colour(0x6A4634, 0.8));
        }
        // The lantern hangs on a pole near the right end and comes only with an awning.
        line(cr, {{right - w * 0.1, t.y - h}, {right - w * 0.1, t.y - w * 0.34}}, 2.4, 0x6A4634);
        ellipse(cr, right - w * 0.1, t.y - w * 0.36, w * 0.035, w * 0.045);
        fill(cr, 0xF0603A);
    }
    // The rim sags from both raised ends towards the middle; the path then goes round the right
    // end, along the flat bottom and back up the left end.
    cairo_move_to(cr, left, t.y - h * 1.15);
    cairo_curve_to(cr, left + w * 0.2, t.y - h * 0.45, right - w * 0.2, t.y - h * 0.45, right, t.y - h * 1.15);
    cairo_curve_to(cr, right - w * 0.06, t.y + h * 0.25, right - w * 0.16, t.y + h * 0.35, right - w * 0.22,
                   t.y + h * 0.35);
    cairo_line_to(cr, left + w * 0.22, t.y + h * 0.35);
    cairo_curve_to(cr, left + w * 0.16, t.y + h * 0.35, left + w * 0.06, t.y + h * 0.25, left, t.y - h * 1.15);
    cairo_close_path(cr);
    setLinear(cr, 0, t.y - h, 0, t.y + h * 0.4,
              {{0, mix(wood, kWarm, 0.35)}, {0.5, wood}, {1, mix(wood, kShadow, 0.5)}});
    cairo_fill_preserve(cr);
    stroke(cr, ink, 1.8);
    line(cr, {{left + w * 0.1, t.y - h * 0.25}, {right - w * 0.1, t.y - h * 0.25}}, 1.4, ink.alpha(0.6));
    line(cr, {{left - w * 0.04, t.y + h * 0.45}, {right + w * 0.06, t.y + h * 0.45}}, 1.6, Colour(0xFFFFFF, 0.6));
}
const Kind boatKind("boat", boat);

// The near rail of a stone bridge with carved posts.
void rail(cairo_t* cr, const Thing& t)
{
    Colour high = 0xE4E4E0, low = 0x9A9CAC;
    double h = t.number("h", 44);
    box(cr, t.x, t.y - 10, t.size, 10, high, low);
    // Panels start 16 after the middle of a post and are 46 wide, so they reach the middle of the
    // next one, 62 further on. The posts must come later to cover these ends.
    for (double x = t.x + 8; x < t.x + t.size - 20; x += 62)
        box(cr, x + 8, t.y - h + 12, 46, h - 24, mix(high, kWarm, 0.3), mix(low, high, 0.4));
    box(cr, t.x, t.y - h + 2, t.size, 9, high, low);
    // A post stands at the right end only if the size is a multiple of 62. A size of 200 has its
    // last one at 186.
    for (double x = t.x; x <= t.x + t.size; x += 62) {
        box(cr, x - 6, t.y - h - 4, 12, h + 4, high, low);
        ellipse(cr, x, t.y - h - 9, 8, 8);
        fill(cr, mix(low, kInk, 0.5));
        // Smaller than the dark ball behind it and moved up and to the left, which leaves a rim
        // that is thicker at the lower right.
        ellipse(cr, x - 0.6, t.y - h - 9.8, 6.8, 6.8);
        fill(cr, high);
    }
}
const Kind railKind("rail", rail);

} // namespace

} // namespace street
