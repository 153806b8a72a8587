/*
 * Paints small animated effects with cairo around the origin of the caller's coordinate system,
 * scaled by a size and tinted by a colour. An effect is looked up by name in a table and its
 * function is called with a progress value meant to run from 0 to 1, from which positions, widths
 * and opacity are worked out afresh. No state is kept between calls, so a frame can be drawn alone
 * or out of order. The larger effects are built from a few shared shapes and sometimes from one
 * another. Missiles and beams point along positive x, and effects that rise from the ground grow
 * towards negative y.
 */
#include "FigureEffects.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace effect
{
namespace
{

constexpr double pi = std::numbers::pi;
constexpr Colour kWhite = 0xFFFFFF, kHot = 0xFF8C26, kDark = 0x291440;

// The clamp lets effects pass fades that run slightly below 0 or above 1. The colour set here is
// replaced by the gradient of any later halo, so it has to be chosen again after one.
void use(cairo_t* cr, Colour colour, double alpha) { setColour(cr, colour.alpha(std::clamp(alpha, 0., 1.))); }

// The same scattered numbers for every run.
double scatter(int i, int salt = 0)
{
    // The result lies in the range from 0 up to but not including 1 and depends on the two
    // integers alone, so a particle keeps its place from frame to frame. Different salts give one
    // particle unrelated values for angle, length and size. With both arguments 0 the sine is 0
    // and so is the result.
    double v = std::sin(i * 12.9898 + salt * 78.233) * 43758.5453;
    // Subtracting the floor also works for negative values: -0.25 gives 0.75, where a plain
    // remainder would stay negative.
    return v - std::floor(v);
}

// Unlike use(), this passes alpha on unclamped, so callers keep it within 0 to 1 themselves.
// `core` is the fraction of the radius at which the full tint sits before it fades to nothing at
// the rim.
void halo(cairo_t* cr, double x, double y, double radius, Colour colour, double alpha, double core = 0.3)
{
    // Particles at the very start of their life have radius 0. Returning here leaves the current
    // source and path as they were.
    if (radius <= 0) return;
    setRadial(cr, x, y, radius,
              {{0, mix(colour, kWhite, 0.8).alpha(alpha)}, {core, colour.alpha(alpha * 0.75)}, {1, colour.alpha(0)}});
    cairo_arc(cr, x, y, radius, 0, 2 * pi);
    cairo_fill(cr);
}

// A pointed ray from the middle, thickest near its root.
void ray(cairo_t* cr, double angle, double from, double to, double width)
{
    // `from` may be negative, which starts the ray behind the origin. With an angle of pi, a
    // `from` of -50 and a `to` of 170, it runs from x = 50 back to x = -170, which is how the
    // missiles get their trails.
    cairo_save(cr);
    cairo_rotate(cr, angle);
    cairo_move_to(cr, from, 0);
    // The widths are those of control points, which the curve does not reach, so the ray's real
    // half thickness peaks at about 0.6 of `width`.
    cairo_curve_to(cr, from + (to - from) * 0.3, -width, from + (to - from) * 0.5, -width * 0.6, to, 0);
    cairo_curve_to(cr, from + (to - from) * 0.5, width * 0.6, from + (to - from) * 0.3, width, from, 0);
    // Cairo keeps path points already transformed, so the rotation can be undone before filling
    // without moving the shape.
    cairo_restore(cr);
    cairo_fill(cr);
}

// Adds a moon shape to the path and leaves filling to the caller. The outer arc is centred on the
// origin; the inner one is centred a little way back from the bulge and passes through the same
// two end points, so the tips are sharp. The path should be empty beforehand, because cairo_arc
// draws a line from any current point.
void crescent(cairo_t* cr, double radius, double from, double to, double thick)
{
    cairo_arc(cr, 0, 0, radius, from, to);
    // `thick` steers the thickness but does not equal it. With radius 100, thick 40 and a half
    // circle, the shift is 36, the inner radius is about 106.3, and the middle is 136 - 106.3, or
    // about 29.7 thick.
    double middle = (from + to) / 2, shift = thick * 0.9;
    double a =
        std::atan2(radius * std::sin(to) + shift * std::sin(middle), radius * std::cos(to) + shift * std::cos(middle));
    double b = std::atan2(radius * std::sin(from) + shift * std::sin(middle),
                          radius * std::cos(from) + shift * std::cos(middle));
    // The inner arc runs backwards from the `to` end to the `from` end. Cairo lowers the second
    // angle by full turns until it is below the first, so a jump in the atan2 results does no
    // harm.
    cairo_arc_negative(
        cr, -shift * std::cos(middle), -shift * std::sin(middle),
        std::hypot(radius * std::cos(to) + shift * std::cos(middle), radius * std::sin(to) + shift * std::sin(middle)),
        a, b);
    cairo_close_path(cr);
}

void spark(cairo_t* cr, double t, double size, Colour colour)
{
    // The squared progress keeps the burst bright early on and drops it quickly at the end: 0.75
    // at half time, 0 at the finish.
    double fade = 1 - t * t;
    halo(cr, 0, 0, size * (0.35 + 0.35 * t), colour, 0.8 * fade);
    for (int i = 0; i < 9; i++) {
        // Nine even directions, each pushed on by up to half a radian so the burst looks
        // irregular. The added 0.15 gives rays some length at progress 0, about 0.39 of their base
        // length.
        double angle = i * 2 * pi / 9 + scatter(i) * 0.5,
               length = size * (0.45 + 0.55 * scatter(i, 1)) * std::sqrt(t + 0.15);
        use(cr, colour, fade);
        // The root travels outwards faster than the tip, so the rays detach from the middle. The
        // constant 0.6 keeps them from thinning to nothing while they are still fading.
        ray(cr, angle, length * t * 0.7, length, size * 0.085 * fade + 0.6);
        use(cr, kWhite, fade);
        ray(cr, angle, length * t * 0.75, length * 0.9, size * 0.045 * fade + 0.3);
    }
}

void slash(cairo_t* cr, double t, double size, Colour colour)
{
    // The sweep is complete at about 0.45 of the progress, just before the fade begins at 0.5. The
    // fade also narrows the crescents below, so the stroke thins as it vanishes.
    double open = std::min(1., t * 2.2), fade = t < 0.5 ? 1 : 2 - 2 * t;
    cairo_save(cr);
    cairo_rotate(cr, -0.6);
    cairo_scale(cr, 1, 0.55);
    use(cr, colour, 0.75 * fade);
    crescent(cr, size, -2.3, -2.3 + 3.4 * open, size * 0.42 * fade);
    cairo_fill(cr);
    use(cr, kWhite, fade);
    crescent(cr, size * 0.98, -2.1, -2.1 + 3.0 * open, size * 0.2 * fade);
    cairo_fill(cr);
    cairo_restore(cr);
}

void claw(cairo_t* cr, double t, double size, Colour colour)
{
    // The marks start a fifth of the way open and are full length at 0.4. Opacity falls from
    // halfway on, but is still 0.2 at the end.
    double open = std::min(1., t * 2 + 0.2), fade = 1 - std::max(0., t - 0.5) * 1.6;
    for (int i = -1; i <= 1; i++) {
        cairo_save(cr);
        cairo_translate(cr, i * size * 0.32, -std::abs(i) * size * 0.05);
        cairo_rotate(cr, 1.15);
        for (int core = 0; core < 2; core++) {
            use(cr, core ? kWhite : colour, fade);
            ray(cr, 0, -size * 0.8, -size * 0.8 + size * 1.6 * open, size * (core ? 0.05 : 0.11) * fade);
        }
        cairo_restore(cr);
    }
}

void stab(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = 1 - t * t, far = size * (0.6 + 0.8 * t);
    // Five parallel thrusts: the middle one is white, thickest and furthest forward, and the outer
    // ones lag behind and spread slightly.
    for (int i = -2; i <= 2; i++) {
        cairo_save(cr);
        cairo_translate(cr, -std::abs(i) * size * 0.2, i * size * 0.11);
        use(cr, i ? colour : kWhite, fade);
        ray(cr, i * 0.05, far * t * 0.8 - size * 0.2, far * (1 - std::abs(i) * 0.18), size * (i ? 0.045 : 0.1) * fade);
        cairo_restore(cr);
    }
}

void ring(cairo_t* cr, double t, double size, Colour colour)
{
    // The square root makes the ring shoot out and then slow down: at a quarter of the progress it
    // has covered half of its growth.
    double radius = size * (0.3 + 0.7 * std::sqrt(t)), fade = 1 - t;
    cairo_save(cr);
    cairo_scale(cr, 1, 0.32);
    cairo_arc(cr, 0, 0, radius, 0, 2 * pi);
    // The squash is undone before stroking because cairo applies the current transformation to the
    // pen. Stroking while squashed would thin the line at the top and bottom of the ellipse.
    cairo_restore(cr);
    use(cr, colour, 0.7 * fade);
    cairo_set_line_width(cr, size * 0.14 * fade + 1);
    // Keeping the path lets the narrower white line follow exactly the same ellipse.
    cairo_stroke_preserve(cr);
    use(cr, kWhite, fade);
    cairo_set_line_width(cr, size * 0.05 * fade + 0.6);
    cairo_stroke(cr);
}

void dust(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 7; i++) {
        // `side` runs from -1 to 1 across the seven puffs, so they drift apart from the middle,
        // while the puffs themselves grow from half to one and a half times their base radius.
        double side = (i - 3) / 3.0, r = size * (0.1 + 0.12 * scatter(i)) * (0.5 + t);
        double x = side * size * (0.35 + 0.5 * t), y = -r * 0.7 - size * 0.2 * t * scatter(i, 2);
        use(cr, mix(colour, kDark, 0.2), 0.55 * (1 - t));
        cairo_arc(cr, x, y + 1, r, 0, 2 * pi);
        cairo_fill(cr);
        use(cr, mix(colour, kWhite, 0.4), 0.7 * (1 - t));
        // A smaller, lighter disc moved up and left over the dark one makes the puff look round
        // and lit.
        cairo_arc(cr, x - r * 0.15, y - r * 0.15, r * 0.8, 0, 2 * pi);
        cairo_fill(cr);
    }
}

// Tongues of flame around a hot core; `lean` pulls them backwards.
void flames(cairo_t* cr, double t, double size, Colour colour, double lean)
{
    halo(cr, 0, 0, size * 1.25, colour, 0.45);
    for (int layer = 0; layer < 3; layer++) {
        double r = size * (0.78 - layer * 0.22);
        use(cr,
            layer == 0   ? mix(colour, Colour(0xCC1A1A), 0.35)
            : layer == 1 ? colour
                         : mix(colour, Colour(0xFFFFCC), 0.75),
            0.95);
        // An even count makes long and short points alternate all the way round, with a short one
        // at both ends of the loop.
        constexpr int n = 14;
        for (int i = 0; i <= n; i++) {
            double angle = i * 2 * pi / n, tongue = i % 2 ? 1.0 : 0.72;
            // The wobble covers one full turn over the progress, so the shape at 1 matches the
            // shape at 0 and the effect can be repeated.
            double wave = 0.12 * std::sin(t * 2 * pi + i * 1.9);
            double x = std::cos(angle) * r * (tongue + wave), y = std::sin(angle) * r * (tongue + wave);
            // Stretching just the left half gives a tail behind something moving right. A lean of
            // 0.9 puts a point at x = -10 out at -19.
            if (x < 0) x *= 1 + lean;
            if (i == 0)
                cairo_move_to(cr, x, y);
            else
                cairo_line_to(cr, x, y);
        }
        cairo_close_path(cr);
        cairo_fill(cr);
    }
}

void fireball(cairo_t* cr, double t, double size, Colour colour) { flames(cr, t, size, colour, 0.9); }

void flamewall(cairo_t* cr, double t, double size, Colour colour)
{
    // The clamp keeps the wall from starting or ending at zero height: at progress 0 and 1 it
    // still has about 0.37 of its full growth.
    double grow = std::sin(std::clamp(t, 0.12, 0.88) * pi);
    halo(cr, 0, -size * 0.3, size, colour, 0.4 * grow);
    // Layers are the outer loop so that all the broad red tongues lie behind all the narrower,
    // paler ones, instead of covering their neighbours' cores.
    for (int layer = 0; layer < 3; layer++)
        for (int i = 0; i < 7; i++) {
            double sway = std::sin(t * 9 + i * 1.7), h = size * (0.7 + 0.35 * scatter(i)) * (1 - layer * 0.27) * grow;
            double x = (i - 3) * size * 0.27, w = size * 0.2 * (1 - layer * 0.25);
            cairo_move_to(cr, x - w, 0);
            cairo_curve_to(cr, x - w * 1.2, -h * 0.5, x - w * 0.2 + sway * w * 0.4, -h * 0.6, x + sway * w, -h * 1.2);
            cairo_curve_to(cr, x + w * 0.6 + sway * w * 0.4, -h * 0.6, x + w * 1.3, -h * 0.4, x + w, 0);
            cairo_close_path(cr);
            use(cr, layer == 0 ? mix(colour, 0xCC1A1A, 0.4) : layer == 1 ? colour : mix(colour, 0xFFFFCC, 0.75), 0.92);
            cairo_fill(cr);
        }
}

void blast(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = 1 - t;
    halo(cr, 0, 0, size * (0.6 + 0.5 * t), colour, fade);
    // Each puff flies out while shrinking to a quarter of its radius and darkening. Its lighter
    // disc is drawn slightly nearer the middle, where the flash is.
    for (int i = 0; i < 12; i++) {
        double angle = i * 2 * pi / 12 + scatter(i),
               far = size * (0.15 + 0.6 * std::sqrt(t)) * (0.6 + 0.4 * scatter(i, 3));
        double r = size * 0.26 * (1 - 0.75 * t) * (0.6 + 0.6 * scatter(i, 4));
        double x = std::cos(angle) * far, y = std::sin(angle) * far * 0.85;
        use(cr, mix(mix(colour, kHot, 0.5), kDark, t * 0.8), 0.9 * fade + 0.05);
        cairo_arc(cr, x, y, r, 0, 2 * pi);
        cairo_fill(cr);
        use(cr, mix(colour, Colour(0xFFF2B2), 0.8 - 0.6 * t), fade);
        cairo_arc(cr, x * 0.9, y * 0.9 - r * 0.15, r * 0.62, 0, 2 * pi);
        cairo_fill(cr);
    }
    // The burst runs faster than the puffs and is over at about 0.77. The cap matters: at 1.3 its
    // fade would be negative, and its halo does not clamp opacity.
    spark(cr, std::min(1., t * 1.3), size, colour);
}

void ice(cairo_t* cr, double t, double size, Colour colour)
{
    // The crystals reach full height at a third of the progress. The fade starts at 0.75 with (1 -
    // 0.75) * 4 = 1, so there is no jump in opacity.
    double grow = std::min(1., t * 3), fade = t > 0.75 ? (1 - t) * 4 : 1;
    halo(cr, 0, -size * 0.2, size * 0.9, colour, 0.35 * fade);
    // The outermost crystals are drawn first and the middle one last, so the tallest overlaps its
    // neighbours. Heights go from 0.55 of the size at the edges to 1.15 in the middle.
    for (int i : {0, 6, 1, 5, 2, 4, 3}) {
        double lean = (i - 3) * 0.2, height = size * (1.15 - std::abs(i - 3) * 0.2) * grow, w = size * 0.13;
        cairo_save(cr);
        cairo_translate(cr, (i - 3) * size * 0.19, 0);
        cairo_rotate(cr, lean);
        cairo_move_to(cr, -w, 0);
        cairo_line_to(cr, -w * 0.8, -height * 0.7);
        cairo_line_to(cr, 0, -height);
        cairo_line_to(cr, w * 0.8, -height * 0.65);
        cairo_line_to(cr, w, 0);
        cairo_close_path(cr);
        use(cr, mix(colour, kWhite, 0.25), 0.9 * fade);
        cairo_fill_preserve(cr);
        use(cr, mix(colour, Colour(0x1A3380), 0.6), 0.9 * fade);
        cairo_set_line_width(cr, 1.2);
        cairo_stroke(cr);
        cairo_move_to(cr, -w * 0.75, -2);
        cairo_line_to(cr, -w * 0.6, -height * 0.68);
        cairo_line_to(cr, 0, -height);
        cairo_line_to(cr, -w * 0.05, -2);
        cairo_close_path(cr);
        use(cr, kWhite, 0.7 * fade);
        cairo_fill(cr);
        cairo_restore(cr);
    }
}

void bolt(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = t < 0.7 ? 1 : (1 - t) / 0.3;
    // The salt holds one shape for a seventh of the progress and then switches, which gives a
    // flicker rather than a smooth wobble. All three passes use the same salt, so the white core
    // stays inside its glow.
    int salt = int(t * 7);
    for (int pass = 0; pass < 3; pass++) {
        use(cr, pass == 2 ? kWhite : colour, pass == 0 ? 0.3 * fade : fade);
        cairo_set_line_width(cr, size * (pass == 0 ? 0.11 : pass == 1 ? 0.045 : 0.018));
        cairo_set_line_join(cr, CAIRO_LINE_JOIN_BEVEL);
        for (int branch = 0; branch < 3; branch++) {
            // The main stroke starts one size above the origin. The two side branches start at
            // 0.45 and 0.15 of the size above it, near the axis, and wander right and left
            // respectively.
            double x = 0, y = branch == 0 ? -size : -size * (0.75 - 0.3 * branch);
            int steps = branch == 0 ? 9 : 4;
            if (branch) x = (scatter(branch, salt) - 0.5) * size * 0.15;
            cairo_move_to(cr, x, y);
            for (int i = 1; i <= steps; i++) {
                // The last step of the main stroke is forced to x = 0, and nine steps of a ninth
                // bring y to 0, so it strikes the origin where the halo is.
                x = branch == 0 ? (i == steps ? 0 : (scatter(i, salt) - 0.5) * size * 0.22)
                                : x + (branch == 1 ? 1 : -1) * size * 0.07 * scatter(i, salt + 5);
                y += branch == 0 ? size / 9 : size * 0.06;
                cairo_line_to(cr, x, y);
            }
            cairo_stroke(cr);
        }
    }
    halo(cr, 0, 0, size * 0.22, colour, fade);
}

void shield(cairo_t* cr, double t, double size, Colour colour)
{
    setRadial(
        cr, 0, 0, size,
        {{0, Colour(0xFFFFFF, 0.2)}, {0.7, colour.alpha(0.1)}, {0.97, colour.alpha(0.65)}, {1, Colour(0xFFFFFF, 0.8)}});
    cairo_arc(cr, 0, 0, size, 0, 2 * pi);
    cairo_fill(cr);
    cairo_set_line_width(cr, size * 0.035);
    for (int i = 0; i < 3; i++) {
        cairo_save(cr);
        cairo_rotate(cr, i * pi / 3);
        // Changing widths make the circles look like hoops turning in depth. The factor stays
        // between 0.05 and 0.95; a factor of 0 would give a matrix cairo cannot invert and put the
        // context into an error state.
        cairo_scale(cr, std::abs(std::cos((t + i / 3.0) * pi)) * 0.9 + 0.05, 1);
        cairo_arc(cr, 0, 0, size * 0.96, 0, 2 * pi);
        cairo_restore(cr);
        use(cr, mix(colour, kWhite, 0.5), 0.45);
        cairo_stroke(cr);
    }
}

void vortex(cairo_t* cr, double t, double size, Colour colour)
{
    halo(cr, 0, 0, size * 1.05, mix(colour, kDark, 0.5), 0.85, 0.6);
    for (int arm = 0; arm < 4; arm++) {
        use(cr, arm % 2 ? mix(colour, kWhite, 0.6) : colour, 0.85);
        cairo_set_line_width(cr, size * 0.06);
        cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
        for (int i = 0; i <= 18; i++) {
            double r = size * (0.2 + 0.75 * i / 18.0), angle = arm * pi / 2 - i * 0.16 + t * pi / 2;
            // With no current point, cairo_line_to acts as a move, so the first step starts the
            // arm. This relies on the path being empty, which the stroke after each arm ensures.
            cairo_line_to(cr, std::cos(angle) * r, std::sin(angle) * r * 0.62);
        }
        cairo_stroke(cr);
    }
    use(cr, kDark, 1);
    cairo_save(cr);
    cairo_scale(cr, 1, 0.75);
    cairo_arc(cr, 0, 0, size * 0.3, 0, 2 * pi);
    cairo_restore(cr);
    cairo_fill(cr);
}

void beam(cairo_t* cr, double t, double size, Colour colour)
{
    // Two full pulses over the progress, between 0.85 and 1.15 of the normal thickness.
    double pulse = 1 + 0.15 * std::sin(t * 4 * pi);
    for (int pass = 0; pass < 3; pass++) {
        double h = size * (pass == 0 ? 0.15 : pass == 1 ? 0.1 : 0.045) * pulse;
        use(cr, pass == 2 ? kWhite : colour, pass == 0 ? 0.35 : 0.85);
        cairo_move_to(cr, 0, 0);
        cairo_curve_to(cr, size * 0.1, -h, size * 0.2, -h, size * 0.3, -h);
        cairo_line_to(cr, size * 1.9, -h);
        // The half circle starts where the upper edge ends and finishes where the lower edge
        // begins, rounding the far end without a gap.
        cairo_arc(cr, size * 1.9, 0, h, -pi / 2, pi / 2);
        cairo_line_to(cr, size * 0.3, h);
        cairo_curve_to(cr, size * 0.2, h, size * 0.1, h, 0, 0);
        cairo_fill(cr);
    }
    halo(cr, 0, 0, size * 0.22 * pulse, colour, 1);
    halo(cr, size * 1.9, 0, size * 0.3 * pulse, colour, 0.9);
}

void motes(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 12; i++) {
        // Each mote starts at its own point in a repeating life: an offset of 0.7 at progress 0.4
        // gives 1.1, which wraps to 0.1. Size and opacity both follow a sine that is 0 at either
        // end, so the jump back to the ground is not seen.
        double life = std::fmod(t + scatter(i), 1.0), x = (scatter(i, 1) - 0.5) * size * 1.6;
        double y = -life * size * 1.3, r = size * 0.05 * std::sin(life * pi) * (1 + scatter(i, 2));
        halo(cr, x, y, r * 3.5, colour, 0.6 * std::sin(life * pi));
        // Needed inside the loop, since the halo just drawn has left its gradient as the source.
        use(cr, kWhite, std::sin(life * pi));
        for (int arm = 0; arm < 4; arm++) {
            cairo_save(cr);
            cairo_translate(cr, x, y);
            ray(cr, arm * pi / 2, 0, r * 2, r * 0.45);
            cairo_restore(cr);
        }
    }
}

