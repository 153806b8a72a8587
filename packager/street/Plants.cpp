// Trees, bushes, bamboo, grass.
#include "Thing.h"

#include <algorithm>
#include <cmath>

namespace street
{

namespace
{

// Rounded masses of leaves: dark below, light dabs towards the sun.
void foliage(cairo_t* cr, Random random, double x, double y, double rx, double ry, Colour colour, int masses = 9)
{
    // Centre and radius of one rounded mass.
    struct Mass {
        double x, y, r;
    };
    std::vector<Mass> all;
    for (int i = 0; i < masses; i++) {
        // Steps of 2.4 are close to the golden angle, so the masses don't form rows, and the
        // square root spreads them evenly. With nine, the distance goes from 0.17 to 0.7 of the
        // crown's radius.
        double angle = i * 2.4, far = std::sqrt((i + 0.5) / masses) * 0.72;
        all.push_back(
            {x + std::cos(angle) * far * rx, y + std::sin(angle) * far * ry, std::min(rx, ry) * random(0.42, 0.58)});
    }
    // Draws one mass with a jagged edge: the radius alternates between 0.93 and 1.04. Point 22
    // falls on point 0 and both are even, so the shape closes smoothly. `dx` and `dy` are in radii
    // of the mass.
    auto leaves = [&](const Mass& m, double scale, double dx, double dy, Colour c) {
        for (int i = 0; i <= 22; i++) {
            double angle = i * 2 * M_PI / 22, r = m.r * scale * (i % 2 ? 1.04 : 0.93);
            cairo_line_to(cr, m.x + dx * m.r + std::cos(angle) * r, m.y + dy * m.r + std::sin(angle) * r);
        }
        cairo_close_path(cr);
        fill(cr, c);
    };
    // The dark outlines of all masses come before any body. The bodies then hide the inner parts,
    // and a line remains around the whole crown.
    for (auto& m : all) leaves(m, 1.09, 0, 0.03, mix(colour, kInk, 0.5));
    for (auto& m : all) leaves(m, 1, 0, 0, mix(colour, kShadow, 0.32));
    // Lower masses first, so that the upper ones overlap them with their bright sides.
    std::sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.y > b.y; });
    for (auto& m : all) {
        // The three layers get smaller and brighter and move to the upper left, which is where the
        // light comes from.
        leaves(m, 0.86, -0.08, -0.12, mix(colour, kShadow, 0.1));
        leaves(m, 0.62, -0.2, -0.28, mix(colour, kWarm, 0.16));
        leaves(m, 0.32, -0.34, -0.42, mix(colour, kWarm, 0.36));
    }
    for (int i = 0; i < masses * 5; i++) {
        const Mass& m = all[size_t(random(0, double(masses)))];
        // Loose leaves stay within 0.95 of the radius, so they don't float outside their mass.
        double angle = random(0, 2 * M_PI), far = m.r * random(0.2, 0.95);
        ellipse(cr, m.x + std::cos(angle) * far, m.y + std::sin(angle) * far, 2.6, 1.6);
        fill(cr, mix(colour, random() < 0.5 ? kWarm : kShadow, 0.45).alpha(0.7));
    }
}

// x and y are the middle of the foot. A width of 10 makes 22 at the foot and 7 at the top. `lean`
// moves the top sideways and the foot not at all.
void trunk(cairo_t* cr, double x, double y, double width, double height, Colour wood, double lean = 0)
{
    cairo_move_to(cr, x - width * 1.1, y);
    cairo_curve_to(cr, x - width * 0.4, y - height * 0.15, x - width * 0.45 + lean * 0.4, y - height * 0.6,
                   x - width * 0.35 + lean, y - height);
    cairo_line_to(cr, x + width * 0.35 + lean, y - height);
    cairo_curve_to(cr, x + width * 0.5 + lean * 0.4, y - height * 0.6, x + width * 0.45, y - height * 0.15,
                   x + width * 1.1, y);
    cairo_close_path(cr);
    setLinear(cr, x - width, 0, x + width, 0, {{0, mix(wood, kWarm, 0.25)}, {0.5, wood}, {1, mix(wood, kShadow, 0.5)}});
    cairo_fill_preserve(cr);
    stroke(cr, mix(wood, kInk, 0.7), 1.6);
    // The lines in the bark follow the shape: they come closer together towards the top and take
    // over a growing share of the lean.
    for (int i = -1; i <= 1; i++)
        line(cr,
             {{x + i * width * 0.24, y - height * 0.08},
              {x + i * width * 0.15 + lean * 0.3, y - height * 0.45},
              {x + i * width * 0.13 + lean * 0.7, y - height * 0.8}},
             1.1, mix(wood, kInk, 0.4).alpha(0.6));
}

