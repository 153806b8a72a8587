#include "Atlas.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <sstream>

// Streets in four depths. A street file names what stands where:
//   layer far|middle|ground|front WIDTH HEIGHT TOP   the following things lie in it, later ones in front
//   THING X Y SIZE [name=value]...                   Y is the foot of a thing; see kThings for names
// The far layer hardly moves with the camera, the front one runs ahead of it. Actors stand at y 405 of the ground.
namespace
{

constexpr double pi = std::numbers::pi;

struct Random {
    unsigned seed;
    double operator()(double from = 0, double to = 1)
    {
        seed = seed * 1664525u + 1013904223u;
        return from + (to - from) * (seed >> 8) / 16777216.0;
    }
};

struct Thing {
    std::string kind;
    double x = 0, y = 0, size = 100;
    std::map<std::string, std::string> values;

    double number(const char* name, double otherwise) const
    {
        auto found = values.find(name);
        return found == values.end() ? otherwise : std::stod(found->second);
    }
    Colour colour(const char* name, unsigned otherwise) const
    {
        auto found = values.find(name);
        return Colour(found == values.end() ? otherwise : unsigned(std::stoul(found->second, nullptr, 16)));
    }
    std::string text(const char* name) const
    {
        auto found = values.find(name);
        return found == values.end() ? "" : found->second;
    }
    Random random() const { return {unsigned(x * 7 + y * 13 + size) * 2654435761u + unsigned(number("seed", 1))}; }
};

struct Layer {
    int depth, width, height, top;
    std::vector<Thing> things;
};

constexpr Colour kInk = 0x2A2030, kWarm = 0xFFF2CC, kShadow = 0x2F2A55;

void ellipse(cairo_t* cr, double x, double y, double rx, double ry)
{
    cairo_save(cr);
    cairo_translate(cr, x, y);
    cairo_scale(cr, std::max(rx, 0.01), std::max(ry, 0.01));
    cairo_arc(cr, 0, 0, 1, 0, 2 * pi);
    cairo_restore(cr);
}

void groundShadow(cairo_t* cr, double x, double y, double half)
{
    for (double r : {1.0, 0.8, 0.6}) {
        ellipse(cr, x, y, half * r, half * 0.1 * r + 3);
        fill(cr, kShadow.alpha(0.12));
    }
}

void line(cairo_t* cr, std::initializer_list<std::pair<double, double>> points, double width, Colour colour)
{
    cairo_new_path(cr);
    for (auto [x, y] : points) cairo_line_to(cr, x, y);
    setColour(cr, colour);
    cairo_set_line_width(cr, width);
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(cr, CAIRO_LINE_JOIN_ROUND);
    cairo_stroke(cr);
}

void box(cairo_t* cr, double x, double y, double w, double h, Colour high, Colour low, bool rim = true)
{
    cairo_rectangle(cr, x, y, w, h);
    setLinear(cr, x, y, x, y + h, {{0, high}, {1, low}});
    if (!rim) return cairo_fill(cr);
    cairo_fill_preserve(cr);
    stroke(cr, mix(low, kInk, 0.6), 1.4);
}

// ---- Far away --------------------------------------------------------------------------------------

// y is the horizon; colours `top` and `low`.
void sky(cairo_t* cr, const Thing& t)
{
    Colour top = t.colour("top", 0x5FB0EA), low = t.colour("low", 0xFFF0D0);
    cairo_rectangle(cr, 0, 0, 4096, t.y);
    setLinear(cr, 0, 0, 0, t.y, {{0, top}, {0.65, mix(top, low, 0.6)}, {1, low}});
    cairo_fill(cr);
}

void sun(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xFFF6D0);
    for (double r : {3.6, 2.2, 1.4}) {
        setRadial(cr, t.x, t.y, t.size * r, {{0, colour.alpha(0.4)}, {1, colour.alpha(0)}});
        cairo_arc(cr, t.x, t.y, t.size * r, 0, 2 * pi);
        cairo_fill(cr);
    }
    cairo_arc(cr, t.x, t.y, t.size * 0.6, 0, 2 * pi);
    fill(cr, mix(colour, 0xFFFFFF, 0.5));
}

void cloud(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour light = t.colour("colour", 0xFFFFFF), low = mix(light, t.colour("low", 0x9FC0E8), 0.55);
    for (int pass = 0; pass < 2; pass++) {
        Random same = random;
        for (int i = 0; i < 9; i++) {
            double along = (i - 4) / 4.0, r = t.size * same(0.16, 0.26) * (1.15 - along * along * 0.7);
            double x = t.x + along * t.size * 0.8, y = t.y - r * 0.6 - same(0, 0.08) * t.size;
            setLinear(cr, 0, t.y - t.size * 0.4, 0, t.y + t.size * 0.12,
                      {{0, pass ? light : low.alpha(0.9)}, {1, pass ? light.alpha(0.2) : low.alpha(0.1)}});
            cairo_arc(cr, x - pass * r * 0.14, y - pass * r * 0.16, r * (pass ? 0.86 : 1), 0, 2 * pi);
            cairo_fill(cr);
        }
    }
}

// A ridge from edge to edge that fades into mist at its foot; `steep` makes peaks of it, `period` lets it join itself.
void mountains(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0x7FA8C8), mist = t.colour("mist", 0xF4F0E4);
    double steep = t.number("steep", 1), period = t.number("period", 1600), seed = t.number("seed", 1) + t.x;
    auto height = [&](double x) {
        constexpr double waves[][2] = {{4, 1}, {7, 0.8}, {13, 0.4}, {29, 0.14}, {53, 0.06}};
        double turn = x / period * 2 * pi, sum = 0, all = 0;
        for (auto [often, strong] : waves) {
            sum += strong * std::pow(0.5 + 0.5 * std::sin(turn * often + seed * (often + 1.3)), steep);
            all += strong;
        }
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
        if (next - here < 0.8) continue;
        cairo_move_to(cr, x, t.y - here);
        cairo_line_to(cr, x + 4.4, t.y - next);
        cairo_line_to(cr, x + 4.4 + here * 0.08, t.y - next + here * 0.5);
        cairo_line_to(cr, x + here * 0.08, t.y - here + here * 0.5);
        setLinear(cr, 0, t.y - here, 0, t.y - here * 0.5, {{0, kWarm.alpha(0.22)}, {1, kWarm.alpha(0)}});
        cairo_fill(cr);
    }
}

