// Animated things. A street shows them as a strip of frames, so each of them must end as it begins.
#include "Thing.h"

#include <cmath>

namespace street
{

namespace
{

double wave(double turns) { return std::sin(2 * M_PI * turns); }

// The progress of one of several things that follow each other. After each pass of the strip it is where the next one
// was.
double chain(int one, int all, double time) { return (one + std::fmod(time, 1)) / all; }

// Petals that the wind carries from a tree, in an area `h` high.
void petals(cairo_t* cr, const Thing& t)
{
    constexpr int kChains = 4, kPetals = 6;
    Random random = t.random();
    Colour colour = t.colour("colour", 0xFFD6E0);
    double h = t.number("h", 200);
    for (int i = 0; i < kChains * kPetals; i++) {
        if (i % kPetals == 0) random();
        Random own = random;
        double begin = own(), fall = chain(i % kPetals, kPetals, begin + t.time), size = own(2.4, 4.2);
        double place = (i / kPetals + own(0, 0.8)) / kChains * 0.5 - 0.42;
        double x = t.x + t.size * (place + 0.06 * wave(begin + fall * 2) + 0.34 * fall);
        cairo_save(cr);
        cairo_translate(cr, x, t.y - h + 6 + (h - 12) * fall);
        cairo_rotate(cr, 2 * M_PI * (begin + fall * 3));
        ellipse(cr, 0, 0, size, size * 0.55);
        cairo_restore(cr);
        fill(cr, mix(colour, 0xFFFFFF, begin * 0.4).alpha(0.95 * std::min(1., 5 * std::sin(M_PI * fall))));
    }
}
const Kind petalsKind("petals", petals);

// Steam over a kitchen, smoke over a roof.
void steam(cairo_t* cr, const Thing& t)
{
    constexpr int kPuffs = 5;
    Colour colour = t.colour("colour", 0xFFFFFF);
    double h = t.number("h", 90);
    for (int i = 0; i < kPuffs; i++) {
        double way = chain(i, kPuffs, t.time), r = t.size * (0.12 + 0.2 * way);
        double x = t.x + t.size * 0.12 * wave(way * 1.2), y = t.y - r - (h - 2 * r) * way;
        setRadial(cr, x, y, r, {{0, colour.alpha(0.5 * std::sin(M_PI * way))}, {1, colour.alpha(0)}});
        cairo_arc(cr, x, y, r, 0, 2 * M_PI);
        cairo_fill(cr);
    }
}
const Kind steamKind("steam", steam);

void butterfly(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xFFD860);
    double h = t.number("h", 50), wing = 5.5 * (0.35 + 0.65 * std::abs(wave(t.time * 2)));
    double x = t.x + t.size * 0.36 * wave(t.time), y = t.y - h / 2 + h * 0.28 * wave(t.time * 2 + 0.1);
    for (int side : {-1, 1}) {
        ellipse(cr, x + side * wing * 0.8, y - 2, wing * 0.8, 4.2);
        fill(cr, colour);
        ellipse(cr, x + side * wing * 0.6, y + 2.6, wing * 0.6, 3);
        fill(cr, mix(colour, 0xE0703A, 0.5));
    }
    line(cr, {{x, y - 3}, {x, y + 4}}, 1.6, kInk);
}
const Kind butterflyKind("butterfly", butterfly);

// Light on the water.
void glints(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0xFFFFFF);
    double h = t.number("h", 40);
    for (int i = 0; i < int(t.size / 14); i++) {
        double shine = std::max(0., wave(random() + t.time)), x = t.x + t.size * random(-0.44, 0.44);
        ellipse(cr, x, t.y - h * random(0.1, 0.9), 3 + 6 * shine, 1.2);
        fill(cr, colour.alpha(0.9 * shine));
    }
}
const Kind glintsKind("glints", glints);

// Small lights that wander through the evening.
void fireflies(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0xFFF09A);
    double h = t.number("h", 90);
    for (int i = 0; i < int(t.size / 18); i++) {
        double begin = random(), x = t.x + t.size * (random(-0.38, 0.38) + 0.05 * wave(begin + t.time));
        double y = t.y - h * (random(0.2, 0.8) + 0.1 * wave(begin * 3 + t.time)),
               light = 0.55 + 0.45 * wave(begin * 5 + t.time);
        setRadial(cr, x, y, 7, {{0, colour.alpha(light)}, {0.3, colour.alpha(0.5 * light)}, {1, colour.alpha(0)}});
        cairo_arc(cr, x, y, 7, 0, 2 * M_PI);
        cairo_fill(cr);
    }
}
const Kind firefliesKind("fireflies", fireflies);

} // namespace

} // namespace street