void mist(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 9; i++) {
        double x = (i - 4) * size * 0.2, r = size * (0.25 + 0.12 * std::sin(t * 2 * pi + i));
        // The mist is densest at progress 0.35 and gone from 0.85 on. Without the cap the sine
        // would turn negative there and reach the halo as a negative opacity.
        halo(cr, x, -r * 0.5 - size * 0.1 * scatter(i), r, colour, 0.5 * std::sin(std::min(1., t + 0.15) * pi), 0.5);
    }
    motes(cr, t, size, colour);
}

void arrow(cairo_t* cr, double t, double size, Colour colour)
{
    use(cr, colour, 0.35);
    ray(cr, pi, -size * 0.5, size * 1.7, size * 0.13);
    use(cr, kWhite, 0.6);
    ray(cr, pi, -size * 0.5, size * 1.1, size * 0.05);
    use(cr, Colour(0x734729), 1);
    // The shaft has a fixed thickness of 2.4 units whatever the size, unlike the head and
    // feathers, which scale.
    cairo_rectangle(cr, -size * 0.65, -1.2, size * 1.25, 2.4);
    cairo_fill(cr);
    use(cr, mix(colour, kWhite, 0.75), 1);
    cairo_move_to(cr, size, 0);
    cairo_line_to(cr, size * 0.5, -size * 0.14);
    cairo_line_to(cr, size * 0.6, 0);
    cairo_line_to(cr, size * 0.5, size * 0.14);
    cairo_fill(cr);
    for (int side : {-1, 1}) {
        use(cr, side < 0 ? mix(colour, kWhite, 0.4) : colour, 1);
        cairo_move_to(cr, -size * 0.45, 0);
        cairo_line_to(cr, -size * 0.6, side * size * 0.14);
        cairo_line_to(cr, -size * 0.85, side * size * 0.14);
        cairo_line_to(cr, -size * 0.7, 0);
        cairo_fill(cr);
    }
}