void mist(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xFFFFFF);
    cairo_rectangle(cr, 0, t.y - t.size, 4096, t.size * 2);
    setLinear(cr, 0, t.y - t.size, 0, t.y + t.size,
              {{0, colour.alpha(0)}, {0.5, colour.alpha(t.number("alpha", 0.6))}, {1, colour.alpha(0)}});
    cairo_fill(cr);
}

// ---- Plants ----------------------------------------------------------------------------------------

// Rounded masses of leaves: dark below, light dabs towards the sun.
void foliage(cairo_t* cr, Random random, double x, double y, double rx, double ry, Colour colour, int masses = 9)
{
    struct Mass {
        double x, y, r;
    };
    std::vector<Mass> all;
    for (int i = 0; i < masses; i++) {
        double angle = i * 2.4, far = std::sqrt((i + 0.5) / masses) * 0.72;
        all.push_back(
            {x + std::cos(angle) * far * rx, y + std::sin(angle) * far * ry, std::min(rx, ry) * random(0.42, 0.58)});
    }
    auto leaves = [&](const Mass& m, double scale, double dx, double dy, Colour c) {
        for (int i = 0; i <= 22; i++) {
            double angle = i * 2 * pi / 22, r = m.r * scale * (i % 2 ? 1.04 : 0.93);
            cairo_line_to(cr, m.x + dx * m.r + std::cos(angle) * r, m.y + dy * m.r + std::sin(angle) * r);
        }
        cairo_close_path(cr);
        fill(cr, c);
    };
    for (auto& m : all) leaves(m, 1.09, 0, 0.03, mix(colour, kInk, 0.5));
    for (auto& m : all) leaves(m, 1, 0, 0, mix(colour, kShadow, 0.32));
    std::sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.y > b.y; });
    for (auto& m : all) {
        leaves(m, 0.86, -0.08, -0.12, mix(colour, kShadow, 0.1));
        leaves(m, 0.62, -0.2, -0.28, mix(colour, kWarm, 0.16));
        leaves(m, 0.32, -0.34, -0.42, mix(colour, kWarm, 0.36));
    }
    for (int i = 0; i < masses * 5; i++) {
        const Mass& m = all[size_t(random(0, double(masses)))];
        double angle = random(0, 2 * pi), far = m.r * random(0.2, 0.95);
        ellipse(cr, m.x + std::cos(angle) * far, m.y + std::sin(angle) * far, 2.6, 1.6);
        fill(cr, mix(colour, random() < 0.5 ? kWarm : kShadow, 0.45).alpha(0.7));
    }
}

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
    foliage(cr, random, t.x, t.y - t.size * 0.72, t.size * 0.42, t.size * 0.32, t.colour("colour", 0x6FAE52));
}

void bush(cairo_t* cr, const Thing& t)
{
    groundShadow(cr, t.x, t.y, t.size * 0.5);
    cairo_save(cr);
    cairo_rectangle(cr, t.x - t.size, t.y - t.size, t.size * 2, t.size);
    cairo_clip(cr);
    foliage(cr, t.random(), t.x, t.y - t.size * 0.16, t.size * 0.55, t.size * 0.3, t.colour("colour", 0x6AA84E), 7);
    cairo_restore(cr);
}

void willow(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour leaf = t.colour("colour", 0x9CC85A);
    groundShadow(cr, t.x, t.y, t.size * 0.36);
    trunk(cr, t.x, t.y, t.size * 0.07, t.size * 0.8, t.colour("wood", 0x7A5A40), t.size * 0.1);
    for (int depth = 0; depth < 3; depth++)
        for (int i = 0; i < 34; i++) {
            double along = random(-1, 1), x = t.x + t.size * (0.1 + along * 0.5);
            double y = t.y - t.size * (0.98 - along * along * 0.22), length = t.size * random(0.35, 0.68);
            double sway = random(2, 9) + along * 12;
            cairo_move_to(cr, t.x + t.size * (0.1 + along * 0.2), t.y - t.size * 0.86);
            cairo_curve_to(cr, x - along * 10, y - 12, x + sway, y, x + sway, y + length);
            stroke(cr, mix(leaf, depth == 0 ? kShadow : kWarm, depth == 0 ? 0.42 : 0.14 * depth).alpha(0.9),
                   3.6 - depth * 0.9);
        }
}

void blade(cairo_t* cr, double x, double y, double angle, double length, double width)
{
    cairo_save(cr);
    cairo_translate(cr, x, y);
    cairo_rotate(cr, angle);
    cairo_move_to(cr, 0, 0);
    cairo_curve_to(cr, length * 0.3, -width, length * 0.6, -width * 0.7, length, 0);
    cairo_curve_to(cr, length * 0.6, width * 0.5, length * 0.3, width * 0.6, 0, 0);
    cairo_restore(cr);
}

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
        cairo_curve_to(cr, x - w, t.y - height * 0.5, x - w + lean * 0.4, t.y - height * 0.7, x + lean, t.y - height);
        cairo_curve_to(cr, x + w + lean * 0.4, t.y - height * 0.7, x + w, t.y - height * 0.5, x + w, t.y);
        setLinear(cr, x - w, 0, x + w, 0, {{0, mix(own, kWarm, 0.4)}, {0.5, own}, {1, mix(own, kShadow, 0.5)}});
        cairo_fill(cr);
        for (double y = 26; y < height * 0.9; y += t.size * 0.1) {
            double shift = lean * std::pow(y / height, 2.2);
            line(cr, {{x - w + shift, t.y - y}, {x + w + shift, t.y - y}}, 2, mix(own, kInk, 0.45).alpha(0.8));
            line(cr, {{x - w + shift, t.y - y - 2}, {x + w * 0.6 + shift, t.y - y - 2}}, 1, kWarm.alpha(0.5));
            if (y < height * 0.4) continue;
            for (int leaf = 0; leaf < 5; leaf++) {
                double side = random() < 0.5 ? -1 : 1, angle = pi / 2 - side * random(0.5, 1.5);
                blade(cr, x + shift + side * random(2, 16), t.y - y + random(-8, 8), angle, t.size * random(0.07, 0.13),
                      3.4);
                fill(cr, mix(colour, random() < 0.5 ? kShadow : kWarm, random(0.05, 0.35)));
            }
        }
    }
}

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
            cairo_scale(cr, side, 1);
            double far = t.size * (0.3 + i * 0.12);
            cairo_move_to(cr, 0, -t.size * 0.4);
            cairo_curve_to(cr, far * 0.3, -t.size * 0.12, far * 0.6, -12, far, 4 + i * 2);
            cairo_curve_to(cr, far * 0.6, 6, far * 0.3, 2, 0, 2);
            cairo_close_path(cr);
            cairo_restore(cr);
            setColour(cr, mix(wood, side < 0 ? kWarm : kShadow, 0.1 + 0.08 * i));
            cairo_fill_preserve(cr);
            stroke(cr, mix(wood, kInk, 0.6), 1.4);
        }
    trunk(cr, t.x, t.y, t.size * 0.26, t.size * 1.7, wood, random(-20, 20));
    ellipse(cr, t.x - t.size * 0.03, t.y - t.size * 0.56, t.size * 0.06, t.size * 0.09);
    fill(cr, mix(wood, kInk, 0.8));
    for (int i = 0; i < 26; i++) { // moss
        double up = random(0, t.size * 0.6), x = t.x + random(-0.2, 0.05) * t.size;
        ellipse(cr, x, t.y - up, random(3, 9), random(2, 5));
        fill(cr, mix(leaf, kWarm, random(0, 0.3)).alpha(0.5));
    }
    for (int i = -2; i <= 2; i++)
        foliage(cr, random, t.x + i * t.size * 0.34, t.y - t.size * (1.22 + 0.1 * std::abs(i)), t.size * 0.34,
                t.size * 0.24, leaf, 8);
    for (int i = 0; i < 9; i++) { // creepers
        double x = t.x + random(-0.8, 0.8) * t.size, top = t.y - t.size * 1.15, length = t.size * random(0.2, 0.5);
        line(cr, {{x, top}, {x + 3, top + length * 0.5}, {x, top + length}}, 2, mix(leaf, kShadow, 0.4));
        for (double y = 8; y < length; y += 11) {
            ellipse(cr, x + (int(y) % 2 ? 4 : -3), top + y, 4, 2.4);
            fill(cr, mix(leaf, kWarm, random(0, 0.3)));
        }
    }
}

