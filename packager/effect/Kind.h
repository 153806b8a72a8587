#pragma once
#include "Effect.h"

// To add an effect, write a function that draws it for a progress `t`, and below it "const Kind sparkKind("spark",
// spark);". Figures, layouts and atlases can then use it by its name. Below are the functions that effects share.
namespace effect
{

struct Kind {
    using Draw = void (*)(cairo_t*, double t, double size, Colour);
    Kind(const char* name, Draw draw);
};

constexpr Colour kWhite = 0xFFFFFF, kHot = 0xFF8C26, kDark = 0x291440;

void use(cairo_t* cr, Colour colour, double alpha);
/// A pseudo-random number from 0 to 1 that depends only on the arguments.
double scatter(int i, int salt = 0);
void halo(cairo_t* cr, double x, double y, double radius, Colour colour, double alpha, double core = 0.3);
/// A pointed ray from the middle, thickest near its root.
void ray(cairo_t* cr, double angle, double from, double to, double width);
void crescent(cairo_t* cr, double radius, double from, double to, double thick);

} // namespace effect