void arrowDown(cairo_t* cr, double t, double size, Colour colour)
{
    // Turns positive x to point down. The rotation is not undone here; the save and restore in
    // draw() take care of it.
    cairo_rotate(cr, pi / 2);
    arrow(cr, t, size, colour);
}

void knife(cairo_t* cr, double t, double size, Colour colour)
{
    use(cr, colour, 0.5);
    ray(cr, pi, -size * 0.4, size * 1.6, size * 0.16);
    use(cr, Colour(0x4C4059), 1);
    cairo_rectangle(cr, -size * 0.6, -size * 0.08, size * 0.45, size * 0.16);
    cairo_fill(cr);
    use(cr, mix(colour, kWhite, 0.8), 1);
    cairo_move_to(cr, size * 0.8, 0);
    cairo_line_to(cr, -size * 0.15, -size * 0.2);
    cairo_line_to(cr, -size * 0.15, size * 0.16);
    cairo_fill(cr);
}

void wave(cairo_t* cr, double t, double size, Colour colour)
{
    double pulse = 1 + 0.06 * std::sin(t * 2 * pi);
    cairo_save(cr);
    cairo_scale(cr, 0.6 * pulse, 1);
    for (int pass = 0; pass < 4; pass++) {
        use(cr, pass == 3 ? kWhite : colour, 0.25 + 0.22 * pass);
        cairo_save(cr);
        // Earlier passes are fainter and lie further back, by 0.66, 0.44 and 0.22 of the size, so
        // they read as a trail behind the white front.
        cairo_translate(cr, -size * 0.22 * (3 - pass), 0);
        crescent(cr, size * (0.8 + 0.05 * pass), -1.25, 1.25, size * (pass == 3 ? 0.22 : 0.42));
        cairo_fill(cr);
        cairo_restore(cr);
    }
    cairo_restore(cr);
}

