// The ground, and things that lie on it.
#include "Thing.h"

#include <algorithm>
#include <cmath>

namespace street
{

namespace
{

// Slabs that grow towards the viewer; boards when they are `wide`.
void paving(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0xCFC0A0);
    // The strip reaches from `from` to `to` and from t.y down to `bottom`, whatever the size of
    // the slabs.
    double from = t.number("from", 0), to = t.number("to", 2048), bottom = t.number("bottom", 560);
    cairo_rectangle(cr, from, t.y, to - from, bottom - t.y);
    // This dark ground stays visible as the joints, because the slabs on top of it are drawn a
    // little smaller than their places.
    fill(cr, mix(colour, kShadow, 0.45));
    double y = t.y + 2, h = t.size;
    // The row moves down by the old height before the height grows. With a size of 10, rows begin
    // 2, 12 and 25.2 below t.y. The size must be positive, or y would never reach `bottom`.
    for (; y < bottom; y += h, h *= 1.32) {
        double wide = h * t.number("wide", 3.1), depth = (y - t.y) / (bottom - t.y);
        // A row begins up to one slab before `from`, so that the joints of neighbouring rows don't
        // line up. The overhang is cut off by max and min below.
        for (double x = from - random(0, wide); x < to;) {
            double w = wide * random(0.7, 1.3), left = std::max(x, from) + 1, right = std::min(x + w, to) - 1;
            // Slivers at the two ends are left out, but x still moves on, so the loop ends.
            if (right - left > 3) {
                // `depth` goes from about 0 in the first row to nearly 1 in the last, which makes
                // the near slabs slightly darker.
                Colour own = mix(mix(colour, kShadow, depth * 0.2), random() < 0.5 ? kWarm : kShadow, random(0, 0.16));
                roundRect(cr, left, y + 1, right - left, h - 2, std::min(4., h * 0.2));
                setLinear(cr, 0, y, 0, y + h, {{0, mix(own, kWarm, 0.28)}, {0.2, own}, {1, mix(own, kShadow, 0.12)}});
                cairo_fill(cr);
                if (random() < 0.16) { // a crooked crack from one edge
                    double cx = left + w * random(0.15, 0.8), side = random() < 0.5 ? -1 : 1;
                    double cy = side > 0 ? y + 1.5 : y + h - 1.5;
                    // The thickness takes the values 1.1, 0.85, 0.6 and 0.35, so a crack has four
                    // pieces that get thinner. Each piece starts where the one before it ended,
                    // and `side` keeps them going away from the edge where the crack began.
                    for (double thick = 1.1; thick > 0.3; thick -= 0.25) {
                        double nx = cx + random(-1, 1) * h * 0.22, ny = cy + side * h * random(0.06, 0.16);
                        line(cr, {{cx, cy}, {nx, ny}}, thick, mix(own, kShadow, 0.4).alpha(0.55));
                        cx = nx, cy = ny;
                    }
                }
            }
            x += w;
        }
    }
}
const Kind pavingKind("paving", paving);

// The shadow that a house or, with `dapple`, a tree throws towards the viewer. It covers only what was drawn before.
void shade(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    // `lean` is a share of the height: with the defaults, the far edge of a shadow 90 high lies 72
    // to the right.
    double h = t.number("h", 90), lean = t.number("lean", 0.8) * h, alpha = t.number("alpha", 0.3);
    // With this operator, cairo paints where there is already something and leaves transparent
    // places transparent.
    cairo_set_operator(cr, CAIRO_OPERATOR_ATOP);
    if (t.number("dapple", 0) > 0) {
        for (int i = 0; i < 46; i++) {
            // The square root spreads the spots evenly over the oval. Without it they would crowd
            // in the middle.
            double a = random(0, 2 * M_PI), r = std::sqrt(random());
            ellipse(cr, t.x + std::cos(a) * r * t.size * 0.5, t.y + h * 0.5 + std::sin(a) * r * h * 0.45, random(12, 34), random(4, 9));
        }
        fill(cr, kShadow.alpha(alpha * 0.6)); // all at once, so that overlaps don't get darker
    } else {
        outline(cr, {{t.x, t.y}, {t.x + t.size, t.y}, {t.x + t.size + lean, t.y + h}, {t.x + lean, t.y + h}});
        setLinear(cr, 0, t.y, 0, t.y + h, {{0, kShadow.alpha(alpha)}, {0.7, kShadow.alpha(alpha * 0.7)}, {1, kShadow.alpha(0)}});
        cairo_fill(cr);
    }
    // The operator is part of cairo's state, so it has to be set back, or whatever is drawn next
    // would be cut to the existing picture as well.
    cairo_set_operator(cr, CAIRO_OPERATOR_OVER);
}
const Kind shadeKind("shade", shade);

// Earth with worn patches, pebbles and a grassy rim.
void earth(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    auto around = [&](double x, auto draw) { // draws things that cross one end at the other one, too
        for (double turn : {-t.length, 0., t.length}) draw(x + turn);
    };
    Colour colour = t.colour("colour", 0xB89A6C), rim = t.colour("grass", 0x7FA850);
    cairo_rectangle(cr, 0, t.y, 4096, 700 - t.y);
    // The gradient ends at 560 although the rectangle goes on to 700; by default cairo continues
    // with the last colour.
    setLinear(cr, 0, t.y, 0, 560,
              {{0, rim},
               {0.1, mix(rim, colour, 0.4)},
               {0.22, colour},
               {0.7, mix(colour, kShadow, 0.12)},
               {0.86, mix(rim, colour, 0.5)},
               {1, mix(rim, kShadow, 0.35)}});
    cairo_fill(cr);
    for (int i = 0; i < 260; i++) {
        // The exponent moves more of the patches towards the far edge. `near` goes from about 0.15
        // there to 1.15 and makes close patches larger.
        double y = t.y + 22 + std::pow(random(), 1.3) * 150, near = (y - t.y) / 150;
        double x = random(0, t.length), half = random(20, 90) * (0.4 + near), high = random(2, 5) * (0.4 + near);
        Colour patch = mix(colour, random() < 0.5 ? kWarm : kShadow, 0.5).alpha(0.16);
        // With a length of 1000, a patch at 10 that is 40 wide to each side is also drawn at 1010,
        // so the part lost at the left end appears at the right one.
        around(x, [&](double x) { ellipse(cr, x, y, half, high), fill(cr, patch); });
    }
    for (int i = 0; i < 150; i++) {
        // Pebbles grow towards the viewer: 100 below the edge, the radius is between 2.7 and 5.1.
        // Each gets a shadow, a body and a light spot, in this order.
        double y = t.y + 18 + random(0, 160), r = 1.2 + (y - t.y) * 0.03 * random(0.5, 1.3), x = random(0, t.length);
        ellipse(cr, x + 1, y + r * 0.5, r * 1.6, r * 0.8);
        fill(cr, kShadow.alpha(0.35));
        ellipse(cr, x, y, r * 1.4, r);
        fill(cr, mix(0xC8C4BC, kShadow, random(0, 0.4)));
        ellipse(cr, x - r * 0.3, y - r * 0.3, r * 0.7, r * 0.4);
        fill(cr, kWarm.alpha(0.5));
    }
}
const Kind earthKind("earth", earth);

// The outline is an uneven half circle that stands on t.y, with t.x in its middle.
void rock(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0x9A9CA4);
    groundShadow(cr, t.x, t.y, t.size * 0.62);
    double r = t.size * 0.5;
    std::vector<std::pair<double, double>> rim;
    for (int i = 0; i <= 8; i++) {
        // The angles go from the left foot over the top to the right foot, because y grows
        // downwards. Point 4 is the top; points 0 and 8 stay on the ground, as their sine is 0.
        double angle = M_PI + i * M_PI / 8;
        rim.push_back({t.x + std::cos(angle) * r * random(0.9, 1.1), t.y + std::sin(angle) * r * random(0.7, 1)});
    }
    // Without a current point, the first cairo_line_to acts as a cairo_move_to.
    for (auto [x, y] : rim) cairo_line_to(cr, x, y);
    cairo_close_path(cr);
    setLinear(cr, t.x - r, t.y - r, t.x + r, t.y,
              {{0, mix(colour, kWarm, 0.45)}, {0.5, colour}, {1, mix(colour, kShadow, 0.6)}});
    cairo_fill_preserve(cr);
    stroke(cr, mix(colour, kInk, 0.65), 1.6);
    // The bright face uses rim points 1 to 3, at the upper left, so it fits the outline however
    // uneven that is.
    cairo_move_to(cr, rim[3].first, rim[3].second);
    cairo_line_to(cr, t.x - r * 0.1, t.y - r * 0.35);
    cairo_line_to(cr, rim[1].first, rim[1].second);
    cairo_line_to(cr, rim[2].first, rim[2].second);
    fill(cr, kWarm.alpha(0.25));
    for (int i = 0; i < 7; i++) {
        ellipse(cr, t.x + random(-0.7, 0.5) * r, t.y - random(0.3, 0.8) * r, random(3, 8), random(2, 3.4));
        fill(cr, Colour(0x7FA850, 0.5));
    }
}
const Kind rockKind("rock", rock);

