#include "Look.h"

#include "FigureEffects.h"
#include "FigureSheet.h"
#include "Scenery.h"
#include "Shapes.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <random>
#include <sstream>

namespace look
{

namespace
{

struct Tone {
    Colour light, middle, dark;
};
const std::map<std::string, Tone> kTones = {
    {"gold", {0xFFE08C, 0xE8A23C, 0xA5611F}},   {"jade", {0x8FE0B4, 0x3FA57F, 0x1F6453}},
    {"coral", {0xFFA98C, 0xDB5B48, 0x8C2C2C}},  {"azure", {0x9FD6FF, 0x4389D6, 0x23508F}},
    {"violet", {0xCDB0FF, 0x8660CC, 0x4C3488}}, {"grey", {0xC3CAD6, 0x858E9F, 0x4D5566}},
    {"night", {0x50659A, 0x2E3F6B, 0x18233F}},  {"paper", {0xFFF8E6, 0xF0E0BE, 0xD8BF91}},
    {"wood", {0xB98250, 0x865431, 0x52301C}},   {"white", {0xFFFFFF, 0xF4F6FA, 0xC6D0DE}},
    {"red", {0xFF9A8A, 0xE23B32, 0x8E1A1A}},    {"green", {0xB8F28A, 0x55B83C, 0x2B6E22}},
    {"blue", {0x9CCBFF, 0x3878DA, 0x1D3F8C}},   {"yellow", {0xFFF3A0, 0xF5C633, 0xAD7613}},
    {"black", {0x4A5060, 0x262B38, 0x10131C}}};

Tone toneOf(const Element& e, const char* otherwise) { return named(kTones, e.text("tone", otherwise), "tone"); }

// Ranks of goods: white, green, blue, violet, gold.
const char* rankTone(int rank)
{
    constexpr const char* kRanks[] = {"grey", "green", "azure", "violet", "gold"};
    return kRanks[std::min(std::max(rank, 1), 5) - 1];
}

Step* current = nullptr;

// Somebody standing, or at a time of an action; the feet at the origin.
void drawFigure(cairo_t* cr, const std::string& name, int outfit, int action = -1, double time = 0)
{
    static std::map<std::string, figure::Figure> known;
    auto found = known.find(name);
    if (found == known.end()) found = known.emplace(name, readFigure(*current, name)).first;
    figure::Frame frame;
    frame.pose = named(found->second.poses, "stand", "pose");
    for (const figure::Action& wanted : found->second.actions)
        if (wanted.number == action) frame = wanted.frames[size_t(time * double(wanted.frames.size()))];
    figure::draw(cr, found->second, frame, std::max(outfit, 1));
}

void goldRim(cairo_t* cr, double x, double y, double w, double h, double radius, double width)
{
    roundRect(cr, x + width / 2, y + width / 2, w - width, h - width, radius);
    setLinear(cr, 0, y, 0, y + h, {{0, 0xFFF0BE}, {0.3, 0xE6B45A}, {0.7, 0xB97D33}, {1, 0xF2CE80}});
    cairo_set_line_width(cr, width);
    cairo_stroke(cr);
}

void thinRim(cairo_t* cr, double x, double y, double w, double h, double radius, Colour colour, double width = 1)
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
    look.rimWidth = std::max(2.0, size / 7);
    return look;
}

// A curl of cloud for corners, drawn once and mirrored by the caller.
void cloud(cairo_t* cr, double size, Colour colour)
{
    setColour(cr, colour);
    cairo_set_line_width(cr, size / 14);
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
    for (double r : {0.42, 0.27, 0.13}) {
        cairo_arc(cr, size * 0.45, size * 0.45, size * r, M_PI * 0.6, M_PI * 2.1);
        cairo_stroke(cr);
    }
    cairo_move_to(cr, size * 0.85, size * 0.62);
    cairo_curve_to(cr, size * 1.1, size * 0.9, size * 1.5, size * 0.8, size * 1.9, size * 0.85);
    cairo_stroke(cr);
}

void corners(cairo_t* cr, double x, double y, double w, double h, const Draw& draw)
{
    for (int i = 0; i < 4; ++i) {
        cairo_save(cr);
        cairo_translate(cr, i % 2 ? x + w : x, i / 2 ? y + h : y);
        cairo_scale(cr, i % 2 ? -1 : 1, i / 2 ? -1 : 1);
        draw(cr);
        cairo_restore(cr);
    }
}

void banner(cairo_t* cr, double x, double y, double w, double h, const Tone& tone, const std::string& text, double size)
{
    double cut = h * 0.42;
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
    drawText(cr, text, x + cut, y, w - 2 * cut, h, captionLook(size));
}

// ---- kinds -------------------------------------------------------------------------------------

// A window: night blue with a gold frame, its title on a plaque over the upper edge.
void panel(cairo_t* cr, const Element& e)
{
    std::string title = e.text("title");
    double top = title.empty() ? 4 : 16, x = 4, y = top, w = e.w - 8, h = e.h - top - 6;
    shadow(cr, x, y + 2, w, h, 14, 2);
    fillBox(cr, x, y, w, h, 14, {{0, 0x34497A}, {0.25, 0x26365F}, {1, 0x151F3A}});
    cairo_save(cr);
    roundRect(cr, x, y, w, h, 14);
    cairo_clip(cr);
    setRadial(cr, e.w / 2, y, w * 0.6, {{0, Colour(0x8FB4F0, 0.22)}, {1, Colour(0x8FB4F0, 0)}});
    cairo_paint(cr);
    corners(cr, x + 8, y + 8, w - 16, h - 16,
            [&](cairo_t* c) { cloud(c, std::min(60.0, h / 4), Colour(0xA9C4F5, 0.10)); });
    cairo_restore(cr);
    thinRim(cr, x, y, w, h, 14, 0x20140A);
    goldRim(cr, x + 1, y + 1, w - 2, h - 2, 13, 3);
    thinRim(cr, x + 4, y + 4, w - 8, h - 8, 10, Colour(0x0A1024, 0.8));
    thinRim(cr, x + 7, y + 7, w - 14, h - 14, 8, Colour(0xE9BE6A, 0.35));
    corners(cr, x, y, w, h, [](cairo_t* c) { // a clasp that follows the rounding, with a stone
        for (auto [width, colour] : {std::pair(8.5, Colour(0x2A1808)), std::pair(6.0, Colour(0xB97D33)), std::pair(3.0, Colour(0xFFE9B0))}) {
            cairo_new_path(c);
            cairo_move_to(c, 2.5, 30);
            cairo_line_to(c, 2.5, 14);
            cairo_arc(c, 14, 14, 11.5, M_PI, M_PI * 1.5);
            cairo_line_to(c, 30, 2.5);
            cairo_set_line_cap(c, CAIRO_LINE_CAP_ROUND);
            stroke(c, colour, width);
        }
        for (auto [radius, colour] : {std::pair(5.4, Colour(0x2A1808)), std::pair(4.4, Colour(0xF2CE80)), std::pair(3.0, Colour(0xD8402E)), std::pair(1.1, Colour(0xFFC0A8))}) {
            circle(c, 7.5 - (radius < 2), 7.5 - (radius < 2), radius);
            fill(c, colour);
        }
    });
    if (title.empty()) return;
    double size = e.value("size", 22), width = std::max(170.0, textWidth(title, size) + 90);
    banner(cr, (e.w - width) / 2, 0, width, 38, toneOf(e, "coral"), title, size);
}

// A calm field inside a window: light paper or dark glass.
void frame(cairo_t* cr, const Element& e)
{
    std::string name = e.text("tone", "glass");
    double r = e.value("radius", 8);
    if (name == "glass") {
        fillBox(cr, 0, 0, e.w, e.h, r, {{0, Colour(0x0B1226, 0.72)}, {1, Colour(0x16213E, 0.62)}});
        thinRim(cr, 0, 0, e.w, e.h, r, Colour(0x7C93C4, 0.55));
        thinRim(cr, 1, 1, e.w - 2, e.h - 2, r - 1, Colour(0x000000, 0.35));
        return;
    }
    Tone tone = toneOf(e, "paper");
    fillBox(cr, 0, 0, e.w, e.h, r, {{0, tone.light}, {0.15, mix(tone.light, tone.middle, 0.6)}, {1, tone.middle}});
    thinRim(cr, 0, 0, e.w, e.h, r, darker(tone.dark, 0.45), 1.4);
    thinRim(cr, 1.6, 1.6, e.w - 3.2, e.h - 3.2, r - 1.5, Colour(0xFFFFFF, 0.45));
    thinRim(cr, 4, 4, e.w - 8, e.h - 8, r - 3, tone.dark.alpha(0.35));
}

void button(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "gold");
    double r = std::min(e.h * 0.32, 13.0), face = e.h - 5, down = e.state == Pressed ? 2 : 0;
    shadow(cr, 2, 3, e.w - 4, e.h - 5, r, 1);
    fillBox(cr, 1, 1 + down, e.w - 2, e.h - 3 - down, r, {{0, darker(tone.dark, 0.35)}, {1, darker(tone.dark, 0.55)}});
    cairo_save(cr);
    cairo_translate(cr, 0, down);
    goldRim(cr, 2, 2, e.w - 4, face - 2, r - 1, 2);
    fillBox(cr, 4, 4, e.w - 8, face - 6, r - 3,
            {{0, tone.light}, {0.12, mix(tone.light, tone.middle, 0.45)}, {0.55, tone.middle}, {1, tone.dark}});
    fillBox(cr, 6, 5, e.w - 12, (face - 6) * 0.42, r - 4, {{0, Colour(0xFFFFFF, 0.5)}, {1, Colour(0xFFFFFF, 0.08)}});
    std::string icon = e.text("icon"), text = e.text("text");
    double size = e.value("size", std::min(22.0, e.h * 0.44)), width = text.empty() ? 0 : textWidth(text, size);
    double iconSize = icon.empty() ? 0 : e.h * 0.56, from = (e.w - width - iconSize - (width && iconSize ? 4 : 0)) / 2;
    if (iconSize) shapes::draw(cr, icon, from, (face - iconSize) / 2 + 1, iconSize);
    if (icon.empty())
        drawText(cr, text, 8, 1, e.w - 16, face - 1, captionLook(size));
    else
        drawText(cr, text, from + iconSize + 4, 1, width, face - 1, captionLook(size));
    cairo_restore(cr);
    if (e.state == Pressed) {
        roundRect(cr, 3, 4, e.w - 6, e.h - 8, r);
        fill(cr, Colour(0x1A0E04, 0.28));
    }
}