void leaf(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 3; i++) {
        cairo_save(cr);
        // The leaves follow one another at 0.55 of the size, each at a different phase of the same
        // bobbing motion, which repeats over the progress.
        cairo_translate(cr, -i * size * 0.55, std::sin(t * 2 * pi + i * 2) * size * 0.25);
        cairo_rotate(cr, std::sin(t * 2 * pi + i) * 0.5);
        use(cr, mix(colour, kDark, 0.45), 1);
        ray(cr, 0, -size * 0.5, size * 0.5, size * 0.2);
        use(cr, mix(colour, kWhite, 0.2 * i), 1);
        ray(cr, 0, -size * 0.42, size * 0.42, size * 0.14);
        cairo_restore(cr);
    }
}

void magic(cairo_t* cr, double t, double size, Colour colour)
{
    cairo_save(cr);
    // The flattening stays on during the strokes, so lines thin out at the front and back, as if
    // the circle were painted on the ground.
    cairo_scale(cr, 1, 0.34);
    halo(cr, 0, 0, size * 1.1, colour, 0.35, 0.7);
    double fade = std::sin(std::clamp(t, 0.08, 0.92) * pi);
    for (int pass = 0; pass < 2; pass++) {
        use(cr, pass ? kWhite : colour, (pass ? 0.8 : 0.9) * (0.4 + 0.6 * fade));
        cairo_set_line_width(cr, size * (pass ? 0.025 : 0.08));
        for (double r : {1.0, 0.72}) {
            cairo_arc(cr, 0, 0, size * r, 0, 2 * pi);
            cairo_stroke(cr);
        }
        for (int i = 0; i <= 6; i++) {
            double angle = i * 2 * pi * 2 / 6 + t * 1.5 + (i > 3 ? pi / 3 : 0);
            if (i == 0 || i == 4)
                cairo_move_to(cr, std::cos(angle) * size * 0.72, std::sin(angle) * size * 0.72);
            else
                cairo_line_to(cr, std::cos(angle) * size * 0.72, std::sin(angle) * size * 0.72);
        }
        cairo_stroke(cr);
    }
    cairo_restore(cr);
}

