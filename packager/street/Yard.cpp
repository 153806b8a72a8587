// Things in front of houses: stalls, barrels, lamps, fences, torches.
#include "Thing.h"

#include <algorithm>
#include <cmath>

namespace street
{

namespace
{

// Shop goods under an awning.
void stall(cairo_t* cr, const Thing& t)
{
    // The goods depend on place and size, so a stall that is moved sells other ones; `seed`
    // changes them as well.
    Random random = t.random();
    double w = t.size, h = w * 0.78;
    Colour cloth = t.colour("colour", 0xE86A4A);
    // x is the left end of a stall, hence the half width here; barrels, lamps and torches have x
    // in their middle.
    groundShadow(cr, t.x + w / 2, t.y, w * 0.56);
    for (double x : {t.x + 3, t.x + w - 8}) box(cr, x, t.y - h, 5, h, 0x9A6844, 0x5F3D2C);
    box(cr, t.x - 4, t.y - h * 0.42, w + 8, h * 0.42, 0xB07A4C, 0x6F4830);
    line(cr, {{t.x, t.y - h * 0.2}, {t.x + w, t.y - h * 0.2}}, 1.4, Colour(0x4A3028, 0.7));
    for (double x = t.x + 8; x < t.x + w - 4; x += 13) {
        constexpr Colour goods[] = {0xE8503A, 0xF0A030, 0x8FC050, 0xF4D860, 0xC87AA0};
        // Random numbers stay below their upper bound, so the index is 0 to 4 and fits the five
        // colours. Both numbers must change if a colour is added.
        Colour one = goods[size_t(random(0, 4.99))];
        // Three pieces in a heap, the middle one 4 higher than its neighbours; each has a darker
        // and larger ellipse behind it as its outline.
        for (int pile = 0; pile < 3; pile++) {
            ellipse(cr, x + (pile - 1) * 4.5, t.y - h * 0.44 - (pile == 1 ? 6 : 2), 4.8, 4.6);
            fill(cr, mix(one, kInk, 0.4));
            ellipse(cr, x + (pile - 1) * 4.5 - 0.5, t.y - h * 0.44 - (pile == 1 ? 6.6 : 2.6), 3.8, 3.6);
            fill(cr, one);
        }
    }
    // Stripes are about 16 wide, but small stalls still get four. A size of 100 gives 6.
    int stripes = std::max(4, int(w / 16));
    for (int i = 0; i < stripes; i++) {
        double left = t.x - 12 + (w + 24) * i / stripes, wide = (w + 24) / stripes, top = t.y - h - 20;
        // The upper edge is 4 shorter than the stall at each side and the lower one 12 longer, so
        // the stripes spread towards the viewer. They come last and hide the heads of the posts.
        cairo_move_to(cr, t.x + 4 + (w - 8) * i / stripes, top);
        cairo_line_to(cr, t.x + 4 + (w - 8) * (i + 1) / stripes, top);
        cairo_line_to(cr, left + wide, top + 26);
        // With y pointing down, the arc from 0 to pi runs below the edge from right to left. It
        // makes the rounded hem and ends where closing the path leads back up to the start.
        cairo_arc(cr, left + wide / 2, top + 26, wide / 2, 0, M_PI);
        cairo_close_path(cr);
        Colour own = i % 2 ? Colour(0xFFF4DC) : cloth;
        setLinear(cr, 0, top, 0, top + 34, {{0, mix(own, kWarm, 0.25)}, {1, mix(own, kShadow, 0.22)}});
        cairo_fill_preserve(cr);
        stroke(cr, mix(cloth, kInk, 0.6), 1.1);
    }
}
const Kind stallKind("stall", stall);

void barrel(cairo_t* cr, const Thing& t)
{
    // `w` is about half the width, not all of it.
    double w = t.size * 0.4, h = t.size;
    groundShadow(cr, t.x, t.y, w * 1.3);
    cairo_move_to(cr, t.x - w * 0.85, t.y);
    // The sides bulge from 0.85 w at both ends to 1.075 w in the middle: with size 50, from 17 to
    // 21.5.
    cairo_curve_to(cr, t.x - w * 1.15, t.y - h * 0.4, t.x - w * 1.15, t.y - h * 0.6, t.x - w * 0.85, t.y - h);
    cairo_line_to(cr, t.x + w * 0.85, t.y - h);
    cairo_curve_to(cr, t.x + w * 1.15, t.y - h * 0.6, t.x + w * 1.15, t.y - h * 0.4, t.x + w * 0.85, t.y);
    cairo_close_path(cr);
    setLinear(cr, t.x - w, 0, t.x + w, 0, {{0, 0xC48A58}, {0.4, 0xA06A42}, {1, 0x5A3A34}});
    cairo_fill_preserve(cr);
    stroke(cr, 0x3A2428, 1.6);
    // At these two heights the sides are almost exactly `w` from the middle, so the hoops fit.
    // Hoops at other heights need another length.
    for (double y : {0.2, 0.78}) line(cr, {{t.x - w, t.y - h * y}, {t.x + w, t.y - h * y}}, 3.4, 0x6A6E7C);
    // As wide as the upper edge of the body, which it covers, so it must come after it.
    ellipse(cr, t.x, t.y - h, w * 0.85, w * 0.26);
    fill(cr, 0x7A5036);
}
const Kind barrelKind("barrel", barrel);

void stoneLamp(cairo_t* cr, const Thing& t)
{
    // All measures below are for a lamp 100 high, and `s` scales them. The parts are stacked from
    // the foot up.
    double s = t.size / 100;
    groundShadow(cr, t.x, t.y, 24 * s);
    Colour high = 0xC4C8CC, low = 0x787C90;
    box(cr, t.x - 18 * s, t.y - 12 * s, 36 * s, 12 * s, high, low);
    box(cr, t.x - 7 * s, t.y - 50 * s, 14 * s, 38 * s, high, low);
    box(cr, t.x - 17 * s, t.y - 57 * s, 34 * s, 8 * s, high, low);
    // The glow lies over the stone drawn so far, but under the bright box and the roof, which keep
    // their full colours.
    setRadial(cr, t.x, t.y - 68 * s, 60 * s, {{0, Colour(0xFFC860, 0.5)}, {1, Colour(0xFFC860, 0)}});
    cairo_arc(cr, t.x, t.y - 68 * s, 60 * s, 0, 2 * M_PI);
    cairo_fill(cr);
    box(cr, t.x - 12 * s, t.y - 78 * s, 24 * s, 21 * s, 0xFFF0B0, 0xF8A840);
    outline(cr, {{t.x - 25 * s, t.y - 76 * s},
                 {t.x - 8 * s, t.y - 92 * s},
                 {t.x, t.y - 100 * s},
                 {t.x + 8 * s, t.y - 92 * s},
                 {t.x + 25 * s, t.y - 76 * s}});
    setLinear(cr, 0, t.y - 100 * s, 0, t.y - 76 * s, {{0, high}, {1, low}});
    cairo_fill_preserve(cr);
    stroke(cr, 0x3A3C50, 1.4);
}
const Kind stoneLampKind("lamp", stoneLamp);

void fence(cairo_t* cr, const Thing& t)
{
    Colour wood = t.colour("colour", 0x9A6E48);
    double h = t.number("h", 40);
    for (double y : {0.75, 0.35})
        box(cr, t.x, t.y - h * y, t.size, h * 0.13, mix(wood, kWarm, 0.2), mix(wood, kShadow, 0.3));
    // Posts come after the rails and cover them. With h 40 they stand 36 apart, and the last one
    // may reach a little beyond the size.
    for (double x = t.x; x < t.x + t.size; x += h * 0.9) {
        box(cr, x, t.y - h, h * 0.17, h, mix(wood, kWarm, 0.25), mix(wood, kShadow, 0.3));
        ellipse(cr, x + h * 0.085, t.y - h, h * 0.12, h * 0.09);
        fill(cr, mix(wood, kWarm, 0.4));
    }
}
const Kind fenceKind("fence", fence);

// The size is only the height of the pole; flame and glow stay the same for every torch.
void torch(cairo_t* cr, const Thing& t)
{
    line(cr, {{t.x, t.y}, {t.x, t.y - t.size}}, 5, 0x5A3C30);
    box(cr, t.x - 8, t.y - t.size - 8, 16, 10, 0x8A8EA0, 0x4A4C60);
    setRadial(cr, t.x, t.y - t.size - 16, 80, {{0, Colour(0xFFA040, 0.5)}, {1, Colour(0xFFA040, 0)}});
    cairo_arc(cr, t.x, t.y - t.size - 16, 80, 0, 2 * M_PI);
    cairo_fill(cr);
    // Three flames from the same foot, each drawn over the larger one before: 32, 23 and 14 high,
    // from red to pale yellow. `heat` needs a colour for each of them.
    for (int i = 0; i < 3; i++) {
        double s = 1 - i * 0.28;
        cairo_move_to(cr, t.x - 9 * s, t.y - t.size - 8);
        cairo_curve_to(cr, t.x - 13 * s, t.y - t.size - 20 * s, t.x - 2 * s, t.y - t.size - 24 * s, t.x,
                       t.y - t.size - 8 - 32 * s);
        cairo_curve_to(cr, t.x + 4 * s, t.y - t.size - 24 * s, t.x + 13 * s, t.y - t.size - 20 * s, t.x + 9 * s,
                       t.y - t.size - 8);
        constexpr Colour heat[] = {0xE8502A, 0xFFA030, 0xFFF0A0};
        fill(cr, heat[i]);
    }
}
const Kind torchKind("torch", torch);

} // namespace

} // namespace street
