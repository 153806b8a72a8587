// Animated and shining pictures, drawn for a time from 0 to 1.
#include "Style.h"

#include "../effect/Effect.h"
#include "../Shapes.h"

#include <algorithm>
#include <cmath>

namespace look
{

namespace
{

// Paints single moments of effects such as sparks, lights, flames and cooldowns. A function takes
// e.time, the element's size and its attributes, and paints with cairo; nothing is kept between
// calls, so the moments can be drawn in any order. A Kind constant below a function registers it
// under a name with a default size, while rays and breath are only helpers. Looping effects feed
// time into whole sine periods or fmod, so that the end meets the start; sparkle and cooldown run
// once. The glow and the red frame do not read the time.
void spell(cairo_t* cr, const Element& e)
{
    cairo_translate(cr, e.w / 2, e.h / 2);
    // Without a size attribute the effect gets 0.42 of the shorter side, which is 42 for the
    // default 100 by 100.
    effect::draw(cr, e.text("spell"), e.time, e.value("size", std::min(e.w, e.h) * 0.42),
                 shapes::colour(e.text("color", "white")));
}
const Kind spellKind("spell", spell, 100, 100);

void glow(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "yellow");
    // The height is squeezed so that a circle of radius w / 2 becomes an ellipse touching all four
    // sides. At 80 by 40 the scale is 0.5 and the centre at y 40 lands on 20. The width must not
    // be 0.
    cairo_scale(cr, 1, e.h / e.w);
    setRadial(cr, e.w / 2, e.w / 2, e.w / 2,
              {{0, tone.light.alpha(0.95)}, {0.35, tone.middle.alpha(0.55)}, {1, tone.middle.alpha(0)}});
    cairo_paint(cr);
}
const Kind glowKind("glow", glow, 80, 80);

// Adds thin triangles from the origin to one path and fills them together. `turn` counts in steps
// between rays, so 1 moves a ray to the place of the next. Odd rays have 0.72 of the length; an
// even count is needed for long and short to alternate all the way round.
void rays(cairo_t* cr, double radius, int count, double turn, Colour colour)
{
    for (int i = 0; i < count; ++i) {
        double a = 2 * M_PI * (i + turn) / count, length = radius * (i % 2 ? 0.72 : 1), wide = 0.09;
        cairo_move_to(cr, 0, 0);
        cairo_line_to(cr, length * std::cos(a - wide), length * std::sin(a - wide));
        cairo_line_to(cr, length * std::cos(a + wide), length * std::sin(a + wide));
        cairo_close_path(cr);
    }
    setRadial(cr, 0, 0, radius, {{0, colour}, {1, colour.alpha(0)}});
    cairo_fill(cr);
}

// Sparks that fly out and fade.
void sparkle(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "yellow");
    double r = std::min(e.w, e.h) / 2, t = e.time, fade = 1 - t;
    cairo_translate(cr, e.w / 2, e.h / 2);
    setRadial(cr, 0, 0, r * (0.4 + 0.6 * t), {{0, tone.light.alpha(0.9 * fade)}, {1, tone.middle.alpha(0)}});
    cairo_paint(cr);
    // The rays reach the full radius at time 0.55 and turn by 0.7 of a step in all, which is 21
    // degrees for 12 rays.
    rays(cr, r * std::min(1.0, 0.45 + t), 12, t * 0.7, tone.light.alpha(0.8 * fade));
    // drops of light; the fast ones are larger and have longer tails
    for (int i = 0; i < 22; ++i) {
        // A drop gets its character from its index alone, so it is the same drop at any time.
        // Steps of 2.4 radians spread the directions without a visible pattern. The root makes
        // drops start fast and slow down: drop 1 has own 0.75 and is at 0.62 r at time 0.25.
        double own = std::fmod(i * 0.7549, 1), a = i * 2.4, far = r * (0.2 + (0.5 + 0.45 * own) * std::sqrt(t));
        // 1.15 instead of 1 keeps the size above 0 up to the end, when the fade has already made
        // the drop invisible.
        double size = r * (0.02 + 0.035 * own) * (1.15 - t), tail = size * (2 + 7 * own * (1 - t));
        cairo_save(cr);
        cairo_rotate(cr, a);
        cairo_translate(cr, far, 0);
        cairo_move_to(cr, -tail, 0);
        cairo_curve_to(cr, -size, -size, size, -size, size, 0);
        cairo_curve_to(cr, size, size, -size, size, -tail, 0);
        // Cairo does not keep the path in the saved state, so the drop stays where it was drawn
        // and can be filled after the restore. Without the restore the turns of the drops would
        // add up.
        cairo_restore(cr);
        fill(cr, lighter(tone.light, 0.4 + 0.5 * own).alpha(std::min(1.0, fade * (0.8 + own))));
    }
}
const Kind sparkleKind("sparkle", sparkle, 100, 100);

