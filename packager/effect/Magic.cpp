// Spells without an element.
#include "Kind.h"

#include <algorithm>
#include <cmath>

namespace effect
{

namespace
{

void shield(cairo_t* cr, double t, double size, Colour colour)
{
    setRadial(
        cr, 0, 0, size,
        {{0, Colour(0xFFFFFF, 0.2)}, {0.7, colour.alpha(0.1)}, {0.97, colour.alpha(0.65)}, {1, Colour(0xFFFFFF, 0.8)}});
    cairo_arc(cr, 0, 0, size, 0, 2 * M_PI);
    cairo_fill(cr);
    cairo_set_line_width(cr, size * 0.035);
    for (int i = 0; i < 3; i++) {
        cairo_save(cr);
        cairo_rotate(cr, i * M_PI / 3);
        // Three hoops that seem to turn, each a circle squeezed by a cosine. The 0.05 keeps the
        // scale off zero, which cairo rejects because such a matrix can't be inverted. The hoops
        // at t = 1 match those at t = 0.
        cairo_scale(cr, std::abs(std::cos((t + i / 3.0) * M_PI)) * 0.9 + 0.05, 1);
        cairo_arc(cr, 0, 0, size * 0.96, 0, 2 * M_PI);
        cairo_restore(cr);
        use(cr, mix(colour, kWhite, 0.5), 0.45);
        cairo_stroke(cr);
    }
}
const Kind shieldKind("shield", shield);

void vortex(cairo_t* cr, double t, double size, Colour colour)
{
    halo(cr, 0, 0, size * 1.05, mix(colour, kDark, 0.5), 0.85, 0.6);
    for (int arm = 0; arm < 4; arm++) {
        use(cr, arm % 2 ? mix(colour, kWhite, 0.6) : colour, 0.85);
        cairo_set_line_width(cr, size * 0.06);
        cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
        for (int i = 0; i <= 18; i++) {
            // Towards its outer end the arm lags by up to 2.9 radians, which makes the spiral. The
            // first cairo_line_to starts the path, because the fill or stroke before it left none.
            double r = size * (0.2 + 0.75 * i / 18.0), angle = arm * M_PI / 2 - i * 0.16 + t * M_PI / 2;
            cairo_line_to(cr, std::cos(angle) * r, std::sin(angle) * r * 0.62);
        }
        cairo_stroke(cr);
    }
    // The dark eye is wider than the start of the arms and hides their inner ends.
    use(cr, kDark, 1);
    cairo_save(cr);
    cairo_scale(cr, 1, 0.75);
    cairo_arc(cr, 0, 0, size * 0.3, 0, 2 * M_PI);
    cairo_restore(cr);
    cairo_fill(cr);
}
const Kind vortexKind("vortex", vortex);

void beam(cairo_t* cr, double t, double size, Colour colour)
{
    double pulse = 1 + 0.15 * std::sin(t * 4 * M_PI);
    for (int pass = 0; pass < 3; pass++) {
        double h = size * (pass == 0 ? 0.15 : pass == 1 ? 0.1 : 0.045) * pulse;
        use(cr, pass == 2 ? kWhite : colour, pass == 0 ? 0.35 : 0.85);
        cairo_move_to(cr, 0, 0);
        // A point at the origin that widens to the full height by 0.3 of the size, runs straight
        // to 1.9 and ends in a half circle. drawClip() puts the light of a beam one size along,
        // near the middle of this length.
        cairo_curve_to(cr, size * 0.1, -h, size * 0.2, -h, size * 0.3, -h);
        cairo_line_to(cr, size * 1.9, -h);
        cairo_arc(cr, size * 1.9, 0, h, -M_PI / 2, M_PI / 2);
        cairo_line_to(cr, size * 0.3, h);
        cairo_curve_to(cr, size * 0.2, h, size * 0.1, h, 0, 0);
        cairo_fill(cr);
    }
    halo(cr, 0, 0, size * 0.22 * pulse, colour, 1);
    halo(cr, size * 1.9, 0, size * 0.3 * pulse, colour, 0.9);
}
const Kind beamKind("beam", beam);

void motes(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 12; i++) {
        // Each mote has its own phase and wraps round: an offset of 0.7 at t = 0.5 gives a life of
        // 0.2. Size and alpha are zero at both ends of a life, so the jump from the top back to
        // the ground can't be seen.
        double life = std::fmod(t + scatter(i), 1.0), x = (scatter(i, 1) - 0.5) * size * 1.6;
        double y = -life * size * 1.3, r = size * 0.05 * std::sin(life * M_PI) * (1 + scatter(i, 2));
        halo(cr, x, y, r * 3.5, colour, 0.6 * std::sin(life * M_PI));
        use(cr, kWhite, std::sin(life * M_PI));
        for (int arm = 0; arm < 4; arm++) {
            cairo_save(cr);
            cairo_translate(cr, x, y);
            ray(cr, arm * M_PI / 2, 0, r * 2, r * 0.45);
            cairo_restore(cr);
        }
    }
}
const Kind motesKind("motes", motes);

void mist(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 9; i++) {
        double x = (i - 4) * size * 0.2, r = size * (0.25 + 0.12 * std::sin(t * 2 * M_PI + i));
        // The haze is gone from t = 0.85 on, while the motes below keep rising.
        halo(cr, x, -r * 0.5 - size * 0.1 * scatter(i), r, colour, 0.5 * std::sin(std::min(1., t + 0.15) * M_PI), 0.5);
    }
    motes(cr, t, size, colour);
}
const Kind mistKind("mist", mist);

