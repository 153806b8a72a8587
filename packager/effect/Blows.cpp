// Effects for hits, and for the ground around them.
#include "Kind.h"

#include <algorithm>
#include <cmath>

namespace effect
{

namespace
{

void spark(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = 1 - t * t;
    halo(cr, 0, 0, size * (0.35 + 0.35 * t), colour, 0.8 * fade);
    for (int i = 0; i < 9; i++) {
        double angle = i * 2 * M_PI / 9 + scatter(i) * 0.5,
               length = size * (0.45 + 0.55 * scatter(i, 1)) * std::sqrt(t + 0.15);
        use(cr, colour, fade);
        ray(cr, angle, length * t * 0.7, length, size * 0.085 * fade + 0.6);
        use(cr, kWhite, fade);
        ray(cr, angle, length * t * 0.75, length * 0.9, size * 0.045 * fade + 0.3);
    }
}
const Kind sparkKind("spark", spark);

void slash(cairo_t* cr, double t, double size, Colour colour)
{
    // The sweep is complete at about t = 0.45 and the fading starts at 0.5, so the full arc shows
    // before it thins out.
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
const Kind slashKind("slash", slash);

// One bright stroke through the middle, with sparks that leave it on both sides.
void cut(cairo_t* cr, double t, double size, Colour colour)
{
    double open = std::min(1., 0.45 + t * 2), fade = 1 - t * t;
    halo(cr, 0, 0, size * (0.75 - 0.3 * t), colour, 0.75 * fade);
    // No save is needed around this turn, because draw() restores the context after the effect.
    cairo_rotate(cr, -0.62);
    for (int i = 0; i < 8; i++) {
        // Odd sparks lean one way and even ones the other, by 0.5 to 1.6 radians off the stroke.
        // The first four head for one end of the stroke and the rest for the opposite end.
        double away = (i % 2 ? 1 : -1) * (0.5 + 1.1 * scatter(i)), reach = size * (0.35 + 0.45 * scatter(i, 1));
        use(cr, i % 3 ? colour : kWhite, fade);
        // A spark spans 0 to 0.5 of its reach at t = 0, but only 1.1 to 1.2 at t = 1: the root
        // catches up with the tip.
        ray(cr, i < 4 ? away : M_PI + away, reach * t * 1.1, reach * std::min(1.2, 0.5 + t), size * 0.06 * fade);
    }
    for (int core = 0; core < 2; core++)
        for (double way : {0., M_PI}) {
            use(cr, core ? kWhite : colour, core ? fade : 0.9 * fade);
            // Both halves start behind the middle, so they overlap there and their pointed roots
            // leave no gap.
            ray(cr, way, -size * 0.45 * open, size * open * (core ? 1.05 : 1.2), size * (core ? 0.1 : 0.2) * fade);
        }
}
const Kind cutKind("cut", cut);

// A flash, a star and a ring. They soon uncover what is behind them, because many hits may land together.
void impact(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = 1 - t, open = std::sqrt(t);
    halo(cr, 0, 0, size * (0.7 - 0.4 * t), colour, 0.6 * fade * fade);
    use(cr, mix(colour, kWhite, 0.4), 0.6 * fade);
    cairo_arc(cr, 0, 0, size * (0.3 + 0.6 * open), 0, 2 * M_PI);
    cairo_set_line_width(cr, size * 0.06 * fade);
    cairo_stroke(cr);
    // The white pass runs after all coloured rays; in a single pass a coloured ray could cover the
    // white of its neighbour.
    for (int core = 0; core < 2; core++)
        for (int i = 0; i < 11; i++) {
            double angle = i * 2 * M_PI / 11 + scatter(i, 2) * 0.4;
            double far = size * (i % 3 ? 0.55 + 0.2 * scatter(i) : 1.05) * (0.6 + 0.4 * open);
            use(cr, core ? kWhite : colour, std::min(1., 1.5 * fade));
            ray(cr, angle, far * t * 0.8, core ? far * 0.85 : far, size * (core ? 0.08 : 0.17) * fade);
        }
}
const Kind impactKind("impact", impact);

void claw(cairo_t* cr, double t, double size, Colour colour)
{
    double open = std::min(1., t * 2 + 0.2), fade = 1 - std::max(0., t - 0.5) * 1.6;
    for (int i = -1; i <= 1; i++) {
        cairo_save(cr);
        cairo_translate(cr, i * size * 0.32, -std::abs(i) * size * 0.05);
        cairo_rotate(cr, 1.15);
        for (int core = 0; core < 2; core++) {
            use(cr, core ? kWhite : colour, fade);
            // Only the tip moves, from the upper end of the mark to the lower one, and it arrives
            // at t = 0.4.
            ray(cr, 0, -size * 0.8, -size * 0.8 + size * 1.6 * open, size * (core ? 0.05 : 0.11) * fade);
        }
        cairo_restore(cr);
    }
}
const Kind clawKind("claw", claw);

void stab(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = 1 - t * t, far = size * (0.6 + 0.8 * t);
    for (int i = -2; i <= 2; i++) {
        cairo_save(cr);
        // The outer rays start further back and end sooner, so the five together form a wedge with
        // the white one in front.
        cairo_translate(cr, -std::abs(i) * size * 0.2, i * size * 0.11);
        use(cr, i ? colour : kWhite, fade);
        ray(cr, i * 0.05, far * t * 0.8 - size * 0.2, far * (1 - std::abs(i) * 0.18), size * (i ? 0.045 : 0.1) * fade);
        cairo_restore(cr);
    }
}
const Kind stabKind("stab", stab);

void ring(cairo_t* cr, double t, double size, Colour colour)
{
    double radius = size * (0.3 + 0.7 * std::sqrt(t)), fade = 1 - t;
    cairo_save(cr);
    cairo_scale(cr, 1, 0.32);
    cairo_arc(cr, 0, 0, radius, 0, 2 * M_PI);
    // The restore precedes the strokes, so that only the path is flattened and the line keeps an
    // even width all round.
    cairo_restore(cr);
    use(cr, colour, 0.7 * fade);
    cairo_set_line_width(cr, size * 0.14 * fade + 1);
    cairo_stroke_preserve(cr);
    use(cr, kWhite, fade);
    cairo_set_line_width(cr, size * 0.05 * fade + 0.6);
    cairo_stroke(cr);
}
const Kind ringKind("ring", ring);

// Puffs that roll away from the middle along the ground.
void dust(cairo_t* cr, double t, double size, Colour colour)
{
    cairo_rectangle(cr, -size * 1.4, -size, size * 2.8, size * 1.2);
    cairo_clip(cr);
    // The puffs are opaque inside the group and fade together when it is painted. Drawn
    // translucent one by one, they would show their overlaps.
    cairo_push_group(cr);
    for (int light = 0; light < 2; light++)
        for (int i = 0; i < 9; i++) {
            double side = (i - 4) / 4.0,
                   r = size * (0.1 + 0.1 * scatter(i)) * (0.6 + 0.9 * t) * (1.2 - std::abs(side) * 0.5);
            // The centre starts 0.8 of a radius above the ground, so a fresh puff dips a fifth of
            // its radius below it.
            double x = side * size * (0.3 + 0.65 * std::sqrt(t)), y = -r * 0.8 - size * 0.22 * t * scatter(i, 2);
            use(cr, mix(colour, light ? Colour(0xFFF6E4) : Colour(0xB9A58C), light ? 0.85 : 0.75), 1);
            // The lighter disc is smaller and moved up and to the left, which leaves the darker
            // one as a shadow at the lower right.
            cairo_arc(cr, x - r * 0.12 * light, y - r * 0.16 * light, r * (light ? 0.84 : 1), 0, 2 * M_PI);
            cairo_fill(cr);
        }
    cairo_pop_group_to_source(cr);
    cairo_paint_with_alpha(cr, 0.85 * (1 - t));
}
const Kind dustKind("dust", dust);

void wave(cairo_t* cr, double t, double size, Colour colour)
{
    double pulse = 1 + 0.06 * std::sin(t * 2 * M_PI);
    cairo_save(cr);
    cairo_scale(cr, 0.6 * pulse, 1);
    // Three fainter copies trail to the left, by 0.66, 0.44 and 0.22 of the size; the white front
    // comes last and on top.
    for (int pass = 0; pass < 4; pass++) {
        use(cr, pass == 3 ? kWhite : colour, 0.25 + 0.22 * pass);
        cairo_save(cr);
        cairo_translate(cr, -size * 0.22 * (3 - pass), 0);
        crescent(cr, size * (0.8 + 0.05 * pass), -1.25, 1.25, size * (pass == 3 ? 0.22 : 0.42));
        cairo_fill(cr);
        cairo_restore(cr);
    }
    cairo_restore(cr);
}
const Kind waveKind("wave", wave);

} // namespace

} // namespace effect