// The ear of a page; "pressed" is the open page.
void tab(cairo_t* cr, const Element& e)
{
    bool open = e.state == Pressed || e.value("open", 0) > 0;
    Tone tone = open ? toneOf(e, "gold") : kTones.at("night");
    fillBox(cr, 1, 1, e.w - 2, e.h - 2, 8, {{0, tone.light}, {0.3, tone.middle}, {1, tone.dark}});
    if (open)
        goldRim(cr, 1, 1, e.w - 2, e.h - 2, 8, 2);
    else
        thinRim(cr, 1, 1, e.w - 2, e.h - 2, 8, Colour(0xA9BCE6, 0.6), 1.4);
    fillBox(cr, 4, 3, e.w - 8, e.h * 0.36, 6, {{0, Colour(0xFFFFFF, open ? 0.45 : 0.16)}, {1, Colour(0xFFFFFF, 0.02)}});
    TextLook look = captionLook(e.value("size", 19));
    if (!open) look.colour = 0xC9D6F2, look.low = 0xA9BCE6;
    double icon = e.text("icon").empty() ? 0 : e.h * 0.7;
    if (icon) shapes::draw(cr, e.text("icon"), 6, e.h * 0.15, icon);
    std::string text = e.text("text");
    // Tall ears carry their caption from top to bottom.
    if (e.h > e.w * 1.3 && text.size() > 3) {
        std::string column;
        for (size_t i = 0; i < text.size(); i += 3) column += (i ? "\n" : "") + text.substr(i, 3);
        text = column;
    }
    drawText(cr, text, 6 + icon, 2, e.w - 12 - icon, e.h - 4, look);
}