// `w` is half the width of the shaft. A size of 100 gives a shaft 32 wide on a base 41.6 wide.
void pillar(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    double w = t.size * 0.16, h = t.size * t.number("h", 1);
    Colour stone = t.colour("colour", 0xB0AFA8);
    groundShadow(cr, t.x, t.y, w * 2);
    box(cr, t.x - w * 1.3, t.y - 14, w * 2.6, 14, mix(stone, kWarm, 0.3), mix(stone, kShadow, 0.4));
    cairo_move_to(cr, t.x - w, t.y - 14);
    // The broken top: adding to y lowers a corner, so the second one is the only one that can rise
    // above `h`.
    cairo_line_to(cr, t.x - w, t.y - h + random(0, 18));
    cairo_line_to(cr, t.x - w * 0.2, t.y - h - random(0, 12));
    cairo_line_to(cr, t.x + w * 0.4, t.y - h + random(4, 20));
    cairo_line_to(cr, t.x + w, t.y - h + random(0, 10));
    cairo_line_to(cr, t.x + w, t.y - 14);
    cairo_close_path(cr);
    setLinear(cr, t.x - w, 0, t.x + w, 0, {{0, mix(stone, kWarm, 0.4)}, {0.5, stone}, {1, mix(stone, kShadow, 0.55)}});
    cairo_fill_preserve(cr);
    stroke(cr, mix(stone, kInk, 0.65), 1.6);
    // The grooves end 26 below the full height, and the top is broken off by less than that, so
    // they don't stick out.
    for (double x : {-0.5, 0., 0.5})
        line(cr, {{t.x + x * w, t.y - 18}, {t.x + x * w, t.y - h + 26}}, 1.6, mix(stone, kShadow, 0.4).alpha(0.6));
    for (int i = 0; i < 9; i++) {
        ellipse(cr, t.x + random(-1, 0.8) * w, t.y - random(0.1, 0.9) * h, random(3, 8), random(2, 4));
        fill(cr, Colour(0x7FA850, 0.55));
    }
}
const Kind pillarKind("pillar", pillar);

