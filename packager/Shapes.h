#pragma once

#include "Canvas.h"
#include "Step.h"

/// Drawings stored as text: icons, portraits, ornaments. package/art/shapes.txt explains the format.
namespace shapes
{

/// Reads the drawings, once for each run.
void load(Step& step);
/// The names of the drawings that begin with this text, but without it.
std::vector<std::string> matching(const std::string& beginning);
/// Draws into the square at x, y. "potion:red" draws the potion with the colour `tone` set to red.
void draw(cairo_t* cr, const std::string& name, double x, double y, double size);
Colour colour(const std::string& name);

} // namespace shapes