void closeButton(cairo_t* cr, const Element& e)
{
    double c = e.w / 2, r = e.w / 2 - 1.5;
    circle(cr, c, c, r);
    setLinear(cr, 0, 0, 0, e.h, {{0, 0xFFF0BE}, {0.5, 0xC98C3C}, {1, 0xF0C878}});
    cairo_fill(cr);
    circle(cr, c, c, r - 3);
    setRadial(cr, c, c * 0.7, r, {{0, 0xF58A72}, {0.6, 0xCF4638}, {1, 0x8C2020}});
    cairo_fill(cr);
    double d = r * 0.36;
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
    for (auto [width, colour] : {std::pair(r * 0.42, Colour(0x5A1010, 0.8)), std::pair(r * 0.24, Colour(0xFFF3DC))}) {
        cairo_move_to(cr, c - d, c - d), cairo_line_to(cr, c + d, c + d);
        cairo_move_to(cr, c + d, c - d), cairo_line_to(cr, c - d, c + d);
        stroke(cr, colour, width);
    }
}

// A shape on a square of the colour of its rank; without a rank the shape alone.
void icon(cairo_t* cr, const Element& e)
{
    double size = std::min(e.w, e.h), x = (e.w - size) / 2, y = (e.h - size) / 2;
    int rank = int(e.value("rank", 0));
    std::string tile = e.text("tile", rank ? rankTone(rank) : "");
    if (!tile.empty()) {
        Tone tone = named(kTones, tile, "tone");
        roundRect(cr, x + 1, y + 1, size - 2, size - 2, size * 0.16);
        setRadial(cr, x + size / 2, y + size * 0.42, size * 0.75,
                  {{0, mix(tone.light, tone.middle, 0.5)},
                   {0.55, mix(tone.middle, tone.dark, 0.5)},
                   {1, darker(tone.dark, 0.45)}});
        cairo_fill(cr);
        thinRim(cr, x + 1, y + 1, size - 2, size - 2, size * 0.16, darker(tone.dark, 0.6), 1.5);
        thinRim(cr, x + 2.5, y + 2.5, size - 5, size - 5, size * 0.13, tone.light.alpha(0.8), 1.2);
    }
    double inset = e.value("inset", tile.empty() ? 0 : 0.12) * size;
    shapes::draw(cr, e.text("shape"), x + inset, y + inset, size - 2 * inset);
    for (int star = 0; star < rank && e.value("stars", 0); ++star)
        shapes::draw(cr, "star", x + size * (0.5 + (star - rank / 2.0) * 0.17), y + size * 0.8, size * 0.17);
}

// A button of the town and the fight: a round medal with a caption at its foot.
void medal(cairo_t* cr, const Element& e)
{
    std::string text = e.text("text");
    double size = std::min(e.w, e.h), c = e.w / 2, r = size / 2 - 2, y = r + 2;
    Tone tone = toneOf(e, "night");
    blurred(cr, c - r, y - r, 2 * r, 2 * r, 1, [&](cairo_t* b) {
        circle(b, c, y + 1, r);
        fill(b, Colour(0x000000, 0.5));
    });
    circle(cr, c, y, r - 0.5);
    setLinear(cr, 0, y - r, 0, y + r, {{0, 0xFFF0BE}, {0.45, 0xC98C3C}, {0.6, 0x9A6226}, {1, 0xF0C878}});
    cairo_fill(cr);
    circle(cr, c, y, r - 3);
    setRadial(cr, c, y - r * 0.3, r * 1.2, {{0, tone.light}, {0.5, tone.middle}, {1, tone.dark}});
    cairo_fill(cr);
    double inset = e.value("inset", 0.2) * size;
    shapes::draw(cr, e.text("shape"), c - size / 2 + inset, y - size / 2 + inset - (text.empty() ? 0 : size * 0.05),
                 size - 2 * inset);
    cairo_save(cr);
    circle(cr, c, y, r - 3);
    cairo_clip(cr);
    cairo_scale(cr, 1, 0.55);
    setRadial(cr, c, (y - r * 0.75) / 0.55, r * 0.9, {{0, Colour(0xFFFFFF, 0.32)}, {1, Colour(0xFFFFFF, 0)}});
    cairo_paint(cr);
    cairo_restore(cr);
    if (text.empty()) return;
    double high = std::max(14.0, size * 0.27);
    drawText(cr, text, 0, e.h - high - 1, e.w, high, captionLook(e.value("size", high * 0.95)));
}

// A head in a frame: round, square, or none.
void portrait(cairo_t* cr, const Element& e)
{
    std::string style = e.text("frame", "square");
    Tone tone = toneOf(e, "azure");
    double size = std::min(e.w, e.h);
    auto shape = [&](double inset) {
        if (style == "round")
            circle(cr, e.w / 2, e.h / 2, size / 2 - inset);
        else
            roundRect(cr, inset, inset, e.w - 2 * inset, e.h - 2 * inset, 7);
    };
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
    cairo_translate(cr, e.w / 2, e.h / 2 + e.value("high", 82) * zoom);
    cairo_scale(cr, zoom, zoom);
    drawFigure(cr, e.text("figure"), int(e.value("outfit", 1)));
    cairo_restore(cr);
    if (style == "none") return;
    shape(1.2);
    setLinear(cr, 0, 0, 0, e.h, {{0, 0xFFF0BE}, {0.5, 0xC98C3C}, {1, 0xF0C878}});
    cairo_set_line_width(cr, 2.4);
    cairo_stroke(cr);
}

// Somebody from head to foot, as high as the picture.
void person(cairo_t* cr, const Element& e)
{
    double zoom = e.h / e.value("view", 122);
    cairo_translate(cr, e.w / 2, e.h * 0.95);
    cairo_scale(cr, e.text("mirror").empty() ? zoom : -zoom, zoom);
    setRadial(cr, 0, 0, 32, {{0, Colour(0x000000, 0.4)}, {1, Colour(0x000000, 0)}});
    cairo_save(cr);
    cairo_scale(cr, 1, 0.22);
    circle(cr, 0, 0, 32);
    cairo_restore(cr);
    cairo_fill(cr);
    drawFigure(cr, e.text("figure"), int(e.value("outfit", 1)), int(e.value("action", -1)), e.time);
}