// Tufts along the whole layer: `from` and `to` limit them, `flowers` counts the bright ones.
void grass(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0x6FA84A);
    double from = t.number("from", 0), to = t.number("to", 2048), every = t.number("every", 5);
    for (double x = from; x < to; x += random(0.5, 1.5) * every) {
        double h = t.size * random(0.45, 1);
        blade(cr, x, t.y + random(0, 3), -pi / 2 + random(-0.5, 0.5), h, std::max(1.6, h * 0.09));
        fill(cr, mix(colour, random() < 0.5 ? kShadow : kWarm, random(0, 0.38)));
    }
    constexpr Colour blooms[] = {0xFF9AB8, 0xFFF2B0, 0xC8A0FF, 0xFFFFFF, 0xFFB04A};
    for (int i = int(t.number("flowers", 0)); i > 0; i--) {
        double x = random(from, to), y = t.y - t.size * random(0.5, 0.95), r = t.size * 0.07 + 1.2;
        line(cr, {{x, t.y}, {x + 1, y}}, 1.4, mix(colour, kShadow, 0.3));
        Colour bloom = blooms[size_t(random(0, 4.99))];
        for (int petal = 0; petal < 5; petal++) {
            cairo_arc(cr, x + std::cos(petal * 1.26) * r, y + std::sin(petal * 1.26) * r, r * 0.8, 0, 2 * pi);
            fill(cr, bloom);
        }
        cairo_arc(cr, x, y, r * 0.7, 0, 2 * pi);
        fill(cr, 0xF0B030);
    }
}

// ---- Ground ----------------------------------------------------------------------------------------

