/*
 * Holds the table of effects by name and the brushes they share. A Kind constant adds its function
 * to the table while the constants of its file are initialised; draw() later looks the function up
 * and runs it between a save and a restore. An effect run in this way can change the transform or
 * the clip freely, and may call draw() for another one.
 */
#include "Kind.h"

#include "../Step.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace effect
{

static std::map<std::string, Kind::Draw>& kinds()
{
    // A local static is built on the first call, so constants in other files can register in
    // whatever order the files are initialised.
    static std::map<std::string, Kind::Draw> all;
    return all;
}

Kind::Kind(const char* name, Draw draw) { kinds()[name] = draw; }

void draw(cairo_t* cr, const std::string& kind, double progress, double size, Colour colour)
{
    Kind::Draw paint = named(kinds(), kind, "effect");
    cairo_save(cr);
    cairo_new_path(cr);
    paint(cr, progress, size, colour);
    cairo_restore(cr);
}

void use(cairo_t* cr, Colour colour, double alpha) { setColour(cr, colour.alpha(std::clamp(alpha, 0., 1.))); }

double scatter(int i, int salt)
{
    double v = std::sin(i * 12.9898 + salt * 78.233) * 43758.5453;
    // Subtracting the floor brings negative values into range too: -3.2 gives 0.8.
    return v - std::floor(v);
}

void halo(cairo_t* cr, double x, double y, double radius, Colour colour, double alpha, double core)
{
    if (radius <= 0) return;
    setRadial(cr, x, y, radius,
              {{0, mix(colour, kWhite, 0.8).alpha(alpha)}, {core, colour.alpha(alpha * 0.75)}, {1, colour.alpha(0)}});
    cairo_arc(cr, x, y, radius, 0, 2 * M_PI);
    cairo_fill(cr);
}

void ray(cairo_t* cr, double angle, double from, double to, double width)
{
    cairo_save(cr);
    cairo_rotate(cr, angle);
    cairo_move_to(cr, from, 0);
    cairo_curve_to(cr, from + (to - from) * 0.3, -width, from + (to - from) * 0.5, -width * 0.6, to, 0);
    cairo_curve_to(cr, from + (to - from) * 0.5, width * 0.6, from + (to - from) * 0.3, width, from, 0);
    // Cairo keeps the path in device space, so it survives the restore. The curves reach about 0.6
    // of the width on either side.
    cairo_restore(cr);
    cairo_fill(cr);
}

// The inner arc passes through both ends of the outer one, about a centre moved back by 0.9 of the
// thickness. With radius 100, thickness 40 and a half circle, its radius is 106 and the middle is
// 30 thick; shorter spans come out thinner. The path must be empty beforehand, or a line would
// join it to the arc.
void crescent(cairo_t* cr, double radius, double from, double to, double thick)
{
    cairo_arc(cr, 0, 0, radius, from, to);
    double middle = (from + to) / 2, shift = thick * 0.9;
    double a =
        std::atan2(radius * std::sin(to) + shift * std::sin(middle), radius * std::cos(to) + shift * std::cos(middle));
    double b = std::atan2(radius * std::sin(from) + shift * std::sin(middle),
                          radius * std::cos(from) + shift * std::cos(middle));
    cairo_arc_negative(
        cr, -shift * std::cos(middle), -shift * std::sin(middle),
        std::hypot(radius * std::cos(to) + shift * std::cos(middle), radius * std::sin(to) + shift * std::sin(middle)),
        a, b);
    cairo_close_path(cr);
}

} // namespace effect
