// Fire, ice and lightning.
#include "Kind.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace effect
{

namespace
{

// A hot ball with flames behind it; `lean` makes them longer.
void flames(cairo_t* cr, double t, double size, Colour colour, double lean)
{
    constexpr int kTongues = 5;
    halo(cr, 0, 0, size * 1.25, colour, 0.45);
    for (int layer = 0; layer < 3; layer++) {
        double r = size * (0.74 - layer * 0.2);
        std::vector<Point> edge;
        std::vector<bool> pointed;
        auto add = [&](double x, double y, bool isTip) { edge.push_back({x, y}), pointed.push_back(isTip); };
        // The round front: five smooth points from angle -1.5 to 1.5, top to bottom. The loop
        // below goes on from the bottom, so the points run round the ball in one direction.
        for (int i = -2; i <= 2; i++) add(std::cos(i * 0.75) * r, std::sin(i * 0.75) * r, false);
        for (int i = 0; i < 2 * kTongues - 1; i++) {
            // Nine points from the bottom to the top, alternately tip and notch. Time enters only
            // through a sine of one whole period, so the flicker at t = 1 joins that at 0.
            double across = 1 - i / (kTongues - 1.0), flicker = std::sin(2 * M_PI * t + i * 1.9);
            bool isTip = i % 2 == 0;
            // With a lean of 0.9 the middle tip reaches about 1.45 radii back and the outermost
            // ones about 0.91, give or take 0.22.
            double length = isTip ? 0.55 + lean * (1 - 0.6 * std::abs(across)) + 0.22 * flicker : 0.42 + 0.1 * flicker;
            add(-length * r, across * r * 0.92, isTip);
        }
        use(cr,
            layer == 0   ? mix(colour, Colour(0xCC1A1A), 0.35)
            : layer == 1 ? colour
                         : mix(colour, Colour(0xFFFFCC), 0.75),
            0.95);
        curve(cr, edge, true, pointed);
        cairo_fill(cr);
    }
}

void fireball(cairo_t* cr, double t, double size, Colour colour) { flames(cr, t, size, colour, 0.9); }
const Kind fireballKind("fire", fireball);

void flamewall(cairo_t* cr, double t, double size, Colour colour)
{
    // The clamp keeps the wall at 0.37 of its height at both ends instead of letting it vanish; it
    // is tallest at t = 0.5.
    double grow = std::sin(std::clamp(t, 0.12, 0.88) * M_PI);
    halo(cr, 0, -size * 0.3, size, colour, 0.4 * grow);
    // Layers are the outer loop, so the hot core of a tongue also lies above the darker skin of
    // its neighbours.
    for (int layer = 0; layer < 3; layer++)
        for (int i = 0; i < 7; i++) {
            double sway = std::sin(t * 9 + i * 1.7), h = size * (0.7 + 0.35 * scatter(i)) * (1 - layer * 0.27) * grow;
            double x = (i - 3) * size * 0.27, w = size * 0.2 * (1 - layer * 0.25);
            cairo_move_to(cr, x - w, 0);
            cairo_curve_to(cr, x - w * 1.2, -h * 0.5, x - w * 0.2 + sway * w * 0.4, -h * 0.6, x + sway * w, -h * 1.2);
            cairo_curve_to(cr, x + w * 0.6 + sway * w * 0.4, -h * 0.6, x + w * 1.3, -h * 0.4, x + w, 0);
            cairo_curve_to(cr, x + w * 0.6, w * 0.45, x - w * 0.6, w * 0.45, x - w, 0);
            use(cr, layer == 0 ? mix(colour, 0xCC1A1A, 0.4) : layer == 1 ? colour : mix(colour, 0xFFFFCC, 0.75), 0.92);
            cairo_fill(cr);
        }
}
const Kind flamewallKind("flamewall", flamewall);

// A ball of fire that breaks up and leaves smoke.
void blast(cairo_t* cr, double t, double size, Colour colour)
{
    double fade = 1 - t, open = std::sqrt(t);
    halo(cr, 0, 0, size * (0.7 + 0.3 * t), colour, 0.8 * fade * fade);
    if (t < 0.8) draw(cr, "spark", t * 1.2, size * 1.4, colour); // behind the fire, so that only its rays are visible
    for (int layer = 0; layer < 3; layer++)
        for (int i = 0; i < 11; i++) {
            double angle = i * 2 * M_PI / 11 + scatter(i),
                   away = size * (0.12 + 0.5 * open) * (0.7 + 0.3 * scatter(i, 3));
            double x = std::cos(angle) * away, y = std::sin(angle) * away * 0.85 - size * 0.25 * t * t;
            // Below, the two fire layers shrink further and the smoke does not: the hot core is
            // gone at about t = 0.59 and the layer around it at 0.91, while smoke remains. The
            // test of r skips discs whose radius has dropped to zero or less.
            double r = size * (0.3 - 0.07 * layer) * (0.65 + 0.5 * scatter(i, 4)) * (1 - 0.35 * t);
            if (layer == 0) {
                Colour smoke = mix(mix(colour, kHot, 0.3), kDark, 0.2 + 0.4 * t).alpha(0.8 * fade);
                setRadial(cr, x, y, r * 1.3, {{0, smoke}, {0.6, smoke}, {1, smoke.alpha(0)}});
                cairo_arc(cr, x, y, r * 1.3, 0, 2 * M_PI);
                cairo_fill(cr);
            } else if (r *= 1 - t * (layer == 1 ? 1.1 : 1.7); r > 0) {
                use(cr, layer == 1 ? mix(colour, kHot, 0.3) : mix(colour, Colour(0xFFF6C8), 0.8), 0.95 * fade + 0.05);
                cairo_arc(cr, x * 0.92, y * 0.92, r, 0, 2 * M_PI);
                cairo_fill(cr);
            }
        }
}
const Kind blastKind("blast", blast);

void ice(cairo_t* cr, double t, double size, Colour colour)
{
    double grow = std::min(1., t * 3), fade = t > 0.75 ? (1 - t) * 4 : 1;
    halo(cr, 0, -size * 0.2, size * 0.9, colour, 0.35 * fade);
    // From the outermost shards inwards, so that the tallest, in the middle, covers the others.
    // Heights go from 0.55 of the size at the edge to 1.15.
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
    // The salt changes seven times while t runs to 1, and the shape jumps with it. It is the same
    // for the three passes, so that glow, colour and white core follow one path.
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
                // The main bolt picks a new x around the axis at each step and ends at exactly 0,
                // under the halo. A side branch adds up its steps instead, so it drifts to one
                // side.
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
    // The flight is drawn along the x axis and turned by 0.9, downwards to the right. The trail
    // points the opposite way and starts 0.3 of the size ahead of the middle, under the flames
    // that are drawn later.
    cairo_rotate(cr, 0.9);
    use(cr, colour, 0.5);
    ray(cr, M_PI, -size * 0.3, size * 2.1, size * 0.5);
    use(cr, Colour(0xFFE699), 0.7);
    ray(cr, M_PI, -size * 0.3, size * 1.5, size * 0.28);
    flames(cr, t, size * 0.72, colour, 1.2);
    // The rock, glowing on the side towards which it falls.
    constexpr struct {
        unsigned colour;
        double x, r;
    } kBall[] = {{0x6B2A1E, 0.06, 0.35}, {0xE8591C, 0.12, 0.28}, {0xFFB347, 0.18, 0.2}, {0xFFF3C4, 0.24, 0.11}};
    // The discs shrink from 0.35 to 0.11 but move forward, so their front edges lie close
    // together, between 0.41 and 0.35, and the dark rock shows behind them.
    for (const auto& [shade, x, r] : kBall) {
        use(cr, Colour(shade), 1);
        cairo_arc(cr, size * x, 0, size * r, 0, 2 * M_PI);
        cairo_fill(cr);
    }
    cairo_restore(cr);
}
const Kind meteorKind("meteor", meteor);

void zap(cairo_t* cr, double t, double size, Colour colour)
{
    for (int i = 0; i < 5; i++) {
        cairo_save(cr);
        cairo_rotate(cr, i * 2 * M_PI / 5 + int(t * 6) * 0.7);
        // bolt() ends its main stroke at the origin, so the five arms meet in the middle. Their
        // progress is staggered, which makes them change shape and fade at different times, and it
        // stays at or below 0.9.
        bolt(cr, 0.1 * i + t * 0.5, size * (0.7 + 0.4 * scatter(i, int(t * 6))), colour);
        cairo_restore(cr);
    }
    halo(cr, 0, 0, size * 0.5 * (1 - t * 0.6), colour, 0.9 * (1 - t * t));
}
const Kind zapKind("zap", zap);

} // namespace

} // namespace effect
