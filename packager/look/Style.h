#pragma once

#include "Kind.h"

/// Functions that all kinds of pictures share.
namespace look
{

struct Tone {
    Colour light, middle, dark;
};
Tone toneNamed(const std::string& name);
/// The element's attribute `tone`.
Tone toneOf(const Element& e, const char* otherwise);
/// The tone of a rank of goods: grey, green, azure, violet, gold.
const char* rankTone(int rank);

void goldRim(cairo_t* cr, double x, double y, double w, double h, double radius, double width);
void thinRim(cairo_t* cr, double x, double y, double w, double h, double radius, Colour colour, double width = 1);
void fillBox(cairo_t* cr, double x, double y, double w, double h, double radius, std::initializer_list<Stop> stops);
void shadow(cairo_t* cr, double x, double y, double w, double h, double radius, double soft);
/// A plaque with a text, pointed at both ends.
void banner(cairo_t* cr, double x, double y, double w, double h, const Tone& tone, const std::string& text,
            double size);
TextLook captionLook(double size);

/// Draws a figure standing, or at a time of an action, with its feet at the origin.
void drawFigure(cairo_t* cr, const std::string& name, int outfit, int action = -1, double time = 0);

} // namespace look
