/*
 * Paints mountain landscapes from a size, a palette and a seed. The wide scene is built back to
 * front: sky, stars, sun, clouds, five mountain layers with towers and mist among them, and petals
 * on top. One random generator feeds these steps in turn, so one draw more or less changes what
 * comes after it. The hills use the same ridge and tower shapes but no randomness, and fade
 * towards the lower edge.
 */
#include "Scenery.h"

#include "Step.h"

#include <cmath>
#include <map>
#include <random>

namespace
{

// `far` and `near` are the ends of a blend over the mountain layers. `light` serves the sun, its
// halo and the tint along the ridges.
struct Hour {
    Colour sky, horizon, light, far, near, mist;
};
const std::map<std::string, Hour> kHours = {{"dawn", {0x5B8FC9, 0xFFD9B8, 0xFFF4D8, 0x9DB2D6, 0x2E4A5E, 0xFFE9DC}},
                                            {"day", {0x3E8EDB, 0xCDEBFA, 0xFFFFFF, 0x8FBCDD, 0x2C6150, 0xEAF7FF}},
                                            {"dusk", {0x2E2A66, 0xFF9E6B, 0xFFE0A0, 0x8A6AA8, 0x1E2547, 0xFFC6A0}},
                                            {"night", {0x0B1233, 0x3C5A9C, 0xEAF2FF, 0x35508F, 0x0A1230, 0x7E9ADF}}};

// Steep peaks with worn flanks.
double ridge(double x, double phase, double scale)
{
    // 1 - 2|sin| has a sharp crease at its highest value and a round bottom, which gives pointed
    // peaks and soft valleys. Each of the six waves is half as high and 2.1 times as fine as the
    // one before. The sizes add up to 1.96875, so the halved result stays within about -0.985 and
    // 0.985.
    double y = 0, size = 1, wave = 1 / scale;
    for (int i = 0; i < 6; ++i, size *= 0.5, wave *= 2.1)
        y += size * (1 - 2 * std::abs(std::sin(x * wave + phase * (i + 1.7))));
    return y * 0.5;
}

void roof(cairo_t* cr, double x, double y, double w, double h)
{
    cairo_move_to(cr, x - w * 0.62, y);
    cairo_curve_to(cr, x - w * 0.35, y - h * 0.15, x - w * 0.2, y - h * 0.5, x - w * 0.12, y - h);
    cairo_line_to(cr, x + w * 0.12, y - h);
    cairo_curve_to(cr, x + w * 0.2, y - h * 0.5, x + w * 0.35, y - h * 0.15, x + w * 0.62, y);
    cairo_close_path(cr);
}

// A tower of several roofs whose windows are lit.
void pagoda(cairo_t* cr, double x, double y, double size, Colour colour, Colour light)
{
    // x, y is the middle of the foot. Four storeys of 0.2 and a spire of 0.18 make the tower 0.98
    // of `size` high.
    double w = size * 0.46, floor = size * 0.2;
    for (int i = 0; i < 4; ++i, w *= 0.8) {
        setColour(cr, colour);
        cairo_rectangle(cr, x - w * 0.34, y - floor, w * 0.68, floor);
        cairo_fill(cr);
        setColour(cr, light.alpha(0.85 * light.a));
        for (double at : {-0.2, 0.0, 0.2})
            cairo_rectangle(cr, x + w * at - w * 0.04, y - floor * 0.55, w * 0.08, floor * 0.4);
        cairo_fill(cr);
        setColour(cr, colour);
        // The roof reaches 0.3 of a floor into the next storey, whose windows begin at 0.15. They
        // stay visible because the storeys are drawn from the bottom up.
        roof(cr, x, y - floor * 0.7, w, floor * 0.6);
        cairo_fill(cr);
        y -= floor;
    }
    cairo_rectangle(cr, x - size * 0.008, y - floor * 0.9, size * 0.016, floor * 0.9);
    cairo_fill(cr);
}

void drawMist(cairo_t* cr, double x, double y, double size, Colour colour)
{
    for (auto [dx, dy, r] : {std::tuple(-0.9, 0.05, 0.5), std::tuple(-0.35, -0.1, 0.7), std::tuple(0.3, -0.04, 0.62),
                             std::tuple(0.9, 0.08, 0.45)}) {
        // Moving before scaling keeps the offsets unstretched, while each circle becomes a flat
        // ellipse. The gradient reaches zero opacity at the rim, so no edge shows.
        cairo_save(cr);
        cairo_translate(cr, x + dx * size, y + dy * size);
        cairo_scale(cr, 1.5, 0.42);
        setRadial(cr, 0, 0, r * size, {{0, colour}, {0.5, colour.alpha(colour.a * 0.6)}, {1, colour.alpha(0)}});
        circle(cr, 0, 0, r * size);
        cairo_fill(cr);
        cairo_restore(cr);
    }
}

} // namespace