void spell(cairo_t* cr, const Element& e)
{
    cairo_translate(cr, e.w / 2, e.h / 2);
    effect::draw(cr, e.text("spell"), e.time, e.value("size", std::min(e.w, e.h) * 0.42),
                 shapes::colour(e.text("color", "white")));
}

void digits(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "gold");
    TextLook look;
    look.size = e.value("size", 20);
    look.colour = tone.light;
    look.low = tone.middle;
    look.rim = darker(tone.dark, 0.65).alpha(e.value("rim", 1) > 0 ? 0.95 : 0);
    look.rimWidth = look.size / 7 + 1;
    drawText(cr, e.glyph, 0, 0, e.w, e.h, look);
}

void text(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "gold");
    TextLook look = captionLook(e.value("size", 20));
    look.colour = tone.light;
    look.low = tone.middle;
    look.rim = e.value("rim", 1) > 0 ? darker(tone.dark, 0.7).alpha(0.95) : Colour(0, 0);
    look.align = e.value("align", 0.5);
    drawText(cr, e.text("text"), 2, 0, e.w - 4, e.h, look);
}

void bar(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "green");
    double r = e.value("radius", e.h / 2);
    fillBox(cr, 0, 0, e.w, e.h, r, {{0, tone.light}, {0.35, tone.middle}, {1, tone.dark}});
    fillBox(cr, 1, 1, e.w - 2, e.h * 0.35, r, {{0, Colour(0xFFFFFF, 0.55)}, {1, Colour(0xFFFFFF, 0.1)}});
}

void track(cairo_t* cr, const Element& e)
{
    double r = e.h / 2;
    fillBox(cr, 0, 0, e.w, e.h, r, {{0, Colour(0x05080F, 0.9)}, {1, Colour(0x26304A, 0.9)}});
    thinRim(cr, 0, 0, e.w, e.h, r, 0xC9A05A, 1.2);
}

void line(cairo_t* cr, const Element& e)
{
    Colour colour = toneOf(e, "gold").middle;
    bool across = e.w >= e.h;
    setLinear(cr, 0, 0, across ? e.w : 0, across ? 0 : e.h,
              {{0, colour.alpha(0)}, {0.5, colour.alpha(0.9)}, {1, colour.alpha(0)}});
    cairo_rectangle(cr, 0, 0, e.w, e.h);
    cairo_fill(cr);
}

void slot(cairo_t* cr, const Element& e)
{
    int rank = int(e.value("rank", 0));
    Tone tone = rank ? kTones.at(rankTone(rank)) : toneOf(e, "night");
    double r = e.w * 0.14;
    fillBox(cr, 0, 0, e.w, e.h, r, {{0, darker(tone.dark, 0.6)}, {1, mix(tone.dark, tone.middle, 0.35)}});
    thinRim(cr, 0, 0, e.w, e.h, r, 0x0C1020, 1.5);
    thinRim(cr, 1.5, 1.5, e.w - 3, e.h - 3, r - 1, tone.light.alpha(0.75), 1.5);
}

// A frame of light around what is chosen.
void choice(cairo_t* cr, const Element& e)
{
    Colour glow = toneOf(e, "yellow").middle;
    double r = std::min(e.w, e.h) * 0.14;
    blurred(cr, 0, 0, e.w, e.h, 2.5, [&](cairo_t* c) { thinRim(c, 3, 3, e.w - 6, e.h - 6, r, glow, 5); });
    thinRim(cr, 3, 3, e.w - 6, e.h - 6, r, 0xFFFBD6, 2.2);
}

void plaque(cairo_t* cr, const Element& e)
{
    banner(cr, 0, 0, e.w, e.h, toneOf(e, "coral"), e.text("text"), e.value("size", e.h * 0.52));
}

// A broad band that fades out at its ends, for banners over the scene.
void ribbon(cairo_t* cr, const Element& e)
{
    Colour colour = toneOf(e, "black").dark;
    setLinear(cr, 0, 0, e.w, 0,
              {{0, colour.alpha(0)}, {0.2, colour.alpha(0.85)}, {0.8, colour.alpha(0.85)}, {1, colour.alpha(0)}});
    cairo_rectangle(cr, 0, 0, e.w, e.h);
    cairo_fill(cr);
    for (double y : {0.5, e.h - 2.0}) {
        setLinear(cr, 0, 0, e.w, 0,
                  {{0.05, Colour(0xF0C878, 0)}, {0.5, Colour(0xFFE9B0, 1)}, {0.95, Colour(0xF0C878, 0)}});
        cairo_rectangle(cr, 0, y, e.w, 1.5);
        cairo_fill(cr);
    }
    drawText(cr, e.text("text"), e.w * 0.1, 0, e.w * 0.8, e.h, captionLook(e.value("size", e.h * 0.5)));
}

void badge(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "red");
    roundRect(cr, 0.5, 0.5, e.w - 1, e.h - 1, e.h / 2);
    setLinear(cr, 0, 0, 0, e.h, {{0, tone.light}, {0.4, tone.middle}, {1, tone.dark}});
    cairo_fill_preserve(cr);
    stroke(cr, 0xFFF3DC, 1.4);
    drawText(cr, e.text("text"), 2, 0, e.w - 4, e.h, captionLook(e.value("size", e.h * 0.66)));
}

void quad(cairo_t* cr, const Element& e)
{
    setColour(cr, shapes::colour(e.text("color", "black")).alpha(e.value("alpha", 1)));
    roundRect(cr, 0, 0, e.w, e.h, e.value("radius", 0));
    cairo_fill(cr);
}

void glow(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "yellow");
    cairo_scale(cr, 1, e.h / e.w);
    setRadial(cr, e.w / 2, e.w / 2, e.w / 2,
              {{0, tone.light.alpha(0.95)}, {0.35, tone.middle.alpha(0.55)}, {1, tone.middle.alpha(0)}});
    cairo_paint(cr);
}