// The light that an effect casts on the ground.
void light(cairo_t* cr, double t, double size, Colour colour)
{
    // The squash isn't undone here, so another effect must run this through draw(), as pillar()
    // does.
    cairo_scale(cr, 1, 0.26);
    halo(cr, 0, 0, size, colour, 0.75 * std::sin(std::clamp(t, 0.12, 0.9) * M_PI), 0.45);
}
const Kind lightKind("light", light);

void magic(cairo_t* cr, double t, double size, Colour colour)
{
    cairo_save(cr);
    // Unlike in the ring effect, this scale still holds during the strokes, so the lines come out
    // thinner at the front and back of the circle than at its sides.
    cairo_scale(cr, 1, 0.34);
    halo(cr, 0, 0, size * 1.1, colour, 0.35, 0.7);
    double fade = std::sin(std::clamp(t, 0.08, 0.92) * M_PI);
    for (int pass = 0; pass < 2; pass++) {
        use(cr, pass ? kWhite : colour, (pass ? 0.8 : 0.9) * (0.4 + 0.6 * fade));
        cairo_set_line_width(cr, size * (pass ? 0.025 : 0.08));
        for (double r : {1.0, 0.72}) {
            cairo_arc(cr, 0, 0, size * r, 0, 2 * M_PI);
            cairo_stroke(cr);
        }
        for (int i = 0; i <= 6; i++) {
            double angle = i * 2 * M_PI * 2 / 6 + t * 1.5 + (i > 3 ? M_PI / 3 : 0);
            if (i == 0 || i == 4)
                cairo_move_to(cr, std::cos(angle) * size * 0.72, std::sin(angle) * size * 0.72);
            else
                cairo_line_to(cr, std::cos(angle) * size * 0.72, std::sin(angle) * size * 0.72);
        }
        cairo_stroke(cr);
    }
    cairo_restore(cr);
}
const Kind magicKind("magic", magic);

void pillar(cairo_t* cr, double t, double size, Colour colour)
{
    double open = std::sin(std::clamp(t, 0.05, 0.95) * M_PI);
    // The light comes first, to lie under the shaft, and ring and motes last, over it. The light
    // needs the restore in draw(), and the ring is local to another file and can only be reached
    // by name.
    draw(cr, "light", t, size * 1.1, colour);
    for (int pass = 0; pass < 3; pass++) {
        double w = size * (pass == 0 ? 0.5 : pass == 1 ? 0.32 : 0.14) * open;
        Colour c = pass == 2 ? kWhite : colour;
        // Each layer fades to nothing at a height of twice the size, so the shaft has no visible
        // upper edge.
        setLinear(cr, 0, 0, 0, -size * 2, {{0, c.alpha(pass ? 0.75 : 0.35)}, {1, c.alpha(0)}});
        cairo_rectangle(cr, -w, -size * 2, w * 2, size * 2);
        cairo_fill(cr);
    }
    draw(cr, "ring", t, size * 0.8, colour);
    motes(cr, t, size, colour);
}
const Kind pillarKind("pillar", pillar);

} // namespace

} // namespace effect
