// The sky, distant mountains, and light over the whole street.
#include "Thing.h"

#include <cmath>

namespace street
{

namespace
{

// y is the horizon; colours `top` and `low`.
void sky(cairo_t* cr, const Thing& t)
{
    // Both colours can be set in the street file as hex numbers; these are the fallbacks.
    Colour top = t.colour("top", 0x5FB0EA), low = t.colour("low", 0xFFF0D0);
    // Starts above y 0 because drawLayer moves everything down by the layer's `above`, and that
    // strip needs sky too. The surface clips whatever is wider than the layer.
    cairo_rectangle(cr, 0, -200, 4096, t.y + 200);
    setLinear(cr, 0, 0, 0, t.y, {{0, top}, {0.65, mix(top, low, 0.6)}, {1, low}});
    cairo_fill(cr);
}
const Kind skyKind("sky", sky);

void sun(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xFFF6D0);
    // Each disc fades to nothing at its own rim, so no edge shows, and where the three overlap the
    // glow adds up towards the middle. A size of 50 gives radii of 180, 110 and 70 around a core
    // of 30.
    for (double r : {3.6, 2.2, 1.4}) {
        setRadial(cr, t.x, t.y, t.size * r, {{0, colour.alpha(0.4)}, {1, colour.alpha(0)}});
        cairo_arc(cr, t.x, t.y, t.size * r, 0, 2 * M_PI);
        cairo_fill(cr);
    }
    cairo_arc(cr, t.x, t.y, t.size * 0.6, 0, 2 * M_PI);
    fill(cr, mix(colour, 0xFFFFFF, 0.5));
}
const Kind sunKind("sun", sun);

void cloud(cairo_t* cr, const Thing& t)
{
    // Seeded from place, size and `seed`, so the repeats in drawLayer and the second drawing in
    // tiles() get the very same cloud.
    Random random = t.random();
    Colour light = t.colour("colour", 0xFFFFFF), low = mix(light, t.colour("low", 0x9FC0E8), 0.55);
    for (int pass = 0; pass < 2; pass++) {
        // Both passes start from a copy of the generator and so get the same nine puffs: first in
        // shade, then lit. Drawing from `random` itself would put the light on other puffs.
        Random same = random;
        for (int i = 0; i < 9; i++) {
            // `along` runs from -1 to 1, and the last factor falls from 1.15 in the middle to 0.65
            // at the ends. With size 100 the middle puff has a radius of 18.4 to 29.9.
            double along = (i - 4) / 4.0, r = t.size * same(0.16, 0.26) * (1.15 - along * along * 0.5);
            double x = t.x + along * t.size * 0.8, y = t.y - r * 0.6 - same(0, 0.08) * t.size;
            // Without a new sub-path, cairo_arc would join each puff to the one before with a
            // straight line.
            cairo_new_sub_path(cr);
            // The lit puffs are smaller and moved up and to the left, which leaves the shade of
            // the first pass visible at the lower right.
            cairo_arc(cr, x - pass * r * 0.14, y - pass * r * 0.16, r * (pass ? 0.86 : 1), 0, 2 * M_PI);
        }
        setLinear(cr, 0, t.y - t.size * 0.4, 0, t.y + t.size * 0.12,
                  {{0, pass ? light : low.alpha(0.9)}, {1, pass ? light.alpha(0.2) : low.alpha(0.1)}});
        cairo_fill(cr); // all at once, so that overlaps can't be seen
    }
}
const Kind cloudKind("cloud", cloud);

// A ridge from edge to edge that fades into mist at its foot; its ends fit together. `steep` makes sharper peaks,
// `period` wider ones.
void mountains(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0x7FA8C8), mist = t.colour("mist", 0xF4F0E4);
    // `x` doesn't move the ridge but changes its shape, so two ridges with the same seed can
    // differ.
    double steep = t.number("steep", 1), period = t.number("period", 1600), seed = t.number("seed", 1) + t.x;
    auto height = [&](double x) {
        constexpr double waves[][2] = {{4, 1}, {7, 0.8}, {13, 0.4}, {29, 0.14}, {53, 0.06}};
        double turn = x / t.length * 2 * M_PI, sum = 0, all = 0;
        for (auto [often, strong] : waves) {
            // Only whole turns over the layer's length make both ends meet. With length 2048 and
            // period 1600, the first wave gets 5.12 turns, rounded to 5.
            double turns = std::round(often * t.length / period);
            // The base lies between 0 and 1, so a `steep` above 1 lowers everything but the very
            // tops and narrows the peaks.
            sum += strong * std::pow(0.5 + 0.5 * std::sin(turn * turns + seed * (often + 1.3)), steep);
            all += strong;
        }
        // Lies between 0.2 and 1.2 times the size, so the highest peaks can pass the start of the
        // gradient below.
        return t.size * (0.2 + 0.8 * sum / all * 1.25);
    };
    cairo_move_to(cr, -10, t.y);
    for (double x = -10; x <= 4100; x += 4) cairo_line_to(cr, x, t.y - height(x));
    cairo_line_to(cr, 4100, t.y);
    cairo_close_path(cr);
    setLinear(cr, 0, t.y - t.size, 0, t.y, {{0, colour}, {0.45, mix(colour, mist, 0.25)}, {1, mist.alpha(0.85)}});
    cairo_fill(cr);
    // Light from the left on every slope that rises.
    for (double x = 0; x < 4096; x += 4) {
        double here = height(x), next = height(x + 4);
        // Flat and falling parts get no light; 0.8 over a step of 4 is a slope of 0.2.
        if (next - here < 0.8) continue;
        cairo_move_to(cr, x, t.y - here);
        // Strips are 4.4 wide at a step of 4, so that no gaps show between neighbours.
        cairo_line_to(cr, x + 4.4, t.y - next);
        cairo_line_to(cr, x + 4.4 + here * 0.08, t.y - next + here * 0.5);
        cairo_line_to(cr, x + here * 0.08, t.y - here + here * 0.5);
        // Fades out at half the height, just where the strip's lower edge begins.
        setLinear(cr, 0, t.y - here, 0, t.y - here * 0.5, {{0, kWarm.alpha(0.22)}, {1, kWarm.alpha(0)}});
        cairo_fill(cr);
    }
}
const Kind mountainsKind("mountains", mountains);