// What somebody says, with a tail to the lower left.
void bubble(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "night");
    double tail = 12, h = e.h - tail;
    auto shape = [&](double inset) {
        roundRect(cr, inset, inset, e.w - 2 * inset, h - 2 * inset, 12 - inset);
        outline(cr, {{e.w * 0.42 + inset, h - inset - 1}, {e.w * 0.4 + inset, e.h - inset * 2}, {e.w * 0.42 + 20 - inset, h - inset - 1}});
    };
    shape(0);
    fill(cr, 0xC9A05A);
    shape(1.8);
    setLinear(cr, 0, 0, 0, e.h, {{0, mix(tone.middle, tone.light, 0.2)}, {1, tone.dark}});
    cairo_fill(cr);
}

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

// The knob of the joystick.
void stick(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "azure");
    double r = std::min(e.w, e.h) / 2, c = r;
    circle(cr, c, c, r - 1);
    setLinear(cr, 0, 0, 0, e.h, {{0, 0xFFF0BE}, {0.5, 0xC98C3C}, {1, 0xF0C878}});
    cairo_fill(cr);
    circle(cr, c, c, r - 4);
    setRadial(cr, c, c * 0.6, r * 1.1, {{0, tone.light}, {0.5, tone.middle}, {1, tone.dark}});
    cairo_fill(cr);
    circle(cr, c, c, r * 0.42);
    setLinear(cr, 0, c - r * 0.4, 0, c + r * 0.4, {{0, tone.dark.alpha(0.8)}, {1, tone.light.alpha(0.6)}});
    cairo_fill(cr);
}

// A gold frame with nothing in it.
void rim(cairo_t* cr, const Element& e) { goldRim(cr, 0, 0, e.w, e.h, e.value("radius", 10), 4); }

// Room for what lies inside, nothing of its own.
void group(cairo_t*, const Element&) {}

// ---- animations, drawn for a time from 0 to 1 ---------------------------------------------------

void rays(cairo_t* cr, double radius, int count, double turn, Colour colour)
{
    for (int i = 0; i < count; ++i) {
        double a = 2 * M_PI * (i + turn) / count, length = radius * (i % 2 ? 0.72 : 1), wide = 0.09;
        cairo_move_to(cr, 0, 0);
        cairo_line_to(cr, length * std::cos(a - wide), length * std::sin(a - wide));
        cairo_line_to(cr, length * std::cos(a + wide), length * std::sin(a + wide));
        cairo_close_path(cr);
    }
    setRadial(cr, 0, 0, radius, {{0, colour}, {1, colour.alpha(0)}});
    cairo_fill(cr);
}

// Sparks that fly out and fade.
void sparkle(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "yellow");
    double r = std::min(e.w, e.h) / 2, t = e.time, fade = 1 - t;
    cairo_translate(cr, e.w / 2, e.h / 2);
    setRadial(cr, 0, 0, r * (0.4 + 0.6 * t), {{0, tone.light.alpha(0.9 * fade)}, {1, tone.middle.alpha(0)}});
    cairo_paint(cr);
    rays(cr, r * std::min(1.0, 0.45 + t), 12, t * 0.7, tone.light.alpha(0.8 * fade));
    for (int i = 0; i < 14; ++i) {
        double a = i * 2.4, d = r * (0.25 + 0.7 * t) * (0.75 + 0.25 * std::sin(i * 5.0)),
               s = r * 0.07 * (1.1 - t * 0.7);
        circle(cr, d * std::cos(a), d * std::sin(a), s);
        fill(cr, lighter(tone.light, 0.5).alpha(std::min(1.0, fade * 1.4)));
    }
}

// A light that runs around a frame, or around a medal.
void runner(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "yellow");
    bool round = e.value("round", 0) > 0;
    double inset = 5, w = e.w - 2 * inset, h = e.h - 2 * inset, length = 2 * (w + h);
    auto at = [&](double turn) -> std::pair<double, double> {
        if (round) return {w / 2 * (1 + std::cos(2 * M_PI * turn)), h / 2 * (1 + std::sin(2 * M_PI * turn))};
        double way = turn * length;
        if (way < w) return {way, 0};
        if (way < w + h) return {w, way - w};
        if (way < 2 * w + h) return {2 * w + h - way, h};
        return {0, length - way};
    };
    if (round) { // the captions of medals stay free
        cairo_rectangle(cr, 0, 0, e.w, e.h * 0.72);
        cairo_clip(cr);
    }
    thinRim(cr, inset - 1, inset - 1, w + 2, h + 2, round ? w : 5, tone.light.alpha(0.55), 2);
    for (int i = 0; i < 26; ++i)
        for (double half : {0.0, 0.5}) {
            auto [x, y] = at(std::fmod(e.time + half + 1 - i * 0.009, 1));
            double r = 5.0 * (1 - i / 26.0);
            setRadial(cr, x + inset, y + inset, r,
                      {{0, Colour(0xFFFFFF, 0.9)}, {0.5, tone.light.alpha(0.6)}, {1, tone.middle.alpha(0)}});
            circle(cr, x + inset, y + inset, r);
            cairo_fill(cr);
        }
}

// A text whose dots come one by one.
void waiting(cairo_t* cr, const Element& e)
{
    TextLook look = captionLook(e.value("size", e.h * 0.6));
    look.align = 0;
    std::string dots(size_t(e.time * 3) + 1, '.');
    drawText(cr, e.text("text") + dots, 6, 0, e.w - 6, e.h, look);
}

// The dark of a cool-down, opening like a clock.
void cooldown(cairo_t* cr, const Element& e)
{
    double r = std::min(e.w, e.h) / 2, from = -M_PI / 2 + 2 * M_PI * e.time;
    if (e.text("frame") == "square")
        roundRect(cr, 0, 0, e.w, e.h, 6);
    else
        circle(cr, e.w / 2, e.h / 2, r - 1);
    cairo_clip(cr);
    cairo_move_to(cr, e.w / 2, e.h / 2);
    cairo_arc(cr, e.w / 2, e.h / 2, r * 2, from, M_PI * 1.5);
    cairo_close_path(cr);
    fill(cr, Colour(0x05080F, 0.68));
    cairo_move_to(cr, e.w / 2, e.h / 2);
    cairo_line_to(cr, e.w / 2 + r * 2 * std::cos(from), e.h / 2 + r * 2 * std::sin(from));
    stroke(cr, Colour(0xBFE3FF, 0.9), 1.6);
}

