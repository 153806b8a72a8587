#pragma once
#include "Effect.h"

// A new effect is a function that draws it for a progress `t`, and below it "const Kind sparkKind("spark", spark);".
// Then figures, layouts and atlases may name it. Here stands what all of them draw with.
namespace effect
{

struct Kind {
    using Draw = void (*)(cairo_t*, double t, double size, Colour);
    Kind(const char* name, Draw draw);
};

constexpr Colour kWhite = 0xFFFFFF, kHot = 0xFF8C26, kDark = 0x291440;

void use(cairo_t* cr, Colour colour, double alpha);
/// The same scattered numbers for every run.
double scatter(int i, int salt = 0);
void halo(cairo_t* cr, double x, double y, double radius, Colour colour, double alpha, double core = 0.3);
/// A pointed ray from the middle, thickest near its root.
void ray(cairo_t* cr, double angle, double from, double to, double width);
void crescent(cairo_t* cr, double radius, double from, double to, double thick);

} // namespace effect