void pillar(cairo_t* cr, double t, double size, Colour colour)
{
    double open = std::sin(std::clamp(t, 0.05, 0.95) * pi);
    for (int pass = 0; pass < 3; pass++) {
        double w = size * (pass == 0 ? 0.5 : pass == 1 ? 0.32 : 0.14) * open;
        Colour c = pass == 2 ? kWhite : colour;
        // The gradient spans exactly the height of the rectangle, so the column is fully
        // transparent at its top edge and shows no hard end.
        setLinear(cr, 0, 0, 0, -size * 2, {{0, c.alpha(pass ? 0.75 : 0.35)}, {1, c.alpha(0)}});
        cairo_rectangle(cr, -w, -size * 2, w * 2, size * 2);
        cairo_fill(cr);
    }
    ring(cr, t, size * 0.8, colour);
    motes(cr, t, size, colour);
}

void meteor(cairo_t* cr, double t, double size, Colour colour)
{
    cairo_save(cr);
    // About 52 degrees, so the forward direction points down to the right. The trails, flames and
    // rock all share this turn and stay in line.
    cairo_rotate(cr, 0.9);
    use(cr, colour, 0.5);
    ray(cr, pi, -size * 0.3, size * 2.1, size * 0.5);
    use(cr, Colour(0xFFE699), 0.7);
    ray(cr, pi, -size * 0.3, size * 1.5, size * 0.28);
    flames(cr, t, size * 0.72, colour, 1.2);
    use(cr, Colour(0x522929), 1);
    // The rock comes after the flames, whose pale inner layer would otherwise cover it, and the
    // glowing cracks go on top.
    cairo_arc(cr, size * 0.08, 0, size * 0.34, 0, 2 * pi);
    cairo_fill(cr);
    use(cr, Colour(0xFF9940), 1);
    ray(cr, 0.5, -size * 0.1, size * 0.35, size * 0.06);
    ray(cr, 2.6, 0, size * 0.3, size * 0.05);
    cairo_restore(cr);
}

