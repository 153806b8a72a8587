/*
 * Gives the pictures their common colours and edges. A tone is looked up by name: toneOf takes the
 * name from the element or else the caller's default, rankTone makes one from a number, and both
 * kinds of name end in toneNamed and the table. The box helpers trace their own path and use it
 * up, and they set the colour and line width of the context without saving them.
 */
#include "Style.h"

#include <algorithm>
#include <map>

namespace look
{

// Each tone goes from light to dark. The names that rankTone returns must stay in this table.
static const std::map<std::string, Tone> kTones = {
    {"gold", {0xFFE08C, 0xE8A23C, 0xA5611F}},   {"jade", {0x8FE0B4, 0x3FA57F, 0x1F6453}},
    {"coral", {0xFFA98C, 0xDB5B48, 0x8C2C2C}},  {"azure", {0x9FD6FF, 0x4389D6, 0x23508F}},
    {"violet", {0xCDB0FF, 0x8660CC, 0x4C3488}}, {"grey", {0xC3CAD6, 0x858E9F, 0x4D5566}},
    {"night", {0x50659A, 0x2E3F6B, 0x18233F}},  {"paper", {0xFFF8E6, 0xF0E0BE, 0xD8BF91}},
    {"wood", {0xB98250, 0x865431, 0x52301C}},   {"white", {0xFFFFFF, 0xFBF5E6, 0xDCC9A4}},
    {"red", {0xFF9A8A, 0xE23B32, 0x8E1A1A}},    {"green", {0xB8F28A, 0x55B83C, 0x2B6E22}},
    {"blue", {0x9CCBFF, 0x3878DA, 0x1D3F8C}},   {"yellow", {0xFFF3A0, 0xF5C633, 0xAD7613}},
    {"black", {0x4A5060, 0x262B38, 0x10131C}}};

Tone toneNamed(const std::string& name) { return named(kTones, name, "tone"); }

Tone toneOf(const Element& e, const char* otherwise) { return toneNamed(e.text("tone", otherwise)); }

const char* rankTone(int rank)
{
    // Ranks outside 1 to 5 take the nearest end: 0 gives grey, 9 gives gold.
    constexpr const char* kRanks[] = {"grey", "green", "azure", "violet", "gold"};
    return kRanks[std::min(std::max(rank, 1), 5) - 1];
}

void goldRim(cairo_t* cr, double x, double y, double w, double h, double radius, double width)
{
    // Cairo centres a line on its path, so the path moves in by half the width and the rim stays
    // within the box. At x = 1 and width 2 it covers 1 to 3.
    roundRect(cr, x + width / 2, y + width / 2, w - width, h - width, radius);
    setLinear(cr, 0, y, 0, y + h, {{0, 0xFFF0BE}, {0.3, 0xE6B45A}, {0.7, 0xB97D33}, {1, 0xF2CE80}});
    cairo_set_line_width(cr, width);
    cairo_stroke(cr);
}

void thinRim(cairo_t* cr, double x, double y, double w, double h, double radius, Colour colour, double width)
{
    roundRect(cr, x + width / 2, y + width / 2, w - width, h - width, radius);
    stroke(cr, colour, width);
}

void fillBox(cairo_t* cr, double x, double y, double w, double h, double radius, std::initializer_list<Stop> stops)
{
    roundRect(cr, x, y, w, h, radius);
    setLinear(cr, 0, y, 0, y + h, stops);
    cairo_fill(cr);
}

void shadow(cairo_t* cr, double x, double y, double w, double h, double radius, double soft)
{
    blurred(cr, x, y, w, h, soft, [&](cairo_t* c) {
        roundRect(c, x, y, w, h, radius);
        fill(c, Colour(0x000000, 0.5));
    });
}

TextLook captionLook(double size)
{
    TextLook look;
    look.size = size;
    look.colour = 0xFFFBEC;
    look.low = 0xFFE7B0;
    look.rim = Colour(0x2B1708, 0.85);
    // Below size 14 the rim stops shrinking and stays 2 wide; size 28 gets 4.
    look.rimWidth = std::max(2.0, size / 7);
    return look;
}

void banner(cairo_t* cr, double x, double y, double w, double h, const Tone& tone, const std::string& text, double size)
{
    double cut = h * 0.42;
    // A hexagon, smaller by `inset` on each side. The tips move in by 1.4 and the corners by 0.5
    // sideways, which keeps the border nearly even: at a height of 40 both come to a little over 1
    // unit, measured across the slanted edge.
    auto plaque = [&](double inset) {
        double i = inset;
        outline(cr, {{x + cut + i * 0.5, y + i},
                     {x + w - cut - i * 0.5, y + i},
                     {x + w - i * 1.4, y + h / 2},
                     {x + w - cut - i * 0.5, y + h - i},
                     {x + cut + i * 0.5, y + h - i},
                     {x + i * 1.4, y + h / 2}});
    };
    plaque(0);
    setLinear(cr, 0, y, 0, y + h, {{0, 0xFFEFB8}, {0.5, 0xC98C3C}, {1, 0xF0C878}});
    cairo_fill(cr);
    plaque(2.5);
    setLinear(cr, 0, y, 0, y + h, {{0, tone.middle}, {1, tone.dark}});
    cairo_fill(cr);
    plaque(4.5);
    stroke(cr, Colour(0xFFE6A8, 0.45), 1);
    TextLook look = captionLook(size * 1.06);
    look.serif = true;
    // The text gets only the part between the slanted ends.
    drawText(cr, text, x + cut, y, w - 2 * cut, h, look);
}

} // namespace look