// What lies inside breathes: drawn larger and smaller again.
double breath(const Element& e) { return 0.9 + 0.1 * std::sin(2 * M_PI * e.time); }

void pulse(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "yellow");
    double r = std::min(e.w, e.h) / 2;
    cairo_translate(cr, e.w / 2, e.h / 2);
    setRadial(cr, 0, 0, r,
              {{0, tone.light.alpha(0.25 + 3 * (breath(e) - 0.8))},
               {0.6, tone.middle.alpha(0.35)},
               {1, tone.middle.alpha(0)}});
    cairo_paint(cr);
    if (e.text("shape").empty()) return;
    double size = 2 * r * 0.72 * breath(e);
    shapes::draw(cr, e.text("shape"), -size / 2, -size / 2, size);
}

// A sign that hops towards what it points at.
void bounce(cairo_t* cr, const Element& e)
{
    double size = std::min(e.w, e.h) * 0.78, way = std::abs(std::sin(M_PI * e.time));
    shapes::draw(cr, e.text("shape"), (e.w - size) / 2, (e.h - size) * (1 - way), size);
}

// A hand that taps, with a ring where it touches.
void tap(cairo_t* cr, const Element& e)
{
    if (!e.text("mirror").empty()) cairo_translate(cr, e.w, 0), cairo_scale(cr, -1, 1);
    double down = std::max(0.0, std::sin(2 * M_PI * e.time)), size = e.w * 0.58, x = e.w * 0.36, y = e.h * 0.3;
    circle(cr, x, y, e.w * (0.08 + 0.2 * e.time));
    stroke(cr, Colour(0xFFF3B0, 0.95 * (1 - e.time)), 4);
    shapes::draw(cr, "finger", x - size * 0.42 + 8 * (1 - down), y - size * 0.08 + 12 * (1 - down), size);
}

void flame(cairo_t* cr, const Element& e)
{
    auto tongue = [&](double scale, Colour low, Colour high, double phase) {
        double t = 2 * M_PI * (e.time + phase), c = e.w / 2, w = e.w * 0.42 * scale, h = e.h * 0.9 * scale,
               y = e.h * 0.98;
        double lean = std::sin(t) * w * 0.3, tall = h * (0.92 + 0.08 * std::sin(t * 2));
        curve(cr,
              {{c, y},
               {c - w, y - h * 0.25},
               {c - w * 0.55 + lean * 0.3, y - h * 0.6},
               {c + lean, y - tall},
               {c + w * 0.55 + lean * 0.3, y - h * 0.55},
               {c + w, y - h * 0.25}},
              true);
        setLinear(cr, 0, y - h, 0, y, {{0, high}, {1, low}});
        cairo_fill(cr);
    };
    tongue(1, 0xF2591E, Colour(0xFFB02E, 0.75), 0);
    tongue(0.68, 0xFFA21E, Colour(0xFFE36B, 0.95), 0.3);
    tongue(0.4, 0xFFF2B0, 0xFFFFFF, 0.6);
}

// Small stars that circle over a stunned head.
void orbit(cairo_t* cr, const Element& e)
{
    constexpr int kStars = 5;
    for (int pass = 0; pass < 2; ++pass) // those behind first
        for (int i = 0; i < kStars; ++i) {
            double a = 2 * M_PI * (i + e.time) / kStars, size = e.h * (0.42 + 0.14 * std::sin(a));
            if ((std::sin(a) > 0) != (pass == 1)) continue;
            shapes::draw(cr, "star", e.w / 2 + (e.w / 2 - e.h * 0.3) * std::cos(a) - size / 2,
                         e.h / 2 + e.h * 0.2 * std::sin(a) - size / 2, size);
        }
}

void scenery(cairo_t* cr, const Element& e)
{
    roundRect(cr, 0, 0, e.w, e.h, e.value("radius", 0));
    cairo_clip(cr);
    drawScenery(cr, e.w, e.h, e.text("hour", "day"), unsigned(e.value("seed", 1) + std::max(e.number, 0)));
}

// Grass in the foreground.
void meadow(cairo_t* cr, const Element& e)
{
    auto hill = [&](double rise, Colour top, Colour bottom) {
        cairo_move_to(cr, 0, e.h);
        cairo_line_to(cr, 0, e.h * (1 - rise));
        cairo_curve_to(cr, e.w * 0.25, e.h * (0.75 - rise), e.w * 0.4, e.h * (1.1 - rise), e.w * 0.6,
                       e.h * (0.98 - rise));
        cairo_curve_to(cr, e.w * 0.75, e.h * (0.85 - rise), e.w * 0.9, e.h * (0.8 - rise), e.w, e.h * (1 - rise));
        cairo_line_to(cr, e.w, e.h);
        cairo_close_path(cr);
        setLinear(cr, 0, e.h * (0.8 - rise), 0, e.h, {{0, top}, {1, bottom}});
        cairo_fill(cr);
    };
    hill(0.8, 0x7DB06A, 0x3E7A55);
    hill(0.55, 0x5E9C5E, 0x245544);
    for (int i = 0; i < int(e.w / 7); ++i) {
        double x = i * 7 + 3 * std::sin(i * 1.7), y = e.h * (0.75 + 0.25 * std::abs(std::sin(i * 12.9))),
               tall = 10 + 8 * std::sin(i * 3.1);
        cairo_move_to(cr, x, y);
        cairo_curve_to(cr, x + 1, y - tall * 0.5, x + 4, y - tall * 0.8, x + 6, y - tall);
        stroke(cr, i % 3 ? Colour(0x9CCB7A, 0.6) : Colour(0x1E4A3A, 0.6), 2);
    }
}