void crystal(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0x6FE0FF);
    setRadial(cr, t.x, t.y - t.size * 0.4, t.size, {{0, colour.alpha(0.4)}, {1, colour.alpha(0)}});
    cairo_arc(cr, t.x, t.y - t.size * 0.4, t.size, 0, 2 * M_PI);
    cairo_fill(cr);
    // From the outside to the middle, so that the tallest one, in front, covers the feet of the
    // others. The heights are 0.48, 0.74 and 1 times the size.
    for (int i : {-2, 2, -1, 1, 0}) {
        double w = t.size * 0.13, h = t.size * (1 - std::abs(i) * 0.26);
        cairo_save(cr);
        cairo_translate(cr, t.x + i * t.size * 0.14, t.y);
        // The origin is now the foot of this crystal, so it turns around its foot and those on the
        // right lean to the right.
        cairo_rotate(cr, i * 0.24);
        outline(cr, {{-w, 0}, {-w, -h * 0.75}, {0, -h}, {w, -h * 0.72}, {w, 0}});
        setLinear(cr, -w, 0, w, 0, {{0, mix(colour, 0xFFFFFF, 0.6)}, {0.5, colour}, {1, mix(colour, kShadow, 0.5)}});
        cairo_fill_preserve(cr);
        stroke(cr, mix(colour, kInk, 0.6), 1.4);
        outline(cr, {{-w * 0.7, -2}, {-w * 0.7, -h * 0.72}, {0, -h * 0.94}, {-w * 0.1, -2}});
        fill(cr, Colour(0xFFFFFF, 0.35));
        cairo_restore(cr);
    }
}
const Kind crystalKind("crystal", crystal);

} // namespace

} // namespace street
