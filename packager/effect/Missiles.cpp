// Projectiles. They point to the right.
#include "Kind.h"

#include <cmath>

namespace effect
{

namespace
{

void arrow(cairo_t* cr, double t, double size, Colour colour)
{
    use(cr, colour, 0.35);
    // An angle of M_PI points backwards, so the negative start lies ahead of the middle: the
    // streak runs from 0.5 to -1.7 of the size.
    ray(cr, M_PI, -size * 0.5, size * 1.7, size * 0.13);
    use(cr, kWhite, 0.6);
    ray(cr, M_PI, -size * 0.5, size * 1.1, size * 0.05);
    use(cr, Colour(0x734729), 1);
    cairo_rectangle(cr, -size * 0.65, -1.2, size * 1.25, 2.4);
    cairo_fill(cr);
    use(cr, mix(colour, kWhite, 0.75), 1);
    cairo_move_to(cr, size, 0);
    cairo_line_to(cr, size * 0.5, -size * 0.14);
    cairo_line_to(cr, size * 0.6, 0);
    cairo_line_to(cr, size * 0.5, size * 0.14);
    cairo_fill(cr);
    // The two feathers are mirror images, the upper one lighter.
    for (int side : {-1, 1}) {
        use(cr, side < 0 ? mix(colour, kWhite, 0.4) : colour, 1);
        cairo_move_to(cr, -size * 0.45, 0);
        cairo_line_to(cr, -size * 0.6, side * size * 0.14);
        cairo_line_to(cr, -size * 0.85, side * size * 0.14);
        cairo_line_to(cr, -size * 0.7, 0);
        cairo_fill(cr);
    }
}
const Kind arrowKind("arrow", arrow);

void arrowDown(cairo_t* cr, double t, double size, Colour colour)
{
    // A positive quarter turn takes the right to the bottom, because y grows downwards.
    cairo_rotate(cr, M_PI / 2);
    arrow(cr, t, size, colour);
}
const Kind arrowDownKind("arrowdown", arrowDown);

void knife(cairo_t* cr, double t, double size, Colour colour)
{
    use(cr, colour, 0.5);
    ray(cr, M_PI, -size * 0.4, size * 1.6, size * 0.16);
    use(cr, Colour(0x4C4059), 1);
    // The handle ends where the blade begins, at -0.15 of the size, so the two meet without a gap.
    cairo_rectangle(cr, -size * 0.6, -size * 0.08, size * 0.45, size * 0.16);
    cairo_fill(cr);
    use(cr, mix(colour, kWhite, 0.8), 1);
    cairo_move_to(cr, size * 0.8, 0);
    cairo_line_to(cr, -size * 0.15, -size * 0.2);
    cairo_line_to(cr, -size * 0.15, size * 0.16);
    cairo_fill(cr);
}
const Kind knifeKind("knife", knife);

void leaf(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 3; i++) {
        cairo_save(cr);
        // Each leaf follows the one before by 0.55 of the size, with its own phase. The sines
        // cover whole periods, so the sway can repeat without a jump.
        cairo_translate(cr, -i * size * 0.55, std::sin(t * 2 * M_PI + i * 2) * size * 0.25);
        cairo_rotate(cr, std::sin(t * 2 * M_PI + i) * 0.5);
        // The larger dark leaf under the lighter one serves as its rim.
        use(cr, mix(colour, kDark, 0.45), 1);
        ray(cr, 0, -size * 0.5, size * 0.5, size * 0.2);
        use(cr, mix(colour, kWhite, 0.2 * i), 1);
        ray(cr, 0, -size * 0.42, size * 0.42, size * 0.14);
        cairo_restore(cr);
    }
}
const Kind leafKind("leaf", leaf);

void flask(cairo_t* cr, double t, double size, Colour colour)
{
    cairo_save(cr);
    // One full turn, so that t = 1 looks like t = 0.
    cairo_rotate(cr, t * 2 * M_PI);
    halo(cr, 0, 0, size, colour, 0.4);
    use(cr, mix(colour, kDark, 0.5), 1);
    // Body and neck share one path and one fill. Both run clockwise, so their overlap counts as
    // inside.
    cairo_arc(cr, 0, size * 0.12, size * 0.46, 0, 2 * M_PI);
    cairo_rectangle(cr, -size * 0.16, -size * 0.66, size * 0.32, size * 0.4);
    cairo_fill(cr);
    use(cr, mix(colour, kWhite, 0.25), 1);
    // The smaller disc leaves a dark rim 0.1 of the size wide.
    cairo_arc(cr, 0, size * 0.12, size * 0.36, 0, 2 * M_PI);
    cairo_fill(cr);
    use(cr, kWhite, 0.8);
    cairo_arc(cr, -size * 0.13, 0, size * 0.1, 0, 2 * M_PI);
    cairo_fill(cr);
    cairo_restore(cr);
}
const Kind flaskKind("flask", flask);

} // namespace

} // namespace effect