// A light that runs around a frame, or around a medal.
void runner(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "yellow");
    bool round = e.value("round", 0) > 0;
    // The inset equals the largest radius of a light below, so lights centred on the way stay
    // inside the element.
    double inset = 5, w = e.w - 2 * inset, h = e.h - 2 * inset, length = 2 * (w + h);
    // Turns a part of the round, from 0 to 1, into a point relative to the inset. The rectangle is
    // followed clockwise from the upper left at even speed: at 64 by 64 the sides are 54 and the
    // way is 216, so 0.3 gives 64.8, which is 10.8 down the right side.
    auto at = [&](double turn) -> std::pair<double, double> {
        if (round) return {w / 2 * (1 + std::cos(2 * M_PI * turn)), h / 2 * (1 + std::sin(2 * M_PI * turn))};
        double way = turn * length;
        if (way < w) return {way, 0};
        if (way < w + h) return {w, way - w};
        if (way < 2 * w + h) return {2 * w + h - way, h};
        return {0, length - way};
    };
    if (e.value("caption", 0) > 0) { // keeps the caption of a medal free
        // The clip holds until the end of the function, so it must be set before the rim and the
        // lights are drawn. At a height of 64 nothing is painted below 46.
        cairo_rectangle(cr, 0, 0, e.w, e.h * 0.72);
        cairo_clip(cr);
    }
    thinRim(cr, inset - 1, inset - 1, w + 2, h + 2, round ? w : 5, tone.light.alpha(0.55), 2);
    for (int i = 0; i < 26; ++i)
        for (double half : {0.0, 0.5}) {
            // The added 1 keeps the value positive, since fmod keeps the sign and the last dot
            // lies 0.225 behind the first. At time 0.05 dot 10 is at 0.96, just before the start.
            // `half` puts a second light on the opposite side.
            auto [x, y] = at(std::fmod(e.time + half + 1 - i * 0.009, 1));
            double r = 5.0 * (1 - i / 26.0);
            setRadial(cr, x + inset, y + inset, r,
                      {{0, Colour(0xFFFFFF, 0.9)}, {0.5, tone.light.alpha(0.6)}, {1, tone.middle.alpha(0)}});
            circle(cr, x + inset, y + inset, r);
            cairo_fill(cr);
        }
}
const Kind runnerKind("runner", runner, 64, 64);

// A bubble around a figure, with light that runs along its rim. `draws` is the number of sparks that fly inwards.
void aura(cairo_t* cr, const Element& e)
{
    constexpr int kLights = 3;
    Tone tone = toneOf(e, "yellow");
    double breath = 0.85 + 0.15 * std::sin(2 * M_PI * e.time), third = 2 * M_PI / kLights;
    cairo_translate(cr, e.w / 2, e.h / 2);
    // From here on lengths are parts of half the width and height, line widths included, so a
    // circle of radius 1 fills the element as an ellipse.
    cairo_scale(cr, e.w / 2, e.h / 2);
    setRadial(cr, 0, 0, 1,
              {{0, tone.middle.alpha(0)},
               {0.6, tone.middle.alpha(0.12)},
               {0.84, tone.middle.alpha(0.6 * breath)},
               {0.92, tone.light},
               {1, tone.middle.alpha(0)}});
    circle(cr, 0, 0, 1);
    cairo_fill(cr);
    for (int i = 0; i < kLights; ++i) {
        // In one run a light moves a third of the round, to where its neighbour began, so the loop
        // closes without a jump.
        double from = third * (i + e.time);
        // An arc is joined by a line to the current point if there is one, so the path has to be
        // empty here.
        cairo_new_path(cr);
        cairo_arc(cr, 0, 0, 0.9, from, from + third * 0.45);
        stroke(cr, Colour(0xFFFFFF, 0.95), 0.08);
    }
    for (int i = 0; i < int(e.value("draws", 0)); ++i) {
        // Sparks start 0.382 of a run apart and move from 0.95 to 0.35 of the radius. Their alpha
        // is 0 at both ends of the way, which hides the jump back to the rim.
        double way = std::fmod(e.time + i * 0.382, 1), a = i * 2.4, far = 0.95 - 0.6 * way;
        circle(cr, far * std::cos(a), far * std::sin(a), 0.09 * (1 - 0.5 * way));
        fill(cr, lighter(tone.light, 0.5).alpha(std::sin(M_PI * way)));
    }
}
const Kind auraKind("aura", aura, 123, 154);

