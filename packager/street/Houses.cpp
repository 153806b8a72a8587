// Houses and walls, lanterns and banners.
#include "Thing.h"

#include <algorithm>
#include <cmath>

namespace street
{

namespace
{

// Here t.x and t.y are the centre of the body, not a point on the ground, and the size is its
// diameter.
void lantern(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xE8402E);
    double r = t.size / 2;
    // Without a `drop` there is no string. Otherwise it begins `drop` above the point 1.3 radii
    // over the centre.
    if (double drop = t.number("drop", 0)) line(cr, {{t.x, t.y - r * 1.3 - drop}, {t.x, t.y - r}}, 1.2, 0x4A3030);
    // The glow comes first, so that it lies behind the body. It fades to nothing at three radii,
    // where the circle ends, so no edge can be seen.
    setRadial(cr, t.x, t.y, r * 3, {{0, Colour(0xFFC060, 0.42)}, {1, Colour(0xFFC060, 0)}});
    cairo_arc(cr, t.x, t.y, r * 3, 0, 2 * M_PI);
    cairo_fill(cr);
    ellipse(cr, t.x, t.y, r * 1.08, r * 0.92);
    setRadial(cr, t.x - r * 0.15, t.y, r * 1.1, {{0, 0xFFE08A}, {0.45, mix(colour, 0xFF9A40, 0.4)}, {1, colour}});
    cairo_fill_preserve(cr);
    stroke(cr, mix(colour, kInk, 0.55), 1.2);
    // Narrower ovals around the same centre look like ribs that bend around a round body.
    for (double rib : {0.35, 0.75}) {
        ellipse(cr, t.x, t.y, r * rib, r * 0.9);
        stroke(cr, mix(colour, kInk, 0.3).alpha(0.5), 0.8);
    }
    for (int side : {-1, 1}) box(cr, t.x - r * 0.45, t.y + side * r * 0.95 - 2, r * 0.9, 4, 0xF8D070, 0xB8803A);
    line(cr, {{t.x, t.y + r}, {t.x, t.y + r * 1.9}}, 2, 0xE8B040);
}
const Kind lanternKind("lantern", lantern);

// t.x is the left edge of the cloth and t.y the ground. With a size of 100, the pole is 170 high
// and the cloth hangs from 162 down to 62, 34 wide.
void banner(cairo_t* cr, const Thing& t)
{
    Colour colour = t.colour("colour", 0xC8443A);
    double w = t.size * 0.34, h = t.size;
    line(cr, {{t.x - 3, t.y}, {t.x - 3, t.y - h * 1.7}}, 4, 0x6A4430);
    line(cr, {{t.x - 3, t.y - h * 1.64}, {t.x + w + 4, t.y - h * 1.64}}, 3, 0x6A4430);
    double top = t.y - h * 1.62;
    cairo_move_to(cr, t.x, top);
    cairo_line_to(cr, t.x + w, top);
    // Both sides bend to the right in the upper part and to the left in the lower part, so the
    // cloth seems to wave while its width stays about the same.
    cairo_curve_to(cr, t.x + w + 4, top + h * 0.4, t.x + w - 4, top + h * 0.7, t.x + w, top + h);
    cairo_line_to(cr, t.x + w / 2, top + h * 0.9);
    cairo_line_to(cr, t.x, top + h);
    cairo_curve_to(cr, t.x - 4, top + h * 0.7, t.x + 4, top + h * 0.4, t.x, top);
    setLinear(cr, t.x, 0, t.x + w, 0, {{0, mix(colour, kWarm, 0.2)}, {0.6, colour}, {1, mix(colour, kShadow, 0.4)}});
    cairo_fill_preserve(cr);
    stroke(cr, 0xF0C870, 2);
    TextLook look;
    look.size = w * 0.72;
    // The text box ends at 0.83 of the height, above the notch, which is at 0.9.
    drawText(cr, t.text("text"), t.x, top + h * 0.08, w, h * 0.75, look);
}
const Kind bannerKind("banner", banner);

// Upturned eaves, rows of tiles, a ridge with curled ends.
void roof(cairo_t* cr, double x, double y, double w, double h, Colour colour)
{
    // y is the top of the wall below and x its left end. The eaves stick out by `over` on both
    // sides, and the roof rises `h` above y.
    double over = 26;
    // This only lays the path, and the caller fills it. Inside this function it hides the general
    // outline function.
    auto outline = [&](double grow) {
        cairo_move_to(cr, x - over - grow, y - 12 - grow);
        cairo_curve_to(cr, x - over * 0.3, y - 2, x + 6, y - h * 0.5, x + w * 0.09, y - h - grow);
        cairo_line_to(cr, x + w * 0.91, y - h - grow);
        cairo_curve_to(cr, x + w - 6, y - h * 0.5, x + w + over * 0.3, y - 2, x + w + over + grow, y - 12 - grow);
        cairo_curve_to(cr, x + w + over * 0.2, y + 5 + grow, x + w - 10, y + 5 + grow, x + w / 2, y + 5 + grow);
        cairo_curve_to(cr, x + 10, y + 5 + grow, x - over * 0.2, y + 5 + grow, x - over - grow, y - 12 - grow);
        cairo_close_path(cr);
    };
    // The shadow of the eaves on the wall has to be drawn before the roof that covers its upper
    // edge.
    cairo_rectangle(cr, x, y, w, 20);
    setLinear(cr, 0, y, 0, y + 20, {{0, kShadow.alpha(0.5)}, {1, kShadow.alpha(0)}});
    cairo_fill(cr);
    // The larger shape in a dark colour leaves a rim around the real one, which is painted over
    // it.
    outline(1.6);
    fill(cr, mix(colour, kInk, 0.75));
    outline(0);
    setLinear(cr, 0, y - h, 0, y + 6, {{0, mix(colour, kWarm, 0.3)}, {0.55, colour}, {1, mix(colour, kShadow, 0.45)}});
    cairo_fill_preserve(cr);
    // A clip can only get smaller, so the state is saved here and restored after the tiles.
    cairo_save(cr);
    cairo_clip(cr);
    // One row of tiles for about 9 units: a width of 180 gives 20 gaps and 21 lines. The width
    // must be at least 9, because the number is a divisor below.
    int tiles = int(w / 9);
    for (int i = 0; i <= tiles; i++) {
        // The ridge is narrower than the eaves, so the lines spread from 0.82 of the width to the
        // whole width with both overhangs.
        double along = double(i) / tiles, top = x + w * (0.09 + 0.82 * along), foot = x - over + (w + 2 * over) * along;
        for (int light = 0; light < 2; light++) {
            cairo_move_to(cr, top + light * 2, y - h);
            cairo_curve_to(cr, top + light * 2, y - h * 0.5, (top + foot) / 2 + light * 2, y - h * 0.2,
                           foot + light * 2, y + 8);
            stroke(cr, light ? mix(colour, kWarm, 0.5).alpha(0.5) : mix(colour, kInk, 0.5).alpha(0.75),
                   light ? 1.2 : 1.8);
        }
    }
    cairo_restore(cr);
    for (int i = 0; i <= tiles; i++) { // round ends along the eaves
        // The sixth power keeps the row flat and lifts it near the corners: by 0.2 halfway to the
        // end, 6.9 at nine tenths and 13 at the end, to follow the upturned eaves.
        double along = double(i) / tiles * 2 - 1, lift = std::pow(std::abs(along), 6) * 13;
        ellipse(cr, x + w / 2 + along * (w / 2 + over * 0.86), y + 3.6 - lift, 3.1, 3.1);
        fill(cr, mix(colour, kInk, 0.5));
        ellipse(cr, x + w / 2 + along * (w / 2 + over * 0.86) - 0.5, y + 3 - lift, 1.8, 1.8);
        fill(cr, mix(colour, kWarm, 0.5));
    }
    // The ridge comes after the clip is gone, since its curled ends rise above the roof's outline.
    double left = x + w * 0.07, right = x + w * 0.93, top = y - h;
    cairo_move_to(cr, left - 6, top - 13);
    cairo_curve_to(cr, left - 2, top - 3, left + 8, top - 5, left + 18, top - 5);
    cairo_line_to(cr, right - 18, top - 5);
    cairo_curve_to(cr, right - 8, top - 5, right + 2, top - 3, right + 6, top - 13);
    cairo_curve_to(cr, right + 8, top, right + 2, top + 4, right - 6, top + 4);
    cairo_line_to(cr, left + 6, top + 4);
    cairo_curve_to(cr, left - 2, top + 4, left - 8, top, left - 6, top - 13);
    setColour(cr, mix(colour, kWarm, 0.35));
    cairo_fill_preserve(cr);
    stroke(cr, mix(colour, kInk, 0.75), 1.6);
}

void lattice(cairo_t* cr, double x, double y, double w, double h, Colour wood, bool lit)
{
    box(cr, x, y, w, h, lit ? 0xFFE9A8 : 0xE8DCC0, lit ? 0xF8B860 : 0xB8A890);
    // Counting from 1 keeps the bars off the frame: a width of 30 has bars at 9, 18 and 27. The
    // frame is drawn last and covers their ends.
    for (double i = 1; i < w / 9; i++) line(cr, {{x + i * 9, y + 1}, {x + i * 9, y + h - 1}}, 1.4, wood);
    for (double i = 1; i < h / 9; i++) line(cr, {{x + 1, y + i * 9}, {x + w - 1, y + i * 9}}, 1.4, wood);
    cairo_rectangle(cr, x, y, w, h);
    stroke(cr, mix(wood, kInk, 0.3), 3);
}

// y is the foot of the storey, and it is built upwards. `random` is a reference, so the storeys of
// a house continue one sequence and their windows differ.
void storey(cairo_t* cr, Random& random, const Thing& t, double x, double y, double w, double h, bool ground)
{
    Colour wall = t.colour("wall", 0xF4E8CC), wood = t.colour("wood", 0x8A4A34);
    box(cr, x, y - h, w, h, mix(wall, kWarm, 0.3), mix(wall, kShadow, 0.18));
    // A width of 300 gives four bays of 75 with the door in the third; narrow houses still get two
    // bays.
    int bays = std::max(2, int(w / 72));
    double bay = w / bays;
    // No bay has the number -1, so upper storeys have windows only.
    int door = ground ? bays / 2 : -1;
    for (int i = 0; i < bays; i++) {
        double left = x + i * bay + 10, wide = bay - 20;
        if (i == door) {
            box(cr, left - 2, y - h * 0.78, wide + 4, h * 0.78, 0x5A3A30, 0x2F2028);
            for (int leaf = 0; leaf < 2; leaf++) {
                double at = left + leaf * wide / 2;
                box(cr, at, y - h * 0.76, wide / 2 - 1, h * 0.74, mix(wood, kWarm, 0.12), mix(wood, kShadow, 0.25));
                lattice(cr, at + 3, y - h * 0.72, wide / 2 - 7, h * 0.32, wood, true);
                ellipse(cr, left + wide / 2 + (leaf ? 5 : -5), y - h * 0.3, 2, 2);
                fill(cr, 0xF4C860);
            }
        } else {
            // About six in ten windows are lit. The door takes no random number; its lattices are
            // always lit.
            lattice(cr, left, y - h * 0.74, wide, h * 0.42, wood, random() < 0.6);
            if (ground)
                box(cr, left - 2, y - h * 0.26, wide + 4, h * 0.2, mix(wood, kWarm, 0.1), mix(wood, kShadow, 0.3));
        }
    }
    // There is one post more than there are bays. They are drawn after the windows and stand on
    // the borders between bays, where the margin of 10 leaves room for half a post.
    for (int i = 0; i <= bays; i++) {
        double at = x + i * bay - 4;
        box(cr, at, y - h, 8, h, mix(wood, kWarm, 0.2), mix(wood, kShadow, 0.3));
        line(cr, {{at + 2, y - h + 2}, {at + 2, y - 2}}, 1.3, kWarm.alpha(0.35));
    }
    box(cr, x - 4, y - h, w + 8, 9, mix(wood, kWarm, 0.15), mix(wood, kShadow, 0.2));
}

// t.x is the left edge of the house, not its middle. The walls stand on a base 12 high, so y is
// above the ground.
void house(cairo_t* cr, const Thing& t)
{
    Random random = t.random();
    double w = t.size, h = t.number("h", 96), y = t.y - 12, x = t.x;
    Colour tiles = t.colour("roof", 0x5A6E8C);
    groundShadow(cr, x + w / 2, t.y + 2, w * 0.58);
    box(cr, x - 10, t.y - 12, w + 20, 12, 0xC4BCAC, 0x8A8490);
    for (double at = x + 16; at < x + w; at += 34) line(cr, {{at, t.y - 11}, {at, t.y - 1}}, 1, Colour(0x5A5666, 0.6));
    storey(cr, random, t, x, y, w, h, true);
    // The top roof is a fifth of the width, within limits: 240 gives 48, while anything under 200
    // gives 40.
    double top = y - h, roofHeight = std::clamp(w * 0.2, 40., 56.);
    // Three floors make two passes. Each puts a roof on what is there and then a smaller storey in
    // front of it.
    for (int floor = int(t.number("floors", 1)); floor > 1; floor--) {
        roof(cr, x, top, w, 24, tiles);
        // An inset of 0.08 on each side matches the factor 0.84 and keeps the storey centred. It
        // starts 22 up, less than the 24 of the roof, so there is no gap.
        x += w * 0.08, w *= 0.84, top -= 22;
        storey(cr, random, t, x, top, w, h * 0.66, false);
        top -= h * 0.66;
    }
    roof(cr, x, top, w, roofHeight, tiles);
    if (std::string text = t.text("text"); !text.empty()) {
        // The width counts three bytes as one character, as for common Chinese characters in
        // UTF-8: six bytes make a sign 74 wide. It is centred with t.x and t.size because x and w
        // have changed with the floors.
        double wide = 26 + 24 * double(text.size()) / 3, left = t.x + t.size / 2 - wide / 2,
               high = y - h - 40; // over the heads and their names
        box(cr, left, high, wide, 30, 0x3A5A6A, 0x24384A);
        cairo_rectangle(cr, left + 2, high + 2, wide - 4, 26);
        stroke(cr, 0xE8B860, 2);
        TextLook look;
        look.size = 19;
        look.colour = 0xFFE9A8;
        drawText(cr, text, left, high, wide, 29, look);
    }
    // This must stay behind everything else that a dark house needs, because it leaves the
    // function.
    if (t.number("dark", 0)) return; // no lanterns
    // The string starts 23.65 above the lantern's centre, which puts its upper end on the beam at
    // the top of the ground floor.
    for (double at : {t.x + 4, t.x + t.size - 4}) lantern(cr, {"", at, y - h + 30, 21, {{"drop", "10"}}});
}
const Kind houseKind("house", house);

void wall(cairo_t* cr, const Thing& t)
{
    Colour plaster = t.colour("colour", 0xF0E6D2), tiles = t.colour("roof", 0x5A6E8C);
    double h = t.number("h", 60);
    box(cr, t.x, t.y - h, t.size, h, mix(plaster, kWarm, 0.3), mix(plaster, kShadow, 0.25));
    box(cr, t.x, t.y - 12, t.size, 12, 0xB4ACA4, 0x807C8C);
    // x is 12 left of the centre of a round window. The right edge is at x + 27, so the limit of
    // 30 keeps the last window within the wall.
    for (double x = t.x + 50; x < t.x + t.size - 30; x += 110) {
        ellipse(cr, x + 12, t.y - h * 0.55, 15, 15);
        fill(cr, mix(tiles, kInk, 0.3));
        // The smaller disc leaves a ring 3 wide as the frame.
        ellipse(cr, x + 12, t.y - h * 0.55, 12, 12);
        fill(cr, 0x8FB870);
        // At 5 from the centre, a circle of radius 12 is about 10.9 high to each side, so bars of
        // 11 just reach the frame.
        for (double d : {-5., 5.})
            line(cr, {{x + 12 + d, t.y - h * 0.55 - 11}, {x + 12 + d, t.y - h * 0.55 + 11}}, 2, mix(tiles, kInk, 0.3));
    }
    // The coping overlaps the wall by 2, so that no gap shows, and the round tile ends are then
    // set along its lower edge.
    box(cr, t.x - 4, t.y - h - 9, t.size + 8, 11, mix(tiles, kWarm, 0.2), mix(tiles, kShadow, 0.4));
    for (double x = t.x; x < t.x + t.size; x += 9) {
        ellipse(cr, x + 3, t.y - h + 1, 3.4, 3.4);
        fill(cr, mix(tiles, kWarm, 0.35));
    }
}
const Kind wallKind("wall", wall);

} // namespace

} // namespace street