void tree(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour wood = t.colour("wood", 0x7A5238);
    groundShadow(cr, t.x + 6, t.y, t.size * 0.36);
    trunk(cr, t.x, t.y, t.size * 0.075, t.size * 0.62, wood, random(-8, 8));
    // The trunk ends at 0.62 of the size, and the crown around 0.72 is drawn over it and hides its
    // top.
    foliage(cr, random, t.x, t.y - t.size * 0.72, t.size * 0.42, t.size * 0.32, t.colour("colour", 0x6FAE52));
}
const Kind treeKind("tree", tree);

// The crown's centre is so low that part of it would lie below the ground.
void bush(cairo_t* cr, const Thing& t)
{
    groundShadow(cr, t.x, t.y, t.size * 0.5);
    cairo_save(cr);
    // The clip ends at t.y and gives the bush a flat foot. The shadow is drawn before, as it also
    // needs the space below that line.
    cairo_rectangle(cr, t.x - t.size, t.y - t.size, t.size * 2, t.size);
    cairo_clip(cr);
    foliage(cr, t.random(), t.x, t.y - t.size * 0.16, t.size * 0.55, t.size * 0.3, t.colour("colour", 0x6AA84E), 7);
    cairo_restore(cr);
}
const Kind bushKind("bush", bush);

void willow(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour leaf = t.colour("colour", 0x9CC85A);
    groundShadow(cr, t.x, t.y, t.size * 0.36);
    // The trunk leans by a tenth of the size, which brings its top under the middle of the crown.
    trunk(cr, t.x, t.y, t.size * 0.07, t.size * 0.8, t.colour("wood", 0x7A5A40), t.size * 0.1);
    for (int depth = 0; depth < 3; depth++)
        for (int i = 0; i < 34; i++) {
            double along = random(-1, 1), x = t.x + t.size * (0.1 + along * 0.5);
            // The twigs bend over along a parabola, 0.98 of the size high in the middle and 0.76
            // at the sides.
            double y = t.y - t.size * (0.98 - along * along * 0.22), length = t.size * random(0.35, 0.68);
            double sway = random(2, 9) + along * 12;
            // The twigs start close together near the top of the trunk and spread out from there.
            cairo_move_to(cr, t.x + t.size * (0.1 + along * 0.2), t.y - t.size * 0.86);
            cairo_curve_to(cr, x - along * 10, y - 12, x + sway, y, x + sway, y + length);
            stroke(cr, mix(leaf, depth == 0 ? kShadow : kWarm, depth == 0 ? 0.42 : 0.14 * depth).alpha(0.9),
                   3.6 - depth * 0.9);
        }
}
const Kind willowKind("willow", willow);

// Lays the path of one leaf from its foot at x, y; the caller must fill it. Angle 0 points to the
// right and -M_PI / 2 up.
void blade(cairo_t* cr, double x, double y, double angle, double length, double width)
{
    cairo_save(cr);
    cairo_translate(cr, x, y);
    cairo_rotate(cr, angle);
    cairo_move_to(cr, 0, 0);
    cairo_curve_to(cr, length * 0.3, -width, length * 0.6, -width * 0.7, length, 0);
    cairo_curve_to(cr, length * 0.6, width * 0.5, length * 0.3, width * 0.6, 0, 0);
    // Cairo transforms points when they are added and doesn't keep the path in the saved state, so
    // the leaf stays where it is after this.
    cairo_restore(cr);
}