// Stars that flash around something, in a pulsating light.
void twinkle(cairo_t* cr, const Element& e)
{
    constexpr int kStars = 7;
    Tone tone = toneOf(e, "yellow");
    double r = std::min(e.w, e.h) / 2, light = 0.5 - 0.5 * std::cos(2 * M_PI * e.time);
    cairo_translate(cr, e.w / 2, e.h / 2);
    setRadial(cr, 0, 0, r,
              {{0.3, tone.light.alpha(0)}, {0.75, tone.light.alpha(0.1 + 0.3 * light)}, {1, tone.middle.alpha(0)}});
    cairo_paint(cr);
    for (int i = 0; i < kStars; ++i) {
        // A star flashes twice in a run, shifted by 0.37 from the one before. At time 0.25 star 1
        // is at 0.87 of its flash, which gives 0.40, and its size, which goes with the square, is
        // only 0.16 of the largest.
        double flash = std::sin(M_PI * std::fmod(e.time * 2 + i * 0.37, 1)), a = i * 2.4 + 0.3;
        double size = r * 0.3 * flash * flash, x = r * 0.72 * std::cos(a), y = r * 0.72 * std::sin(a);
        cairo_move_to(cr, x, y - size);
        // Even steps are tips and odd ones the notches between them, which makes a star with four
        // points. Step 8 comes back to the upper tip.
        for (int k = 1; k <= 8; ++k) {
            double turn = M_PI / 4 * k - M_PI / 2, reach = k % 2 ? size * 0.2 : size;
            cairo_line_to(cr, x + reach * std::cos(turn), y + reach * std::sin(turn));
        }
        cairo_close_path(cr);
        fill(cr, lighter(tone.light, 0.6).alpha(std::min(1.0, flash * 1.5)));
    }
}
const Kind twinkleKind("twinkle", twinkle, 66, 66);

// A text followed by one, two or three dots.
void waiting(cairo_t* cr, const Element& e)
{
    TextLook look = captionLook(e.value("size", e.h * 0.6));
    look.align = 0;
    // Time 0 gives one dot, 0.4 two and 0.7 three. The time must stay below 1, since 1 would give
    // a fourth.
    std::string dots(size_t(e.time * 3) + 1, '.');
    drawText(cr, e.text("text") + dots, 6, 0, e.w - 6, e.h, look);
}
const Kind waitingKind("waiting", waiting, 170, 36);

// The dark cover of a skill that cools down. It opens like a clock.
void cooldown(cairo_t* cr, const Element& e)
{
    // The cover reaches from `from` clockwise to the top. At time 0 it is the whole round; at 0.25
    // the upper right quarter is free.
    double r = std::min(e.w, e.h) / 2, from = -M_PI / 2 + 2 * M_PI * e.time;
    if (e.text("frame") == "square")
        roundRect(cr, 0, 0, e.w, e.h, 6);
    else
        circle(cr, e.w / 2, e.h / 2, r - 1);
    cairo_clip(cr);
    cairo_move_to(cr, e.w / 2, e.h / 2);
    // The radius goes past the corners of a square, which are 1.41 r from the middle; the clip
    // cuts off the rest.
    cairo_arc(cr, e.w / 2, e.h / 2, r * 2, from, M_PI * 1.5);
    cairo_close_path(cr);
    fill(cr, Colour(0x05080F, 0.68));
    cairo_move_to(cr, e.w / 2, e.h / 2);
    cairo_line_to(cr, e.w / 2 + r * 2 * std::cos(from), e.h / 2 + r * 2 * std::sin(from));
    stroke(cr, Colour(0xBFE3FF, 0.9), 1.6);
}
const Kind cooldownKind("cooldown", cooldown, 64, 64);

// The size of a pulsating picture at this time, from 0.8 to 1.
double breath(const Element& e) { return 0.9 + 0.1 * std::sin(2 * M_PI * e.time); }

void pulse(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "yellow");
    double r = std::min(e.w, e.h) / 2;
    cairo_translate(cr, e.w / 2, e.h / 2);
    // The alpha in the middle follows the breath: 0.25 at 0.8, 0.55 at 0.9 and 0.85 at 1.
    setRadial(cr, 0, 0, r,
              {{0, tone.light.alpha(0.25 + 3 * (breath(e) - 0.8))},
               {0.6, tone.middle.alpha(0.35)},
               {1, tone.middle.alpha(0)}});
    cairo_paint(cr);
    if (e.text("shape").empty()) return;
    double size = 2 * r * 0.72 * breath(e);
    shapes::draw(cr, e.text("shape"), -size / 2, -size / 2, size);
}
const Kind pulseKind("pulse", pulse, 64, 64);

