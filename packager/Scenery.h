#pragma once

#include "Canvas.h"

/// A wide landscape of peaks in mist with towers on their ridges, for title screens, maps and cards.
/// `hour` is dawn, day, dusk or night; equal seeds give equal mountains.
void drawScenery(cairo_t* cr, double w, double h, const std::string& hour, unsigned seed);

/// Two ridges along the lower edge and a tower, in this colour and with its opacity.
void drawHills(cairo_t* cr, double w, double h, Colour colour);