// The stalks are drawn one after the other with their leaves, so later ones cover earlier ones.
void bamboo(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0x7FB85A);
    int stalks = int(t.number("count", 5));
    for (int i = 0; i < stalks; i++) {
        double x = t.x + (i - stalks / 2.0) * t.size * 0.085 + random(-5, 5), w = random(4, 7) * t.size / 300;
        double lean = random(-14, 14), height = t.size * random(0.86, 1.12);
        Colour own = mix(colour, random() < 0.5 ? kShadow : kWarm, random(0, 0.3));
        cairo_move_to(cr, x - w, t.y);
        // Both sides meet in one point at the top, moved by the lean.
        cairo_curve_to(cr, x - w, t.y - height * 0.5, x - w + lean * 0.4, t.y - height * 0.7, x + lean, t.y - height);
        cairo_curve_to(cr, x + w + lean * 0.4, t.y - height * 0.7, x + w, t.y - height * 0.5, x + w, t.y);
        setLinear(cr, x - w, 0, x + w, 0, {{0, mix(own, kWarm, 0.4)}, {0.5, own}, {1, mix(own, kShadow, 0.5)}});
        cairo_fill(cr);
        for (double y = 26; y < height * 0.9; y += t.size * 0.1) {
            // Moves a joint sideways with the bent stalk: halfway up by about 0.22 of the lean,
            // near the top by almost as much as the tip.
            double shift = lean * std::pow(y / height, 2.2);
            line(cr, {{x - w + shift, t.y - y}, {x + w + shift, t.y - y}}, 2, mix(own, kInk, 0.45).alpha(0.8));
            line(cr, {{x - w + shift, t.y - y - 2}, {x + w * 0.6 + shift, t.y - y - 2}}, 1, kWarm.alpha(0.5));
            // The lower stalk has joints but no leaves.
            if (y < height * 0.4) continue;
            for (int leaf = 0; leaf < 5; leaf++) {
                // M_PI / 2 points down, so leaves hang to the right or left, from steep to almost
                // level.
                double side = random() < 0.5 ? -1 : 1, angle = M_PI / 2 - side * random(0.5, 1.5);
                blade(cr, x + shift + side * random(2, 16), t.y - y + random(-8, 8), angle, t.size * random(0.07, 0.13),
                      3.4);
                fill(cr, mix(colour, random() < 0.5 ? kShadow : kWarm, random(0.05, 0.35)));
            }
        }
    }
}
const Kind bambooKind("bamboo", bamboo);

// An old giant: its crown is above the picture.
void giant(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour wood = t.colour("wood", 0x6A4C3C), leaf = t.colour("colour", 0x5E9448);
    groundShadow(cr, t.x, t.y + 4, t.size * 0.7);
    for (int side : {-1, 1})
        for (int i = 0; i < 3; i++) {
            cairo_save(cr);
            cairo_translate(cr, t.x + side * t.size * 0.1, t.y);
            // The roots are described for the right side, and a scale of -1 mirrors them to the
            // left.
            cairo_scale(cr, side, 1);
            double far = t.size * (0.3 + i * 0.12);
            cairo_move_to(cr, 0, -t.size * 0.4);
            cairo_curve_to(cr, far * 0.3, -t.size * 0.12, far * 0.6, -12, far, 4 + i * 2);
            cairo_curve_to(cr, far * 0.6, 6, far * 0.3, 2, 0, 2);
            cairo_close_path(cr);
            // The path stays, but the outline is drawn without the mirroring.
            cairo_restore(cr);
            setColour(cr, mix(wood, side < 0 ? kWarm : kShadow, 0.1 + 0.08 * i));
            cairo_fill_preserve(cr);
            stroke(cr, mix(wood, kInk, 0.6), 1.4);
        }
    // The trunk comes after the roots and hides where they begin.
    trunk(cr, t.x, t.y, t.size * 0.26, t.size * 1.7, wood, random(-20, 20));
    ellipse(cr, t.x - t.size * 0.03, t.y - t.size * 0.56, t.size * 0.06, t.size * 0.09);
    fill(cr, mix(wood, kInk, 0.8));
    for (int i = 0; i < 26; i++) { // moss
        // Moss grows from the left edge to just past the middle, up to 0.6 of the size.
        double up = random(0, t.size * 0.6), x = t.x + random(-0.2, 0.05) * t.size;
        ellipse(cr, x, t.y - up, random(3, 9), random(2, 5));
        fill(cr, mix(leaf, kWarm, random(0, 0.3)).alpha(0.5));
    }
    // Five crowns side by side. The middle one is the lowest, at 1.22 times the size, and the
    // outer ones are at 1.42.
    for (int i = -2; i <= 2; i++)
        foliage(cr, random, t.x + i * t.size * 0.34, t.y - t.size * (1.22 + 0.1 * std::abs(i)), t.size * 0.34,
                t.size * 0.24, leaf, 8);
    for (int i = 0; i < 9; i++) { // creepers
        double x = t.x + random(-0.8, 0.8) * t.size, top = t.y - t.size * 1.15, length = t.size * random(0.2, 0.5);
        line(cr, {{x, top}, {x + 3, top + length * 0.5}, {x, top + length}}, 2, mix(leaf, kShadow, 0.4));
        for (double y = 8; y < length; y += 11) {
            // y goes 8, 19, 30 and so on. The step is odd, so leaves alternate between the two
            // sides.
            ellipse(cr, x + (int(y) % 2 ? 4 : -3), top + y, 4, 2.4);
            fill(cr, mix(leaf, kWarm, random(0, 0.3)));
        }
    }
}
const Kind giantKind("giant", giant);

