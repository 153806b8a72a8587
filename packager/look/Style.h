#pragma once

#include "Kind.h"

/// What all kinds of pictures draw with.
namespace look
{

struct Tone {
    Colour light, middle, dark;
};
Tone toneNamed(const std::string& name);
/// The element's attribute `tone`.
Tone toneOf(const Element& e, const char* otherwise);
/// The tone of a rank of goods: white, green, blue, violet, gold.
const char* rankTone(int rank);

void goldRim(cairo_t* cr, double x, double y, double w, double h, double radius, double width);
void thinRim(cairo_t* cr, double x, double y, double w, double h, double radius, Colour colour, double width = 1);
void fillBox(cairo_t* cr, double x, double y, double w, double h, double radius, std::initializer_list<Stop> stops);
void shadow(cairo_t* cr, double x, double y, double w, double h, double radius, double soft);
/// A plaque with a text, pointed at both ends.
void banner(cairo_t* cr, double x, double y, double w, double h, const Tone& tone, const std::string& text,
            double size);
TextLook captionLook(double size);

/// Somebody standing, or at a time of an action; the feet at the origin.
void drawFigure(cairo_t* cr, const std::string& name, int outfit, int action = -1, double time = 0);

} // namespace look