void flask(cairo_t* cr, double t, double size, Colour colour)
{
    cairo_save(cr);
    cairo_rotate(cr, t * 2 * pi);
    halo(cr, 0, 0, size, colour, 0.4);
    use(cr, mix(colour, kDark, 0.5), 1);
    cairo_arc(cr, 0, size * 0.12, size * 0.46, 0, 2 * pi);
    // cairo_rectangle starts a sub-path of its own, so no line joins it to the circle. Both run
    // the same way round, so their overlap stays filled under cairo's default winding rule.
    cairo_rectangle(cr, -size * 0.16, -size * 0.66, size * 0.32, size * 0.4);
    cairo_fill(cr);
    use(cr, mix(colour, kWhite, 0.25), 1);
    cairo_arc(cr, 0, size * 0.12, size * 0.36, 0, 2 * pi);
    cairo_fill(cr);
    use(cr, kWhite, 0.8);
    cairo_arc(cr, -size * 0.13, 0, size * 0.1, 0, 2 * pi);
    cairo_fill(cr);
    cairo_restore(cr);
}

void zap(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 5; i++) {
        cairo_save(cr);
        cairo_rotate(cr, i * 2 * pi / 5 + int(t * 6) * 0.7);
        // Moves the strike point out to 0.9 of the size. The bolt comes from 0.85 above it, so it
        // begins close to the middle and runs outwards.
        cairo_translate(cr, 0, size * 0.9);
        // Offsets of 0.1 put the five bolts at different stages. The largest value is 0.4 + 0.5 =
        // 0.9, where a bolt still has a third of its opacity.
        bolt(cr, 0.1 * i + t * 0.5, size * 0.85, colour);
        cairo_restore(cr);
    }
}