// Slabs that grow towards the viewer; boards when they are `wide`.
void paving(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0xCFC0A0);
    double from = t.number("from", 0), to = t.number("to", 2048), bottom = t.number("bottom", 560);
    cairo_rectangle(cr, from, t.y, to - from, bottom - t.y);
    fill(cr, mix(colour, kShadow, 0.45));
    double y = t.y + 2, h = t.size;
    for (int row = 0; y < bottom; row++, y += h, h *= 1.32) {
        double wide = h * t.number("wide", 3.1), depth = (y - t.y) / (bottom - t.y);
        for (double x = from - random(0, wide); x < to;) {
            double w = wide * random(0.7, 1.3), left = std::max(x, from) + 1, right = std::min(x + w, to) - 1;
            if (right - left > 3) {
                Colour own = mix(mix(colour, kShadow, depth * 0.2), random() < 0.5 ? kWarm : kShadow, random(0, 0.16));
                roundRect(cr, left, y + 1, right - left, h - 2, std::min(4., h * 0.2));
                setLinear(cr, 0, y, 0, y + h, {{0, mix(own, kWarm, 0.28)}, {0.2, own}, {1, mix(own, kShadow, 0.12)}});
                cairo_fill(cr);
                if (random() < 0.16) { // a crack from one edge, a little elsewhere at every step
                    double cx = left + w * random(0.15, 0.8), side = random() < 0.5 ? -1 : 1;
                    double cy = side > 0 ? y + 1.5 : y + h - 1.5;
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

// Earth with worn patches, pebbles and a grassy rim.
void earth(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0xB89A6C), rim = t.colour("grass", 0x7FA850);
    cairo_rectangle(cr, 0, t.y, 4096, 600 - t.y);
    setLinear(cr, 0, t.y, 0, 560,
              {{0, rim},
               {0.1, mix(rim, colour, 0.4)},
               {0.22, colour},
               {0.7, mix(colour, kShadow, 0.12)},
               {0.86, mix(rim, colour, 0.5)},
               {1, mix(rim, kShadow, 0.35)}});
    cairo_fill(cr);
    for (int i = 0; i < 260; i++) {
        double y = t.y + 22 + std::pow(random(), 1.3) * 150, near = (y - t.y) / 150;
        ellipse(cr, random(0, 2048), y, random(20, 90) * (0.4 + near), random(2, 5) * (0.4 + near));
        fill(cr, mix(colour, random() < 0.5 ? kWarm : kShadow, 0.5).alpha(0.16));
    }
    for (int i = 0; i < 150; i++) {
        double y = t.y + 18 + random(0, 160), r = 1.2 + (y - t.y) * 0.03 * random(0.5, 1.3), x = random(0, 2048);
        ellipse(cr, x + 1, y + r * 0.5, r * 1.6, r * 0.8);
        fill(cr, kShadow.alpha(0.35));
        ellipse(cr, x, y, r * 1.4, r);
        fill(cr, mix(0xC8C4BC, kShadow, random(0, 0.4)));
        ellipse(cr, x - r * 0.3, y - r * 0.3, r * 0.7, r * 0.4);
        fill(cr, kWarm.alpha(0.5));
    }
}

// Water seen through a gap of the street, `to` its right shore.
void water(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    double to = t.number("to", t.x + 300);
    Colour colour = t.colour("colour", 0x5FB4C8);
    cairo_rectangle(cr, t.x, t.y, to - t.x, t.size);
    setLinear(cr, 0, t.y, 0, t.y + t.size,
              {{0, mix(colour, kWarm, 0.5)}, {0.4, colour}, {1, mix(colour, 0x1F3A6A, 0.5)}});
    cairo_fill(cr);
    for (int i = 0; i < int(t.size / 2); i++) {
        double y = t.y + 2 + random() * (t.size - 4), half = random(6, 26), x = random(t.x + half, to - half);
        line(cr, {{x - half, y}, {x, y - 1}, {x + half, y}}, 1.4, Colour(0xFFFFFF, random(0.15, 0.6)));
    }
}

// Stalks with brown heads, from x to `to`.
void reeds(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0x7FA85A);
    double to = t.number("to", t.x + 200);
    for (double x = t.x; x < to; x += random(3, 9)) {
        double h = t.size * random(0.5, 1), lean = random(-0.14, 0.14);
        Colour own = mix(colour, random() < 0.5 ? kShadow : kWarm, random(0, 0.35));
        blade(cr, x, t.y, -pi / 2 + lean, h, std::max(2., h * 0.05));
        fill(cr, own);
        if (random() > 0.35) continue;
        double top = t.y - h * 1.04, tip = x + lean * h;
        line(cr, {{x, t.y}, {tip, top}}, 1.6, mix(own, kShadow, 0.2));
        line(cr, {{tip, top}, {tip + lean * 14, top - 14}}, 5, 0x8A5A3A);
    }
}

// A flat boat of that length on the water; with an `awning` of mats or a `sail` of that colour.
void boat(cairo_t* cr, const Thing& t)
{
    double w = t.size, h = w * 0.15, left = t.x - w / 2, right = t.x + w / 2;
    Colour wood = t.colour("colour", 0x8A5A3C), ink = mix(wood, kInk, 0.65);
    ellipse(cr, t.x, t.y + h * 0.25, w * 0.52, h * 0.5);
    fill(cr, kShadow.alpha(0.25));
    if (!t.text("sail").empty()) {
        Colour cloth = t.colour("sail", 0xFFF0D0);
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
        double a = t.x - w * 0.24, b = t.x + w * 0.2, top = t.y - w * 0.32;
        cairo_move_to(cr, a, t.y - h * 0.5);
        cairo_curve_to(cr, a, top, b, top, b, t.y - h * 0.5);
        cairo_close_path(cr);
        setLinear(cr, 0, top, 0, t.y, {{0, 0xE0B878}, {0.7, 0xA87A4C}, {1, 0x5F4038}});
        cairo_fill_preserve(cr);
        stroke(cr, ink, 1.8);
        for (double x : {0.2, 0.4, 0.6, 0.8}) {
            double at = a + (b - a) * x, rise = 4 * x * (1 - x);
            line(cr, {{at, t.y - h * 0.6}, {at, t.y - h * 0.5 - (w * 0.32 - h * 0.5) * 0.74 * rise}}, 1.6,
                 Colour(0x6A4634, 0.8));
        }
        line(cr, {{right - w * 0.1, t.y - h}, {right - w * 0.1, t.y - w * 0.34}}, 2.4, 0x6A4634);
        ellipse(cr, right - w * 0.1, t.y - w * 0.36, w * 0.035, w * 0.045);
        fill(cr, 0xF0603A);
    }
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

void rock(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0x9A9CA4);
    groundShadow(cr, t.x, t.y, t.size * 0.62);
    double r = t.size * 0.5;
    std::vector<std::pair<double, double>> rim;
    for (int i = 0; i <= 8; i++) {
        double angle = pi + i * pi / 8;
        rim.push_back({t.x + std::cos(angle) * r * random(0.9, 1.1), t.y + std::sin(angle) * r * random(0.7, 1)});
    }
    for (auto [x, y] : rim) cairo_line_to(cr, x, y);
    cairo_close_path(cr);
    setLinear(cr, t.x - r, t.y - r, t.x + r, t.y,
              {{0, mix(colour, kWarm, 0.45)}, {0.5, colour}, {1, mix(colour, kShadow, 0.6)}});
    cairo_fill_preserve(cr);
    stroke(cr, mix(colour, kInk, 0.65), 1.6);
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

// ---- Buildings -------------------------------------------------------------------------------------

void lantern(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xE8402E);
    double r = t.size / 2;
    if (double drop = t.number("drop", 0)) line(cr, {{t.x, t.y - r * 1.3 - drop}, {t.x, t.y - r}}, 1.2, 0x4A3030);
    setRadial(cr, t.x, t.y, r * 3, {{0, Colour(0xFFC060, 0.42)}, {1, Colour(0xFFC060, 0)}});
    cairo_arc(cr, t.x, t.y, r * 3, 0, 2 * pi);
    cairo_fill(cr);
    ellipse(cr, t.x, t.y, r * 1.08, r * 0.92);
    setRadial(cr, t.x - r * 0.15, t.y, r * 1.1, {{0, 0xFFE08A}, {0.45, mix(colour, 0xFF9A40, 0.4)}, {1, colour}});
    cairo_fill_preserve(cr);
    stroke(cr, mix(colour, kInk, 0.55), 1.2);
    for (double rib : {0.35, 0.75}) {
        ellipse(cr, t.x, t.y, r * rib, r * 0.9);
        stroke(cr, mix(colour, kInk, 0.3).alpha(0.5), 0.8);
    }
    for (int side : {-1, 1}) box(cr, t.x - r * 0.45, t.y + side * r * 0.95 - 2, r * 0.9, 4, 0xF8D070, 0xB8803A);
    line(cr, {{t.x, t.y + r}, {t.x, t.y + r * 1.9}}, 2, 0xE8B040);
}

void banner(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xC8443A);
    double w = t.size * 0.34, h = t.size;
    line(cr, {{t.x - 3, t.y}, {t.x - 3, t.y - h * 1.7}}, 4, 0x6A4430);
    line(cr, {{t.x - 3, t.y - h * 1.64}, {t.x + w + 4, t.y - h * 1.64}}, 3, 0x6A4430);
    double top = t.y - h * 1.62;
    cairo_move_to(cr, t.x, top);
    cairo_line_to(cr, t.x + w, top);
    cairo_curve_to(cr, t.x + w + 4, top + h * 0.4, t.x + w - 4, top + h * 0.7, t.x + w, top + h);
    cairo_line_to(cr, t.x + w / 2, top + h * 0.9);
    cairo_line_to(cr, t.x, top + h);
    cairo_curve_to(cr, t.x - 4, top + h * 0.7, t.x + 4, top + h * 0.4, t.x, top);
    setLinear(cr, t.x, 0, t.x + w, 0, {{0, mix(colour, kWarm, 0.2)}, {0.6, colour}, {1, mix(colour, kShadow, 0.4)}});
    cairo_fill_preserve(cr);
    stroke(cr, 0xF0C870, 2);
    TextLook look;
    look.size = w * 0.72;
    drawText(cr, t.text("text"), t.x, top + h * 0.08, w, h * 0.75, look);
}

// Upturned eaves, rows of tiles, a ridge with curled ends.
void roof(cairo_t* cr, double x, double y, double w, double h, Colour colour)
{
    double over = 26;
    auto outline = [&](double grow) {
        cairo_move_to(cr, x - over - grow, y - 12 - grow);
        cairo_curve_to(cr, x - over * 0.3, y - 2, x + 6, y - h * 0.5, x + w * 0.09, y - h - grow);
        cairo_line_to(cr, x + w * 0.91, y - h - grow);
        cairo_curve_to(cr, x + w - 6, y - h * 0.5, x + w + over * 0.3, y - 2, x + w + over + grow, y - 12 - grow);
        cairo_curve_to(cr, x + w + over * 0.2, y + 5 + grow, x + w - 10, y + 5 + grow, x + w / 2, y + 5 + grow);
        cairo_curve_to(cr, x + 10, y + 5 + grow, x - over * 0.2, y + 5 + grow, x - over - grow, y - 12 - grow);
        cairo_close_path(cr);
    };
    cairo_rectangle(cr, x, y, w, 20);
    setLinear(cr, 0, y, 0, y + 20, {{0, kShadow.alpha(0.5)}, {1, kShadow.alpha(0)}});
    cairo_fill(cr);
    outline(1.6);
    fill(cr, mix(colour, kInk, 0.75));
    outline(0);
    setLinear(cr, 0, y - h, 0, y + 6, {{0, mix(colour, kWarm, 0.3)}, {0.55, colour}, {1, mix(colour, kShadow, 0.45)}});
    cairo_fill_preserve(cr);
    cairo_save(cr);
    cairo_clip(cr);
    int tiles = int(w / 9);
    for (int i = 0; i <= tiles; i++) {
        double along = double(i) / tiles, top = x + w * (0.09 + 0.82 * along), foot = x - over + (w + 2 * over) * along;
        for (int light = 0; light < 2; light++) {
            cairo_move_to(cr, top + light * 2, y - h);
            cairo_curve_to(cr, top + light * 2, y - h * 0.5, (top + foot) / 2 + light * 2, y - h * 0.2,
                           foot + light * 2, y + 8);
            stroke(cr, light ? mix(colour, kWarm, 0.5).alpha(0.5) : mix(colour, kInk, 0.5).alpha(0.75),
                   light ? 1.2 : 1.8);
        }
    }
    cairo_restore(cr);
    for (int i = 0; i <= tiles; i++) { // round ends along the eaves
        double along = double(i) / tiles * 2 - 1, lift = std::pow(std::abs(along), 6) * 13;
        ellipse(cr, x + w / 2 + along * (w / 2 + over * 0.86), y + 3.6 - lift, 3.1, 3.1);
        fill(cr, mix(colour, kInk, 0.5));
        ellipse(cr, x + w / 2 + along * (w / 2 + over * 0.86) - 0.5, y + 3 - lift, 1.8, 1.8);
        fill(cr, mix(colour, kWarm, 0.5));
    }
    double left = x + w * 0.07, right = x + w * 0.93, top = y - h;
    cairo_move_to(cr, left - 6, top - 13);
    cairo_curve_to(cr, left - 2, top - 3, left + 8, top - 5, left + 18, top - 5);
    cairo_line_to(cr, right - 18, top - 5);
    cairo_curve_to(cr, right - 8, top - 5, right + 2, top - 3, right + 6, top - 13);
    cairo_curve_to(cr, right + 8, top, right + 2, top + 4, right - 6, top + 4);
    cairo_line_to(cr, left + 6, top + 4);
    cairo_curve_to(cr, left - 2, top + 4, left - 8, top, left - 6, top - 13);
    setColour(cr, mix(colour, kWarm, 0.35));
    cairo_fill_preserve(cr);
    stroke(cr, mix(colour, kInk, 0.75), 1.6);
}

void lattice(cairo_t* cr, double x, double y, double w, double h, Colour wood, bool lit)
{
    box(cr, x, y, w, h, lit ? 0xFFE9A8 : 0xE8DCC0, lit ? 0xF8B860 : 0xB8A890);
    for (double i = 1; i < w / 9; i++) line(cr, {{x + i * 9, y + 1}, {x + i * 9, y + h - 1}}, 1.4, wood);
    for (double i = 1; i < h / 9; i++) line(cr, {{x + 1, y + i * 9}, {x + w - 1, y + i * 9}}, 1.4, wood);
    cairo_rectangle(cr, x, y, w, h);
    stroke(cr, mix(wood, kInk, 0.3), 3);
}

void storey(cairo_t* cr, Random& random, const Thing& t, double x, double y, double w, double h, bool ground)
{
    Colour wall = t.colour("wall", 0xF4E8CC), wood = t.colour("wood", 0x8A4A34);
    box(cr, x, y - h, w, h, mix(wall, kWarm, 0.3), mix(wall, kShadow, 0.18));
    int bays = std::max(2, int(w / 72));
    double bay = w / bays;
    int door = ground ? bays / 2 : -1;
    for (int i = 0; i < bays; i++) {
        double left = x + i * bay + 10, wide = bay - 20;
        if (i == door) {
            box(cr, left - 2, y - h * 0.78, wide + 4, h * 0.78, 0x5A3A30, 0x2F2028);
            for (int leaf = 0; leaf < 2; leaf++) {
                double at = left + leaf * wide / 2;
                box(cr, at, y - h * 0.76, wide / 2 - 1, h * 0.74, mix(wood, kWarm, 0.12), mix(wood, kShadow, 0.25));
                lattice(cr, at + 3, y - h * 0.72, wide / 2 - 7, h * 0.32, wood, true);
                ellipse(cr, left + wide / 2 + (leaf ? 5 : -5), y - h * 0.3, 2, 2);
                fill(cr, 0xF4C860);
            }
        } else {
            lattice(cr, left, y - h * 0.74, wide, h * 0.42, wood, random() < 0.6);
            if (ground)
                box(cr, left - 2, y - h * 0.26, wide + 4, h * 0.2, mix(wood, kWarm, 0.1), mix(wood, kShadow, 0.3));
        }
    }
    for (int i = 0; i <= bays; i++) {
        double at = x + i * bay - 4;
        box(cr, at, y - h, 8, h, mix(wood, kWarm, 0.2), mix(wood, kShadow, 0.3));
        line(cr, {{at + 2, y - h + 2}, {at + 2, y - 2}}, 1.3, kWarm.alpha(0.35));
    }
    box(cr, x - 4, y - h, w + 8, 9, mix(wood, kWarm, 0.15), mix(wood, kShadow, 0.2));
}

void house(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    double w = t.size, h = t.number("h", 96), y = t.y - 12, x = t.x;
    Colour tiles = t.colour("roof", 0x5A6E8C);
    groundShadow(cr, x + w / 2, t.y + 2, w * 0.58);
    box(cr, x - 10, t.y - 12, w + 20, 12, 0xC4BCAC, 0x8A8490);
    for (double at = x + 16; at < x + w; at += 34) line(cr, {{at, t.y - 11}, {at, t.y - 1}}, 1, Colour(0x5A5666, 0.6));
    storey(cr, random, t, x, y, w, h, true);
    double top = y - h, roofHeight = std::clamp(w * 0.2, 40., 56.);
    for (int floor = int(t.number("floors", 1)); floor > 1; floor--) {
        roof(cr, x, top, w, 24, tiles);
        x += w * 0.08, w *= 0.84, top -= 22;
        storey(cr, random, t, x, top, w, h * 0.66, false);
        top -= h * 0.66;
    }
    roof(cr, x, top, w, roofHeight, tiles);
    if (std::string text = t.text("text"); !text.empty()) {
        double wide = 26 + 24 * double(text.size()) / 3, left = t.x + t.size / 2 - wide / 2,
               high = y - h - 28; // over the heads and their names
        box(cr, left, high, wide, 30, 0x3A5A6A, 0x24384A);
        cairo_rectangle(cr, left + 2, high + 2, wide - 4, 26);
        stroke(cr, 0xE8B860, 2);
        TextLook look;
        look.size = 19;
        look.colour = 0xFFE9A8;
        drawText(cr, text, left, high, wide, 29, look);
    }
    for (double at : {t.x + 4, t.x + t.size - 4}) lantern(cr, {"", at, y - h + 30, 21, {{"drop", "10"}}});
}

void wall(cairo_t* cr, const Thing& t)
{
    Colour plaster = t.colour("colour", 0xF0E6D2), tiles = t.colour("roof", 0x5A6E8C);
    double h = t.number("h", 60);
    box(cr, t.x, t.y - h, t.size, h, mix(plaster, kWarm, 0.3), mix(plaster, kShadow, 0.25));
    box(cr, t.x, t.y - 12, t.size, 12, 0xB4ACA4, 0x807C8C);
    for (double x = t.x + 50; x < t.x + t.size - 30; x += 110) {
        ellipse(cr, x + 12, t.y - h * 0.55, 15, 15);
        fill(cr, mix(tiles, kInk, 0.3));
        ellipse(cr, x + 12, t.y - h * 0.55, 12, 12);
        fill(cr, 0x8FB870);
        for (double d : {-5., 5.})
            line(cr, {{x + 12 + d, t.y - h * 0.55 - 11}, {x + 12 + d, t.y - h * 0.55 + 11}}, 2, mix(tiles, kInk, 0.3));
    }
    box(cr, t.x - 4, t.y - h - 9, t.size + 8, 11, mix(tiles, kWarm, 0.2), mix(tiles, kShadow, 0.4));
    for (double x = t.x; x < t.x + t.size; x += 9) {
        ellipse(cr, x + 3, t.y - h + 1, 3.4, 3.4);
        fill(cr, mix(tiles, kWarm, 0.35));
    }
}

// Shop goods under an awning.
void stall(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    double w = t.size, h = w * 0.78;
    Colour cloth = t.colour("colour", 0xE86A4A);
    groundShadow(cr, t.x + w / 2, t.y, w * 0.56);
    for (double x : {t.x + 3, t.x + w - 8}) box(cr, x, t.y - h, 5, h, 0x9A6844, 0x5F3D2C);
    box(cr, t.x - 4, t.y - h * 0.42, w + 8, h * 0.42, 0xB07A4C, 0x6F4830);
    line(cr, {{t.x, t.y - h * 0.2}, {t.x + w, t.y - h * 0.2}}, 1.4, Colour(0x4A3028, 0.7));
    for (double x = t.x + 8; x < t.x + w - 4; x += 13) {
        constexpr Colour goods[] = {0xE8503A, 0xF0A030, 0x8FC050, 0xF4D860, 0xC87AA0};
        Colour one = goods[size_t(random(0, 4.99))];
        for (int pile = 0; pile < 3; pile++) {
            ellipse(cr, x + (pile - 1) * 4.5, t.y - h * 0.44 - (pile == 1 ? 6 : 2), 4.8, 4.6);
            fill(cr, mix(one, kInk, 0.4));
            ellipse(cr, x + (pile - 1) * 4.5 - 0.5, t.y - h * 0.44 - (pile == 1 ? 6.6 : 2.6), 3.8, 3.6);
            fill(cr, one);
        }
    }
    int stripes = std::max(4, int(w / 16));
    for (int i = 0; i < stripes; i++) {
        double left = t.x - 12 + (w + 24) * i / stripes, wide = (w + 24) / stripes, top = t.y - h - 20;
        cairo_move_to(cr, t.x + 4 + (w - 8) * i / stripes, top);
        cairo_line_to(cr, t.x + 4 + (w - 8) * (i + 1) / stripes, top);
        cairo_line_to(cr, left + wide, top + 26);
        cairo_arc(cr, left + wide / 2, top + 26, wide / 2, 0, pi);
        cairo_close_path(cr);
        Colour own = i % 2 ? Colour(0xFFF4DC) : cloth;
        setLinear(cr, 0, top, 0, top + 34, {{0, mix(own, kWarm, 0.25)}, {1, mix(own, kShadow, 0.22)}});
        cairo_fill_preserve(cr);
        stroke(cr, mix(cloth, kInk, 0.6), 1.1);
    }
}

void barrel(cairo_t* cr, const Thing& t)
{
    double w = t.size * 0.4, h = t.size;
    groundShadow(cr, t.x, t.y, w * 1.3);
    cairo_move_to(cr, t.x - w * 0.85, t.y);
    cairo_curve_to(cr, t.x - w * 1.15, t.y - h * 0.4, t.x - w * 1.15, t.y - h * 0.6, t.x - w * 0.85, t.y - h);
    cairo_line_to(cr, t.x + w * 0.85, t.y - h);
    cairo_curve_to(cr, t.x + w * 1.15, t.y - h * 0.6, t.x + w * 1.15, t.y - h * 0.4, t.x + w * 0.85, t.y);
    cairo_close_path(cr);
    setLinear(cr, t.x - w, 0, t.x + w, 0, {{0, 0xC48A58}, {0.4, 0xA06A42}, {1, 0x5A3A34}});
    cairo_fill_preserve(cr);
    stroke(cr, 0x3A2428, 1.6);
    for (double y : {0.2, 0.78}) line(cr, {{t.x - w, t.y - h * y}, {t.x + w, t.y - h * y}}, 3.4, 0x6A6E7C);
    ellipse(cr, t.x, t.y - h, w * 0.85, w * 0.26);
    fill(cr, 0x7A5036);
}

void stoneLamp(cairo_t* cr, const Thing& t)
{
    double s = t.size / 100;
    groundShadow(cr, t.x, t.y, 24 * s);
    Colour high = 0xC4C8CC, low = 0x787C90;
    box(cr, t.x - 18 * s, t.y - 12 * s, 36 * s, 12 * s, high, low);
    box(cr, t.x - 7 * s, t.y - 50 * s, 14 * s, 38 * s, high, low);
    box(cr, t.x - 17 * s, t.y - 57 * s, 34 * s, 8 * s, high, low);
    setRadial(cr, t.x, t.y - 68 * s, 60 * s, {{0, Colour(0xFFC860, 0.5)}, {1, Colour(0xFFC860, 0)}});
    cairo_arc(cr, t.x, t.y - 68 * s, 60 * s, 0, 2 * pi);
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

void fence(cairo_t* cr, const Thing& t)
{
    Colour wood = t.colour("colour", 0x9A6E48);
    double h = t.number("h", 40);
    for (double y : {0.75, 0.35})
        box(cr, t.x, t.y - h * y, t.size, h * 0.13, mix(wood, kWarm, 0.2), mix(wood, kShadow, 0.3));
    for (double x = t.x; x < t.x + t.size; x += h * 0.9) {
        box(cr, x, t.y - h, h * 0.17, h, mix(wood, kWarm, 0.25), mix(wood, kShadow, 0.3));
        ellipse(cr, x + h * 0.085, t.y - h, h * 0.12, h * 0.09);
        fill(cr, mix(wood, kWarm, 0.4));
    }
}

// The near rail of a stone bridge with carved posts.
void rail(cairo_t* cr, const Thing& t)
{
    Colour high = 0xE4E4E0, low = 0x9A9CAC;
    double h = t.number("h", 44);
    box(cr, t.x, t.y - 10, t.size, 10, high, low);
    for (double x = t.x + 8; x < t.x + t.size - 20; x += 62)
        box(cr, x + 8, t.y - h + 12, 46, h - 24, mix(high, kWarm, 0.3), mix(low, high, 0.4));
    box(cr, t.x, t.y - h + 2, t.size, 9, high, low);
    for (double x = t.x; x <= t.x + t.size; x += 62) {
        box(cr, x - 6, t.y - h - 4, 12, h + 4, high, low);
        ellipse(cr, x, t.y - h - 9, 8, 8);
        fill(cr, mix(low, kInk, 0.5));
        ellipse(cr, x - 0.6, t.y - h - 9.8, 6.8, 6.8);
        fill(cr, high);
    }
}

void pillar(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    double w = t.size * 0.16, h = t.size * t.number("h", 1);
    Colour stone = t.colour("colour", 0xB0AFA8);
    groundShadow(cr, t.x, t.y, w * 2);
    box(cr, t.x - w * 1.3, t.y - 14, w * 2.6, 14, mix(stone, kWarm, 0.3), mix(stone, kShadow, 0.4));
    cairo_move_to(cr, t.x - w, t.y - 14);
    cairo_line_to(cr, t.x - w, t.y - h + random(0, 18));
    cairo_line_to(cr, t.x - w * 0.2, t.y - h - random(0, 12));
    cairo_line_to(cr, t.x + w * 0.4, t.y - h + random(4, 20));
    cairo_line_to(cr, t.x + w, t.y - h + random(0, 10));
    cairo_line_to(cr, t.x + w, t.y - 14);
    cairo_close_path(cr);
    setLinear(cr, t.x - w, 0, t.x + w, 0, {{0, mix(stone, kWarm, 0.4)}, {0.5, stone}, {1, mix(stone, kShadow, 0.55)}});
    cairo_fill_preserve(cr);
    stroke(cr, mix(stone, kInk, 0.65), 1.6);
    for (double x : {-0.5, 0., 0.5})
        line(cr, {{t.x + x * w, t.y - 18}, {t.x + x * w, t.y - h + 26}}, 1.6, mix(stone, kShadow, 0.4).alpha(0.6));
    for (int i = 0; i < 9; i++) {
        ellipse(cr, t.x + random(-1, 0.8) * w, t.y - random(0.1, 0.9) * h, random(3, 8), random(2, 4));
        fill(cr, Colour(0x7FA850, 0.55));
    }
}

void crystal(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0x6FE0FF);
    setRadial(cr, t.x, t.y - t.size * 0.4, t.size, {{0, colour.alpha(0.4)}, {1, colour.alpha(0)}});
    cairo_arc(cr, t.x, t.y - t.size * 0.4, t.size, 0, 2 * pi);
    cairo_fill(cr);
    for (int i : {-2, 2, -1, 1, 0}) {
        double w = t.size * 0.13, h = t.size * (1 - std::abs(i) * 0.26);
        cairo_save(cr);
        cairo_translate(cr, t.x + i * t.size * 0.14, t.y);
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

void torch(cairo_t* cr, const Thing& t)
{
    line(cr, {{t.x, t.y}, {t.x, t.y - t.size}}, 5, 0x5A3C30);
    box(cr, t.x - 8, t.y - t.size - 8, 16, 10, 0x8A8EA0, 0x4A4C60);
    setRadial(cr, t.x, t.y - t.size - 16, 80, {{0, Colour(0xFFA040, 0.5)}, {1, Colour(0xFFA040, 0)}});
    cairo_arc(cr, t.x, t.y - t.size - 16, 80, 0, 2 * pi);
    cairo_fill(cr);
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

// ---- Light -----------------------------------------------------------------------------------------

// Broad rays from above; colours everything that is there already.
void rays(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    Colour colour = t.colour("colour", 0xFFF4C0);
    cairo_set_operator(cr, CAIRO_OPERATOR_ATOP);
    for (int i = 0; i < int(t.number("count", 8)); i++) {
        double x = random(0, 2200), w = random(20, 70);
        cairo_move_to(cr, x, 0);
        cairo_line_to(cr, x + w, 0);
        cairo_line_to(cr, x + w - t.size * 0.5, t.size);
        cairo_line_to(cr, x - 20 - t.size * 0.5, t.size);
        setLinear(cr, 0, 0, 0, t.size, {{0, colour.alpha(t.number("alpha", 0.2))}, {1, colour.alpha(0)}});
        cairo_fill(cr);
    }
    cairo_set_operator(cr, CAIRO_OPERATOR_OVER);
}

void tint(cairo_t* cr, const Thing& t)
{
    Colour top = t.colour("top", 0xFFE0B0), low = t.colour("low", 0x2F2A55);
    cairo_set_operator(cr, CAIRO_OPERATOR_ATOP);
    setLinear(cr, 0, t.y, 0, t.y + t.size,
              {{0, top.alpha(t.number("alpha", 0.2))}, {1, low.alpha(t.number("alpha", 0.2))}});
    cairo_paint(cr);
    cairo_set_operator(cr, CAIRO_OPERATOR_OVER);
}

struct Kind {
    const char* name;
    void (*draw)(cairo_t*, const Thing&);
};
constexpr Kind kThings[] = {
    {"sky", sky},         {"sun", sun},         {"cloud", cloud},   {"mountains", mountains}, {"mist", mist},
    {"tree", tree},       {"bush", bush},       {"willow", willow}, {"bamboo", bamboo},       {"giant", giant},
    {"grass", grass},     {"paving", paving},   {"earth", earth},   {"water", water},         {"rock", rock},
    {"lantern", lantern}, {"banner", banner},   {"house", house},   {"wall", wall},           {"stall", stall},
    {"barrel", barrel},   {"lamp", stoneLamp},  {"fence", fence},   {"rail", rail},           {"pillar", pillar},
    {"torch", torch},     {"crystal", crystal}, {"rays", rays},     {"tint", tint},           {"boat", boat},
    {"reeds", reeds},
};

struct Street {
    int pages = 1, width = 0; // several pages join to an endless street
    std::vector<Layer> layers;
};

Street read(const std::string& text)
{
    constexpr const char* depths[] = {"far", "middle", "ground", "front"};
    Street street;
    std::istringstream in(text);
    for (std::string words; std::getline(in, words);) {
        std::istringstream line(words.substr(0, words.find('#')));
        Thing thing;
        if (!(line >> thing.kind)) continue;
        if (thing.kind == "pages") {
            line >> street.pages >> street.width;
        } else if (thing.kind == "layer") {
            std::string depth;
            Layer layer{};
            line >> depth >> layer.width >> layer.height >> layer.top;
            layer.depth = int(std::find(std::begin(depths), std::end(depths), depth) - depths) + 1;
            if (layer.depth > int(std::size(depths))) throw std::runtime_error("streets have no layer " + depth);
            street.layers.push_back(layer);
        } else {
            if (!(line >> thing.x >> thing.y >> thing.size) || street.layers.empty())
                throw std::runtime_error("misplaced: " + words);
            for (std::string value; line >> value;)
                thing.values[value.substr(0, value.find('='))] = value.substr(value.find('=') + 1);
            street.layers.back().things.push_back(thing);
        }
    }
    return street;
}

// What crosses the end of an endless street comes in again at its beginning.
void draw(cairo_t* cr, const Street& street, const Layer& layer, int page)
{
    int whole = street.pages * street.width;
    for (const Thing& thing : layer.things) {
        auto kind = std::find_if(std::begin(kThings), std::end(kThings), [&](auto& k) { return k.name == thing.kind; });
        if (kind == std::end(kThings)) throw std::runtime_error("streets have no " + thing.kind);
        bool wide = thing.x == 0 || thing.kind == "mountains";
        for (int turn = whole && !wide ? -1 : 0; turn <= (whole && !wide ? 1 : 0); turn++) {
            cairo_save(cr);
            cairo_new_path(cr);
            cairo_translate(cr, turn * whole - page * street.width, 0);
            kind->draw(cr, thing);
            cairo_restore(cr);
        }
    }
}

// What each tile of 32 units holds, row by row: '.' nothing, '#' no clear pixel, '+' both. The game leaves out what is
// hidden, and mixes only where it must.
std::string tiles(const Street& street, const Layer& layer, int page)
{
    constexpr int kTile = 32;
    Canvas canvas(layer.width, layer.height);
    draw(canvas, street, layer, page);
    cairo_surface_flush(canvas);
    const uint8_t* pixels = cairo_image_surface_get_data(canvas);
    int stride = cairo_image_surface_get_stride(canvas);
    std::string result;
    for (int top = 0; top < layer.height; top += kTile)
        for (int left = 0; left < layer.width; left += kTile) {
            int least = 255, most = 0; // with the neighbours that filtering mixes in
            for (int y = std::max(top - 1, 0); y < std::min(top + kTile + 1, layer.height); ++y)
                for (int x = std::max(left - 1, 0); x < std::min(left + kTile + 1, layer.width); ++x) {
                    int alpha = pixels[y * stride + x * 4 + 3];
                    least = std::min(least, alpha), most = std::max(most, alpha);
                }
            result += least == 255 ? '#' : most == 0 ? '.' : '+';
        }
    return result;
}

void packStreet(Step& step)
{
    Street street = read(step.read(step.source));
    for (int page = 0; page < street.pages; page++) {
        bool endless = street.pages > 1;
        Atlas atlas("image/bg/" + step.name + (endless ? fmt::format("{:02}", page + 1) : ""));
        int y = 0;
        for (const Layer& layer : street.layers) {
            Picture& piece = atlas.add(step.name + (endless ? "1" : ""), layer.width, layer.height,
                                       [&street, &layer, page](cairo_t* cr) { draw(cr, street, layer, page); });
            piece.x = 0, piece.y = y;
            y += (layer.height + 9) / 6 * 6;
            piece.py = layer.top;
            piece.more = fmt::format("lay=\"{}\" tiles=\"{}\"", layer.depth, tiles(street, layer, page));
            if (endless) piece.more += fmt::format(" index=\"{}\"", page + 1);
        }
        atlas.write(step, 6);
        atlas.describe(step, "bg");
    }
}
Packing packing("streets", packStreet);

} // namespace