// Tufts along the whole layer, or between `from` and `to`; `flowers` is the number of flowers among them.
void grass(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0x6FA84A);
    double from = t.number("from", 0), to = t.number("to", 2048), every = t.number("every", 5);
    // By default the blades are 2.5 to 7.5 apart. `every` must be positive, or the loop wouldn't
    // get to the end.
    for (double x = from; x < to; x += random(0.5, 1.5) * every) {
        double h = t.size * random(0.45, 1);
        // The feet are up to 3 lower than t.y, so that they don't form a straight line. Short
        // blades keep a width of 1.6 to stay visible.
        blade(cr, x, t.y + random(0, 3), -M_PI / 2 + random(-0.5, 0.5), h, std::max(1.6, h * 0.09));
        fill(cr, mix(colour, random() < 0.5 ? kShadow : kWarm, random(0, 0.38)));
    }
    constexpr Colour blooms[] = {0xFF9AB8, 0xFFF2B0, 0xC8A0FF, 0xFFFFFF, 0xFFB04A};
    // Flowers come after the blades and are in front of them.
    for (int i = int(t.number("flowers", 0)); i > 0; i--) {
        double x = random(from, to), y = t.y - t.size * random(0.5, 0.95), r = t.size * 0.07 + 1.2;
        line(cr, {{x, t.y}, {x + 1, y}}, 1.4, mix(colour, kShadow, 0.3));
        // The limit of 4.99 keeps the index within the five colours even if the limit itself is
        // drawn.
        Colour bloom = blooms[size_t(random(0, 4.99))];
        // 1.26 is about a fifth of a full turn, so five petals go once around.
        for (int petal = 0; petal < 5; petal++) {
            cairo_arc(cr, x + std::cos(petal * 1.26) * r, y + std::sin(petal * 1.26) * r, r * 0.8, 0, 2 * M_PI);
            fill(cr, bloom);
        }
        cairo_arc(cr, x, y, r * 0.7, 0, 2 * M_PI);
        fill(cr, 0xF0B030);
    }
}
const Kind grassKind("grass", grass);

// Stalks with brown heads, from x to `to`.
void reeds(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0x7FA85A);
    double to = t.number("to", t.x + 200);
    for (double x = t.x; x < to; x += random(3, 9)) {
        double h = t.size * random(0.5, 1), lean = random(-0.14, 0.14);
        Colour own = mix(colour, random() < 0.5 ? kShadow : kWarm, random(0, 0.35));
        blade(cr, x, t.y, -M_PI / 2 + lean, h, std::max(2., h * 0.05));
        fill(cr, own);
        // About a third of the reeds go on to get a head.
        if (random() > 0.35) continue;
        // For such small angles the sine is close to the angle, so lean * h is about where the
        // leaf's tip is. The stalk follows the leaf and ends slightly above it.
        double top = t.y - h * 1.04, tip = x + lean * h;
        line(cr, {{x, t.y}, {tip, top}}, 1.6, mix(own, kShadow, 0.2));
        // The head continues in the direction of the stalk for another 14.
        line(cr, {{tip, top}, {tip + lean * 14, top - 14}}, 5, 0x8A5A3A);
    }
}
const Kind reedsKind("reeds", reeds);

} // namespace

} // namespace street