// A band that reaches `size` above and below y, densest at y and clear at both edges, so that it
// has no visible border.
void mist(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xFFFFFF);
    cairo_rectangle(cr, 0, t.y - t.size, 4096, t.size * 2);
    setLinear(cr, 0, t.y - t.size, 0, t.y + t.size,
              {{0, colour.alpha(0)}, {0.5, colour.alpha(t.number("alpha", 0.6))}, {1, colour.alpha(0)}});
    cairo_fill(cr);
}
const Kind mistKind("mist", mist);

// Broad rays from above, over everything that was drawn before.
void rays(cairo_t* cr, const Thing& t)
{
    constexpr double kAbove = 120; // less wide screens show more at the top
    Random random = t.random();
    Colour colour = t.colour("colour", 0xFFF4C0);
    // ATOP colours only what is already drawn and keeps its alpha. Empty parts of the layer stay
    // empty, and so do their tiles.
    cairo_set_operator(cr, CAIRO_OPERATOR_ATOP);
    for (int i = 0; i < int(t.number("count", 8)); i++) {
        double x = random(0, 2200), w = random(20, 70);
        // Both ends follow the same slant, half a unit to the left for each unit down, and the
        // foot is 20 wider. With x 1000, w 40 and size 400, a ray runs from 1060..1100 at the top
        // to 780..840 at the foot.
        cairo_move_to(cr, x + kAbove * 0.5, -kAbove);
        cairo_line_to(cr, x + w + kAbove * 0.5, -kAbove);
        cairo_line_to(cr, x + w - t.size * 0.5, t.size);
        cairo_line_to(cr, x - 20 - t.size * 0.5, t.size);
        setLinear(cr, 0, 0, 0, t.size, {{0, colour.alpha(t.number("alpha", 0.2))}, {1, colour.alpha(0)}});
        cairo_fill(cr);
    }
    cairo_set_operator(cr, CAIRO_OPERATOR_OVER);
}
const Kind raysKind("rays", rays);

// Recolours what the layer holds so far; things listed later keep their own colours. `to` is the
// alpha at the lower end and follows `alpha` if it isn't given.
void tint(cairo_t* cr, const Thing& t)
{
    Colour top = t.colour("top", 0xFFE0B0), low = t.colour("low", 0x2F2A55);
    cairo_set_operator(cr, CAIRO_OPERATOR_ATOP);
    setLinear(cr, 0, t.y, 0, t.y + t.size,
              {{0, top.alpha(t.number("alpha", 0.2))}, {1, low.alpha(t.number("to", t.number("alpha", 0.2)))}});
    // Paint has no outline and covers the whole surface, whatever the translation. That is why
    // drawLayer must draw this kind once and not three times, or the tint would stack up.
    cairo_paint(cr);
    cairo_set_operator(cr, CAIRO_OPERATOR_OVER);
}
const Kind tintKind("tint", tint);

} // namespace

} // namespace street
