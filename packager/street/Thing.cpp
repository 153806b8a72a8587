/*
 * Finds the function that draws a thing by its name, and offers the shapes that things share. Kind
 * constants fill the map behind kinds(), and draw() looks up a thing's kind there and calls the
 * function. That function reads its options through number(), colour() and text(), which fall back
 * if the line doesn't give one.
 */
#include "Thing.h"

#include "../Step.h"

#include <algorithm>
#include <cmath>

namespace street
{

// Built at the first call, because Kind constants of other source files register before main in no
// fixed order; a plain global map might not exist yet.
static std::map<std::string, Kind::Draw>& kinds()
{
    static std::map<std::string, Kind::Draw> all;
    return all;
}

Kind::Kind(const char* name, Draw draw) { kinds()[name] = draw; }

void draw(cairo_t* cr, const Thing& thing) { named(kinds(), thing.kind, "thing for streets")(cr, thing); }

double Thing::number(const char* name, double otherwise) const
{
    auto found = values.find(name);
    return found == values.end() ? otherwise : std::stod(found->second);
}

Colour Thing::colour(const char* name, unsigned otherwise) const
{
    auto found = values.find(name);
    return Colour(found == values.end() ? otherwise : unsigned(std::stoul(found->second, nullptr, 16)));
}

std::string Thing::text(const char* name) const
{
    auto found = values.find(name);
    return found == values.end() ? "" : found->second;
}

void ellipse(cairo_t* cr, double x, double y, double rx, double ry)
{
    cairo_save(cr);
    cairo_translate(cr, x, y);
    // A scale of zero would put cairo into an error state and stop all further drawing.
    cairo_scale(cr, std::max(rx, 0.01), std::max(ry, 0.01));
    cairo_arc(cr, 0, 0, 1, 0, 2 * M_PI);
    // The path keeps its shape, but a later stroke isn't stretched with it.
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

void box(cairo_t* cr, double x, double y, double w, double h, Colour high, Colour low, bool rim)
{
    cairo_rectangle(cr, x, y, w, h);
    setLinear(cr, x, y, x, y + h, {{0, high}, {1, low}});
    if (!rim) return cairo_fill(cr);
    cairo_fill_preserve(cr);
    stroke(cr, mix(low, kInk, 0.6), 1.4);
}

} // namespace street