// A sign that hops towards the thing at which it points.
void bounce(cairo_t* cr, const Element& e)
{
    // The sign is at the bottom at time 0 and at the top at 0.5. The absolute sine turns sharply
    // at the bottom and gently at the top, like something thrown. At 40 by 48 the sign is 31.2
    // large and has 16.8 to move.
    double size = std::min(e.w, e.h) * 0.78, way = std::abs(std::sin(M_PI * e.time));
    shapes::draw(cr, e.text("shape"), (e.w - size) / 2, (e.h - size) * (1 - way), size);
}
const Kind bounceKind("bounce", bounce, 40, 48);

// A hand that taps, with a ring around its fingertip. Both stay below the point that it touches, since text may end
// there.
void tap(cairo_t* cr, const Element& e)
{
    // Any text in the attribute mirrors the picture, even "0". The shift comes first, so that x
    // becomes w - x and the hand stays inside.
    if (!e.text("mirror").empty()) cairo_translate(cr, e.w, 0), cairo_scale(cr, -1, 1);
    // The hand presses in the first half of the time, deepest at 0.25, and rests in the second,
    // where the sine is cut off at 0.
    double down = std::max(0.0, std::sin(2 * M_PI * e.time)), size = e.w * 0.58, x = e.w * 0.36, y = e.h * 0.3;
    circle(cr, x, y + e.w * 0.08, e.w * (0.05 + 0.07 * e.time));
    stroke(cr, Colour(0xFFF3B0, 0.95 * (1 - e.time)), 2.5);
    shapes::draw(cr, "finger", x - size * 0.42 + 8 * (1 - down), y - size * 0.03 + 12 * (1 - down), size);
}
const Kind tapKind("tap", tap, 100, 100);

void flame(cairo_t* cr, const Element& e)
{
    // One tongue: its foot is fixed, the tip leans by up to 0.3 of its half width, and the points
    // in between follow by less, so it bends instead of sliding. `phase` keeps the tongues out of
    // step.
    auto tongue = [&](double scale, Colour low, Colour high, double phase) {
        double t = 2 * M_PI * (e.time + phase), c = e.w / 2, w = e.w * 0.42 * scale, h = e.h * 0.9 * scale,
               y = e.h * 0.98;
        double lean = std::sin(t) * w * 0.3, tall = h * (0.92 + 0.08 * std::sin(t * 2));
        curve(cr,
              {{c, y},
               {c - w, y - h * 0.25},
               {c - w * 0.55 + lean * 0.3, y - h * 0.6},
               {c + lean, y - tall},
               {c + w * 0.55 + lean * 0.3, y - h * 0.55},
               {c + w, y - h * 0.25}},
              true);
        setLinear(cr, 0, y - h, 0, y, {{0, high}, {1, low}});
        cairo_fill(cr);
    };
    // From large to small, as the brighter inner tongues have to lie on the outer ones.
    tongue(1, 0xF2591E, Colour(0xFFB02E, 0.75), 0);
    tongue(0.68, 0xFFA21E, Colour(0xFFE36B, 0.95), 0.3);
    tongue(0.4, 0xFFF2B0, 0xFFFFFF, 0.6);
}
const Kind flameKind("flame", flame, 25, 34);

// Small stars that circle over a stunned head.
void orbit(cairo_t* cr, const Element& e)
{
    constexpr int kStars = 5;
    for (int pass = 0; pass < 2; ++pass) // those behind first
        for (int i = 0; i < kStars; ++i) {
            double a = 2 * M_PI * (i + e.time) / kStars, size = e.h * (0.42 + 0.14 * std::sin(a));
            // A positive sine is the lower, nearer half of the orbit, where the stars are also
            // larger. A star is drawn in exactly one of the passes, the near ones last.
            if ((std::sin(a) > 0) != (pass == 1)) continue;
            shapes::draw(cr, "star", e.w / 2 + (e.w / 2 - e.h * 0.3) * std::cos(a) - size / 2,
                         e.h / 2 + e.h * 0.2 * std::sin(a) - size / 2, size);
        }
}
const Kind orbitKind("orbit", orbit, 80, 34);

// Red edges of the screen, for low HP.
void alarm(cairo_t* cr, const Element& e)
{
    cairo_rectangle(cr, 0, 0, e.w, e.h);
    cairo_clip(cr);
    cairo_scale(cr, 1, e.h / e.w);
    // The middle stays clear up to 0.43 of the width. In the squeezed space the middle of an edge
    // is at 0.69 of the radius, with alpha 0.2, and a corner at 0.98, with 0.81, so the red
    // gathers in the corners.
    setRadial(cr, e.w / 2, e.w / 2, e.w * 0.72,
              {{0, Colour(0xD01818, 0)}, {0.6, Colour(0xD01818, 0)}, {1, Colour(0xE02020, 0.85)}});
    cairo_paint(cr);
}
const Kind alarmKind("redFrame", alarm, 427, 240);

} // namespace

} // namespace look