// A painted map: paper with mountains, woods and a road through the points of `road`: "170,330 330,250".
void chart(cairo_t* cr, const Element& e)
{
    fillBox(cr, 0, 0, e.w, e.h, 0, {{0, 0xF2DFB4}, {0.6, 0xE6CB94}, {1, 0xCFA96C}});
    std::mt19937 random(unsigned(e.value("seed", 1)));
    auto chance = [&](double from, double to) { return from + (to - from) * double(random() % 10007) / 10007; };
    for (int i = 0; i < 40; ++i) { // stains and washes of colour
        double x = chance(0, e.w), y = chance(0, e.h), r = chance(40, 170);
        Colour colour = i % 3 ? Colour(0x8FB77A, 0.22) : Colour(0xB98A4E, 0.16);
        setRadial(cr, x, y, r, {{0, colour}, {1, colour.alpha(0)}});
        circle(cr, x, y, r);
        cairo_fill(cr);
    }
    std::vector<std::pair<double, double>> road;
    std::istringstream points(e.text("road"));
    for (std::string point; points >> point;) {
        double x = 0, y = 0;
        std::sscanf(point.c_str(), "%lf,%lf", &x, &y);
        road.emplace_back(x, y);
    }
    // A river crosses behind the road.
    for (auto [width, colour] : {std::pair(34.0, Colour(0x5E8FA8)), std::pair(26.0, Colour(0x8CC4DA))}) {
        cairo_move_to(cr, e.w * 0.42, -10);
        cairo_curve_to(cr, e.w * 0.3, e.h * 0.4, e.w * 0.62, e.h * 0.5, e.w * 0.5, e.h + 20);
        stroke(cr, colour, width);
    }
    // Things stand in rows from far to near, off the road.
    constexpr const char* kThings[] = {"mountain", "tree", "pine", "mountain", "tree", "bush"};
    std::vector<std::tuple<double, double, std::string, double>> things;
    for (int i = 0; i < 150; ++i) {
        double x = chance(-10, e.w), y = chance(10, e.h), size = chance(30, 64);
        bool free = std::abs(x - e.w * 0.46) > 70;
        for (size_t k = 0; k < road.size(); ++k)
            for (double t = 0; t <= 1; t += 0.1) {
                auto [x1, y1] = road[k];
                auto [x2, y2] = road[std::min(k + 1, road.size() - 1)];
                if (std::hypot(x1 + (x2 - x1) * t - x, y1 + (y2 - y1) * t - y + 10) < 62) free = false;
            }
        if (free) things.emplace_back(y, x, kThings[random() % 6], size);
    }
    std::sort(things.begin(), things.end());
    for (const auto& [y, x, name, size] : things)
        shapes::draw(cr, name, x - size / 2, y - size, size * (name == "mountain" ? 1.4 : 0.8));
    for (auto [width, colour] : {std::pair(13.0, Colour(0x7A4E22, 0.55)), std::pair(7.0, Colour(0xFFF1C8, 0.95))}) {
        for (size_t k = 0; k < road.size(); ++k) {
            auto [x, y] = road[k];
            if (!k)
                cairo_move_to(cr, x, y);
            else {
                auto [px, py] = road[k - 1];
                cairo_curve_to(cr, (px + x) / 2, py, (px + x) / 2, y, x, y);
            }
        }
        const double dashes[] = {14, 14};
        cairo_set_dash(cr, dashes, 2, 0);
        cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
        stroke(cr, colour, width);
    }
    cairo_set_dash(cr, nullptr, 0, 0);
    setRadial(cr, e.w / 2, e.h / 2, e.w * 0.62,
              {{0, Colour(0x3B1F08, 0)}, {0.7, Colour(0x3B1F08, 0.05)}, {1, Colour(0x3B1F08, 0.55)}});
    cairo_paint(cr);
}

// The name of the game.
void title(cairo_t* cr, const Element& e)
{
    blurred(cr, 0, 0, e.w, e.h, 6, [&](cairo_t* c) {
        TextLook glow = captionLook(e.h * 0.72);
        glow.colour = glow.low = glow.rim = Colour(0x1A0F3C, 0.9);
        glow.rimWidth = e.h * 0.16;
        drawText(c, e.text("text"), 0, 0, e.w, e.h, glow);
    });
    TextLook look = captionLook(e.h * 0.72);
    look.colour = 0xFFFDF0, look.low = 0xF2B03C;
    look.rim = 0x6B2A14, look.rimWidth = e.h * 0.09;
    drawText(cr, e.text("text"), 0, 0, e.w, e.h, look);
}

// Red from all sides: the leader is close to falling.
void alarm(cairo_t* cr, const Element& e)
{
    cairo_scale(cr, 1, e.h / e.w);
    setRadial(cr, e.w / 2, e.w / 2, e.w * 0.72,
              {{0, Colour(0xD01818, 0)}, {0.6, Colour(0xD01818, 0)}, {1, Colour(0xE02020, 0.85)}});
    cairo_paint(cr);
}

struct Kind {
    void (*paint)(cairo_t*, const Element&);
    double w, h;
    bool states = false; // draws its own pressed look
};
const std::map<std::string, Kind> kKinds = {
    {"panel", {panel, 600, 400}},     {"frame", {frame, 200, 100}},     {"button", {button, 120, 44, true}},
    {"tab", {tab, 110, 40, true}},    {"close", {closeButton, 42, 42}}, {"icon", {icon, 48, 48}},
    {"medal", {medal, 64, 64}},       {"portrait", {portrait, 64, 64}}, {"digits", {digits, 0, 0}},
    {"text", {text, 120, 28}},        {"bar", {bar, 120, 12}},          {"track", {track, 124, 16}},
    {"line", {line, 300, 2}},         {"slot", {slot, 56, 56}},         {"choice", {choice, 60, 60}},
    {"plaque", {plaque, 200, 38}},    {"ribbon", {ribbon, 400, 60}},    {"badge", {badge, 20, 20}},
    {"quad", {quad, 16, 16}},         {"glow", {glow, 80, 80}},         {"group", {group, 16, 16}},
    {"tap", {tap, 100, 100}},         {"chart", {chart, 854, 480}},     {"bounce", {bounce, 40, 48}},
    {"meadow", {meadow, 400, 100}},   {"waiting", {waiting, 170, 36}},  {"rim", {rim, 100, 100}},
    {"scenery", {scenery, 300, 200}}, {"title", {title, 400, 120}},     {"orbit", {orbit, 80, 34}},
    {"redFrame", {alarm, 427, 240}},  {"spell", {spell, 100, 100}},     {"figure", {person, 100, 130}},
    {"bubble", {bubble, 180, 70}},    {"ring", {ring, 100, 100}},       {"stick", {stick, 60, 60}},
    {"sparkle", {sparkle, 100, 100}}, {"runner", {runner, 64, 64}},     {"cooldown", {cooldown, 64, 64}},
    {"pulse", {pulse, 64, 64}},       {"flame", {flame, 25, 34}}};