// A new effect needs a function with this exact signature and an entry in the table below; helpers
// with further parameters, such as flames(), need a wrapper like fireball().
struct Kind {
    const char* name;
    void (*draw)(cairo_t*, double, double, Colour);
};
constexpr Kind kKinds[] = {
    {"spark", spark},   {"slash", slash}, {"claw", claw},   {"ring", ring},           {"dust", dust},
    {"fire", fireball}, {"blast", blast}, {"ice", ice},     {"bolt", bolt},           {"shield", shield},
    {"vortex", vortex}, {"beam", beam},   {"motes", motes}, {"mist", mist},           {"arrow", arrow},
    {"knife", knife},   {"wave", wave},   {"leaf", leaf},   {"magic", magic},         {"pillar", pillar},
    {"meteor", meteor}, {"flask", flask}, {"stab", stab},   {"flamewall", flamewall}, {"arrowdown", arrowDown},
    {"zap", zap},
};

} // namespace

// Progress is passed on unchecked, and values below 0 would reach square roots in several effects,
// so callers should stay within 0 to 1.
void draw(cairo_t* cr, const std::string& kind, double progress, double size, Colour colour)
{
    // Comparing with a std::string compares the text, not the pointers, and is case sensitive.
    auto found = std::find_if(std::begin(kKinds), std::end(kKinds), [&](const Kind& k) { return k.name == kind; });
    // Thrown before the context is touched, so an unknown name leaves the caller's drawing state
    // unchanged.
    if (found == std::end(kKinds)) throw std::runtime_error("unknown effect " + kind);
    cairo_save(cr);
    // The path is not part of what cairo_save keeps. A leftover point would be joined to the first
    // arc or line of an effect, so it is cleared here, and any path the caller had begun is lost.
    cairo_new_path(cr);
    found->draw(cr, progress, size, colour);
    cairo_restore(cr);
}

} // namespace effect
