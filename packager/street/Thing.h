#pragma once

// How to add a thing that streets can show
//
// A thing is a function that draws it with its foot at t.x, t.y, and a constant below it that registers the function:
//
//     // A heap of hay.
//     void hay(cairo_t* cr, const Thing& t)
//     {
//         groundShadow(cr, t.x, t.y, t.size * 0.5);
//         ellipse(cr, t.x, t.y - t.size * 0.2, t.size * 0.5, t.size * 0.25);
//         fill(cr, t.colour("colour", 0xE8C860));
//     }
//     const Kind hayKind("hay", hay);
//
// Then every street can use "hay 300 405 60 colour=D8B850". To see the result:
//
//     build/test/packager/packager --png /tmp/look streets package/art/streets/town1.street

#include "../Canvas.h"

#include <map>

namespace street
{

/// Random numbers that are the same in every run.
struct Random {
    unsigned seed;
    double operator()(double from = 0, double to = 1)
    {
        seed = seed * 1664525u + 1013904223u;
        return from + (to - from) * (seed >> 8) / 16777216.0;
    }
};

/// A line of a street file.
struct Thing {
    std::string kind;
    double x = 0, y = 0, size = 100;
    std::map<std::string, std::string> values;
    double time = 0;      ///< for moving things: from 0 to below 1
    double length = 2048; ///< length of its layer, after which it repeats

    double number(const char* name, double otherwise) const;
    Colour colour(const char* name, unsigned otherwise) const;
    std::string text(const char* name) const;
    Random random() const { return {unsigned(x * 7 + y * 13 + size) * 2654435761u + unsigned(number("seed", 1))}; }
};

/// Registers the function that draws a thing.
struct Kind {
    using Draw = void (*)(cairo_t*, const Thing&);
    Kind(const char* name, Draw draw);
};
void draw(cairo_t* cr, const Thing& thing);

/// The colours of outlines, light and shade in all streets.
constexpr Colour kInk = 0x2A2030, kWarm = 0xFFF2CC, kShadow = 0x2F2A55;

void ellipse(cairo_t* cr, double x, double y, double rx, double ry);
void groundShadow(cairo_t* cr, double x, double y, double half);
void line(cairo_t* cr, std::initializer_list<std::pair<double, double>> points, double width, Colour colour);
void box(cairo_t* cr, double x, double y, double w, double h, Colour high, Colour low, bool rim = true);

} // namespace street