void paint(cairo_t* cr, const Element& e)
{
    const Kind& kind = kKinds.at(e.node.name());
    auto draw = [&](cairo_t* target) {
        cairo_save(target);
        kind.paint(target, e);
        cairo_restore(target);
        cairo_new_path(target);
        for (const pugi::xml_node& child : e.node.children()) {
            const Kind& own = named(kKinds, child.name(), "kind of picture");
            Element inner = e;
            inner.node = child;
            inner.w = child.attribute("w").as_double(own.w);
            inner.h = child.attribute("h").as_double(own.h);
            cairo_save(target);
            cairo_translate(target, child.attribute("x").as_double(), child.attribute("y").as_double());
            paint(target, inner);
            cairo_restore(target);
        }
    };
    if (e.state == Up || (kind.states && e.state == Pressed)) return draw(cr);
    Canvas layer(int(std::ceil(e.w)), int(std::ceil(e.h)), kDensity);
    if (e.state == Pressed) { // smaller and darker
        cairo_translate(layer, e.w * 0.025, e.h * 0.025);
        cairo_scale(layer, 0.95, 0.95);
    }
    draw(layer);
    cairo_identity_matrix(layer);
    cairo_set_operator(layer, CAIRO_OPERATOR_ATOP);
    if (e.state == Pressed)
        setColour(layer, Colour(0x0A0E18, 0.28));
    else {
        cairo_surface_flush(layer);
        int stride = cairo_image_surface_get_stride(layer);
        for (int y = 0; y < layer.height(); ++y) {
            unsigned char* p = cairo_image_surface_get_data(layer) + y * stride;
            for (int x = 0; x < layer.width(); ++x, p += 4)
                p[0] = p[1] = p[2] = (unsigned char)((p[0] * 29 + p[1] * 150 + p[2] * 77) >> 8);
        }
        cairo_surface_mark_dirty(layer);
        setColour(layer, Colour(0x0A0E18, 0.15));
    }
    cairo_paint(layer);
    cairo_set_source_surface(cr, layer, 0, 0);
    cairo_paint(cr);
}

} // namespace

void begin(Step& step, pugi::xml_document& source)
{
    if (auto parsed = source.load_string(step.read(step.source).c_str()); !parsed)
        throw std::runtime_error(fmt::format("{} at byte {}", parsed.description(), parsed.offset));
    current = &step;
    shapes::load(step);
}

std::string Element::text(const char* attribute, const char* otherwise) const
{
    std::string value = node.attribute(attribute).as_string(otherwise);
    if (size_t at = value.find("{}"); at != std::string::npos) value.replace(at, 2, std::to_string(number));
    if (size_t at = value.find('*'); at != std::string::npos) value.replace(at, 1, glyph);
    return value;
}

double Element::value(const char* attribute, double otherwise) const
{
    return node.attribute(attribute) ? std::stod(text(attribute)) : otherwise;
}

static void addPicture(Atlas& atlas, const std::string& name, Element element)
{
    const Kind& kind = kKinds.at(element.node.name());
    element.w = element.node.attribute("w").as_double(kind.w);
    element.h = element.node.attribute("h").as_double(kind.h);
    if (kind.paint == digits) {
        double size = element.node.attribute("size").as_double(20);
        if (!element.node.attribute("w")) element.w = std::ceil(textWidth(element.glyph, size) + size / 7 + 1);
        if (!element.node.attribute("h")) element.h = std::ceil(size * 1.1 + 2);
    }
    int frames = element.node.attribute("frames").as_int(1);
    Picture& picture =
        atlas.addStrip(name, int(element.w), int(element.h), frames, [element, frames](cairo_t* cr, int frame) {
            Element now = element;
            now.time = double(frame) / frames;
            paint(cr, now);
        });
    picture.px = element.node.attribute("px").as_int();
    picture.py = element.node.attribute("py").as_int();
}

void addPictures(Atlas& atlas, const pugi::xml_node& node, std::string name, State state)
{
    const Kind& kind = named(kKinds, node.name(), "kind of picture");
    if (name.empty()) name = node.attribute("name").value();
    if (name.empty()) throw std::runtime_error(std::string("a picture without a name: ") + node.name());
    if (auto given = node.attribute("state")) state = State(given.as_int());
    Element element{.node = node, .w = 0, .h = 0, .state = state};
    bool states = node.attribute("states").as_bool(kind.states);
    if (size_t open = name.find('['), close = name.find(']'); open != std::string::npos) {
        int from = 0, to = 0;
        if (std::sscanf(name.c_str() + open, "[%d-%d]", &from, &to) != 2) throw std::runtime_error("bad name " + name);
        for (int i = from; i <= to; ++i) {
            element.number = i;
            if (states) element.state = State(i - from);
            addPicture(atlas, name.substr(0, open) + std::to_string(i) + name.substr(close + 1), element);
        }
    } else if (size_t sign = name.find('#'); sign != std::string::npos) {
        std::string glyphs = node.attribute("glyphs").as_string("0123456789");
        for (size_t i = 0; i < glyphs.size();) {
            size_t length = (glyphs[i] & 0x80) == 0 ? 1 : (glyphs[i] & 0xE0) == 0xC0 ? 2 : 3;
            element.glyph = glyphs.substr(i, length);
            addPicture(atlas, name.substr(0, sign) + element.glyph + name.substr(sign + 1), element);
            i += length;
        }
    } else if (size_t star = name.find('*'); star != std::string::npos) {
        std::string pattern = node.attribute("shape").value();
        for (const std::string& rest : shapes::matching(pattern.substr(0, pattern.find('*')))) {
            element.glyph = rest;
            std::string full = name.substr(0, star) + rest + name.substr(star + 1);
            if (!atlas.find(full)) addPicture(atlas, full, element);
        }
    } else {
        addPicture(atlas, name, element);
    }
}

} // namespace look