void drawScenery(cairo_t* cr, double w, double h, const std::string& hour, unsigned seed)
{
    const Hour& look = named(kHours, hour, "hour");
    std::mt19937 random(seed);
    // Yields `from` up to just below `to`. The standard fixes the output of mt19937 but not that
    // of its distributions, so the remainder is taken by hand.
    auto chance = [&](double from, double to) { return from + (to - from) * double(random() % 10007) / 10007; };
    cairo_save(cr);
    cairo_rectangle(cr, 0, 0, w, h);
    // cairo_paint fills the whole clip, so without this the sky would cover the canvas beyond the
    // picture. It also cuts off mist and petals at the border.
    cairo_clip(cr);
    setLinear(cr, 0, 0, 0, h * 0.75, {{0, look.sky}, {0.55, mix(look.sky, look.horizon, 0.55)}, {1, look.horizon}});
    cairo_paint(cr);
    // Other hours draw no numbers here, so the same seed places its mountains differently at
    // night.
    for (int i = 0; hour == "night" && i < 90; ++i) {
        circle(cr, chance(0, w), chance(0, h * 0.5), chance(0.4, 1.4));
        fill(cr, Colour(0xFFFFFF, chance(0.3, 0.9)));
    }
    double sunX = w * chance(0.6, 0.78), sunY = h * chance(0.2, 0.3), sun = h * 0.085;
    setRadial(cr, sunX, sunY, h * 0.75,
              {{0, look.light.alpha(0.75)}, {0.25, look.light.alpha(0.28)}, {1, look.light.alpha(0)}});
    cairo_paint(cr);
    circle(cr, sunX, sunY, sun);
    setRadial(cr, sunX, sunY, sun, {{0, 0xFFFFFF}, {0.85, look.light}, {1, look.light.alpha(0)}});
    cairo_fill(cr);
    for (int i = 0; i < 5; ++i)
        drawMist(cr, chance(0, w), chance(h * 0.08, h * 0.4), chance(h * 0.08, h * 0.16), look.mist.alpha(0.55));

    constexpr int kLayers = 5;
    for (int layer = 0; layer < kLayers; ++layer) {
        // With h = 1000 the base sinks from 500 to 900 and the height shrinks from 200 to 150,
        // from the farthest layer to the nearest.
        double depth = double(layer) / (kLayers - 1), base = h * (0.5 + 0.4 * depth), tall = h * (0.2 - 0.05 * depth);
        double phase = chance(0, 20), scale = w * (0.1 + 0.05 * depth), top = base;
        double peakX = w * 0.3, peakY = h;
        auto height = [&](double x) { return base - tall * ridge(x, phase, scale); };
        cairo_move_to(cr, 0, h);
        for (double x = 0; x <= w + 2; x += 2) {
            double y = height(x);
            top = std::min(top, y);
            // Smaller y is higher. The outer tenths are left out so that a tower does not stand at
            // the border.
            if (y < peakY && x > w * 0.1 && x < w * 0.9) peakX = x, peakY = y;
            cairo_line_to(cr, x, y);
        }
        cairo_line_to(cr, w + 2, h);
        cairo_close_path(cr);
        Colour colour = mix(look.far, look.near, depth);
        setLinear(
            cr, 0, top, 0, base + tall * 1.2,
            {{0, mix(colour, look.light, 0.12)}, {0.35, colour}, {1, mix(colour, look.mist, 0.75 - 0.5 * depth)}});
        cairo_fill(cr);
        // The foot is sunk 5 units into the peak, since a pointed ridge would leave gaps under a
        // flat base. Nearer layers are painted later and may hide part of the tower.
        if (layer == 1 || layer == 3)
            pagoda(cr, peakX, peakY + 5, h * (layer == 1 ? 0.13 : 0.24), darker(colour, 0.25), 0xFFD37A);
        for (int i = 0; i < 4; ++i)
            drawMist(cr, chance(0, w), base + tall * chance(0.1, 0.7), h * chance(0.12, 0.24),
                     look.mist.alpha(0.5 - 0.25 * depth));
    }
    for (int i = 0; i < 46; ++i) { // petals in the wind
        double size = chance(1.5, 5);
        cairo_save(cr);
        cairo_translate(cr, chance(0, w), chance(0, h));
        cairo_rotate(cr, chance(0, 6));
        cairo_scale(cr, 1, 0.5);
        circle(cr, 0, 0, size);
        fill(cr, Colour(0xFFC2D4, chance(0.35, 0.9)));
        cairo_restore(cr);
    }
    cairo_restore(cr);
}

void drawHills(cairo_t* cr, double w, double h, Colour colour)
{
    const double tall = std::min(h * 0.42, 150.0);
    for (double depth : {0.0, 1.0}) {
        double base = h - tall * (0.42 - 0.2 * depth), peakX = 0, peakY = h;
        cairo_move_to(cr, 0, h);
        for (double x = 0; x <= w; x += 2) {
            // The wave length depends on `tall`, not on w: a wider picture shows more peaks
            // instead of stretched ones.
            double y = base - tall * 0.8 * ridge(x, 3 + 4 * depth, tall * (0.55 + 0.2 * depth));
            if (y < peakY && x > w * 0.55 && x < w * 0.9) peakX = x, peakY = y;
            cairo_line_to(cr, x, y);
        }
        cairo_line_to(cr, w, h);
        cairo_close_path(cr);
        setLinear(cr, 0, h - tall, 0, h, {{0, colour}, {1, colour.alpha(colour.a * 0.35)}});
        cairo_fill(cr);
        // The tower belongs to the back ridge, so the front one is painted over it.
        if (depth == 0) pagoda(cr, peakX, peakY + 4, tall * 0.4, colour.alpha(colour.a * 0.6), colour);
    }
}
