// Fire, ice and lightning.
#include "Kind.h"

#include <algorithm>
#include <cmath>

namespace effect
{

namespace
{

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
        constexpr int n = 14;
        for (int i = 0; i <= n; i++) {
            double angle = i * 2 * M_PI / n, tongue = i % 2 ? 1.0 : 0.72;
            double wave = 0.12 * std::sin(t * 2 * M_PI + i * 1.9);
            double x = std::cos(angle) * r * (tongue + wave), y = std::sin(angle) * r * (tongue + wave);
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
const Kind fireballKind("fire", fireball);

void flamewall(cairo_t* cr, double t, double size, Colour colour)
{
    double grow = std::sin(std::clamp(t, 0.12, 0.88) * M_PI);
    halo(cr, 0, -size * 0.3, size, colour, 0.4 * grow);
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
const Kind flamewallKind("flamewall", flamewall);

void blast(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = 1 - t;
    halo(cr, 0, 0, size * (0.6 + 0.5 * t), colour, fade);
    for (int i = 0; i < 12; i++) {
        double angle = i * 2 * M_PI / 12 + scatter(i),
               far = size * (0.15 + 0.6 * std::sqrt(t)) * (0.6 + 0.4 * scatter(i, 3));
        double r = size * 0.26 * (1 - 0.75 * t) * (0.6 + 0.6 * scatter(i, 4));
        double x = std::cos(angle) * far, y = std::sin(angle) * far * 0.85;
        use(cr, mix(mix(colour, kHot, 0.5), kDark, t * 0.8), 0.9 * fade + 0.05);
        cairo_arc(cr, x, y, r, 0, 2 * M_PI);
        cairo_fill(cr);
        use(cr, mix(colour, Colour(0xFFF2B2), 0.8 - 0.6 * t), fade);
        cairo_arc(cr, x * 0.9, y * 0.9 - r * 0.15, r * 0.62, 0, 2 * M_PI);
        cairo_fill(cr);
    }
    draw(cr, "spark", std::min(1., t * 1.3), size, colour);
}
const Kind blastKind("blast", blast);

void ice(cairo_t* cr, double t, double size, Colour colour)
{
    double grow = std::min(1., t * 3), fade = t > 0.75 ? (1 - t) * 4 : 1;
    halo(cr, 0, -size * 0.2, size * 0.9, colour, 0.35 * fade);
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
const Kind iceKind("ice", ice);

void bolt(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = t < 0.7 ? 1 : (1 - t) / 0.3;
    int salt = int(t * 7);
    for (int pass = 0; pass < 3; pass++) {
        use(cr, pass == 2 ? kWhite : colour, pass == 0 ? 0.3 * fade : fade);
        cairo_set_line_width(cr, size * (pass == 0 ? 0.11 : pass == 1 ? 0.045 : 0.018));
        cairo_set_line_join(cr, CAIRO_LINE_JOIN_BEVEL);
        for (int branch = 0; branch < 3; branch++) {
            double x = 0, y = branch == 0 ? -size : -size * (0.75 - 0.3 * branch);
            int steps = branch == 0 ? 9 : 4;
            if (branch) x = (scatter(branch, salt) - 0.5) * size * 0.15;
            cairo_move_to(cr, x, y);
            for (int i = 1; i <= steps; i++) {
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
const Kind boltKind("bolt", bolt);

void meteor(cairo_t* cr, double t, double size, Colour colour)
{
    cairo_save(cr);
    cairo_rotate(cr, 0.9);
    use(cr, colour, 0.5);
    ray(cr, M_PI, -size * 0.3, size * 2.1, size * 0.5);
    use(cr, Colour(0xFFE699), 0.7);
    ray(cr, M_PI, -size * 0.3, size * 1.5, size * 0.28);
    flames(cr, t, size * 0.72, colour, 1.2);
    use(cr, Colour(0x522929), 1);
    cairo_arc(cr, size * 0.08, 0, size * 0.34, 0, 2 * M_PI);
    cairo_fill(cr);
    use(cr, Colour(0xFF9940), 1);
    ray(cr, 0.5, -size * 0.1, size * 0.35, size * 0.06);
    ray(cr, 2.6, 0, size * 0.3, size * 0.05);
    cairo_restore(cr);
}
const Kind meteorKind("meteor", meteor);

void zap(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 5; i++) {
        cairo_save(cr);
        cairo_rotate(cr, i * 2 * M_PI / 5 + int(t * 6) * 0.7);
        bolt(cr, 0.1 * i + t * 0.5, size * (0.7 + 0.4 * scatter(i, int(t * 6))), colour);
        cairo_restore(cr);
    }
    halo(cr, 0, 0, size * 0.5 * (1 - t * 0.6), colour, 0.9 * (1 - t * t));
}
const Kind zapKind("zap", zap);

} // namespace

} // namespace effect
