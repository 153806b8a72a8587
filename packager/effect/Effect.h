#pragma once
#include "../Canvas.h"

// Sparks, slashes, fire, ice and the like, drawn at the origin for a progress from 0 to 1.
namespace effect
{

void draw(cairo_t*, const std::string& kind, double progress, double size, Colour);

} // namespace effect
