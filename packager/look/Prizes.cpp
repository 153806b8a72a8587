// Pictures of rewards: cards, wheels of fortune, magic arrays, seals and sashes.
#include "Style.h"

#include "../Shapes.h"

#include <algorithm>
#include <cmath>

namespace look
{

namespace
{

// A card with a figure. `rank` gives the frame and the stars; back="1" shows the back.
//   <card figure="m101" rank="3" text="青泥怪"/>
void card(cairo_t* cr, const Element& e)
{
    // The rank is used as it stands for the number of stars, while rankTone limits it to 1 to 5
    // for the colours. Rank 0 gives a grey card without stars, rank 7 a golden one with seven.
    int rank = int(e.value("rank", 1));
    Tone tone = toneNamed(rankTone(rank));
    double r = e.w * 0.07, foot = e.h * 0.17, edge = e.w * 0.045;
    shadow(cr, 2, 4, e.w - 4, e.h - 6, r, 1.5);
    fillBox(cr, 1, 1, e.w - 2, e.h - 4, r, {{0, tone.light}, {0.5, tone.middle}, {1, tone.dark}});
    goldRim(cr, 1, 1, e.w - 2, e.h - 4, r, 2);
    // From here to cairo_restore the picture is held inside the inner frame. The restore drops the
    // clip and also the shift and zoom of the figure branch, so the rim, the caption and the stars
    // are placed in units of the card again.
    cairo_save(cr);
    roundRect(cr, edge, edge, e.w - 2 * edge, e.h - 2 * edge - 3, r * 0.7);
    cairo_clip(cr);
    bool back = e.value("back", 0) > 0;
    setRadial(cr, e.w / 2, e.h * 0.4, e.h * 0.62,
              {{0, back ? Colour(0x46609E) : lighter(tone.light, 0.45)},
               {0.6, back ? Colour(0x26365F) : tone.middle},
               {1, back ? Colour(0x10182E) : darker(tone.dark, 0.3)}});
    cairo_paint(cr);
    if (back) {
        double size = e.w * 0.62;
        shapes::draw(cr, "magic:gold", (e.w - size) / 2, (e.h - size) / 2, size);
    } else if (std::string name = e.text("figure"); !name.empty()) {
        // `view` is the number of figure units that take up 76 percent of the card's height. A
        // card 168 high with the default 122 gives 168 * 0.76 / 122, about 1.05.
        double zoom = e.h * 0.76 / e.value("view", 122);
        // Figures are drawn with their feet at the origin, so the origin goes to the middle of the
        // card, one unit above the strip that holds the caption.
        cairo_translate(cr, e.w / 2, e.h - foot - 4);
        cairo_scale(cr, zoom, zoom);
        drawFigure(cr, name, int(e.value("outfit", 1)));
    } else {
        double size = e.w * 0.72;
        shapes::draw(cr, e.text("shape", "card"), (e.w - size) / 2, (e.h - foot - size) / 2, size);
    }
    cairo_restore(cr);
    thinRim(cr, edge, edge, e.w - 2 * edge, e.h - 2 * edge - 3, r * 0.7, darker(tone.dark, 0.5), 1.2);
    // The back must not tell what the card is, so it ends before the caption and the stars.
    if (back) return;
    fillBox(cr, edge, e.h - foot - 3, e.w - 2 * edge, foot - edge, r * 0.5,
            {{0, Colour(0x10182E, 0.75)}, {1, Colour(0x10182E, 0.92)}});
    drawText(cr, e.text("text"), edge, e.h - foot - 3, e.w - 2 * edge, foot - edge, captionLook(foot * 0.5));
    // The row is centred whatever its length: with rank 3 the left edges lie 1.5, 0.5 and -0.5
    // star widths left of the middle, so the row reaches equally far to both sides.
    for (int star = 0; star < rank; ++star) {
        double size = e.w * 0.13;
        shapes::draw(cr, "star", e.w / 2 + (star - rank / 2.0) * size, edge + 1, size);
    }
}
const Kind cardKind("card", card, 120, 168);

// A wheel of fortune. The window puts the prizes on it, the first one at the top.
void fortune(cairo_t* cr, const Element& e)
{
    constexpr const char* kSectors[] = {"gold", "coral", "azure", "jade", "violet"};
    int count = int(e.value("sectors", 8));
    // Centre and radius come from the width alone, so the element should be square. The height
    // only stretches the gradient of the rim.
    double c = e.w / 2, r = c - 4, inner = r * 0.87;
    shadow(cr, 4, 7, 2 * r, 2 * r, r, 3);
    circle(cr, c, c, r);
    setLinear(cr, 0, 0, 0, e.h, {{0, 0xFFF0BE}, {0.5, 0xC98C3C}, {1, 0x8A5620}});
    cairo_fill(cr);
    for (int i = 0; i < count; ++i) {
        // Half a sector is taken off so that the middle of sector 0, not its edge, points up. With
        // 8 sectors it runs from -112.5 to -67.5 degrees, and the next ones follow clockwise
        // because y grows downwards.
        double from = 2 * M_PI * (i - 0.5) / count - M_PI / 2, to = from + 2 * M_PI / count;
        // The colours repeat after five sectors, and the last sector touches the first. With 6 or
        // 11 sectors both would be gold, so the last one takes azure instead; its other neighbour
        // is violet, so no two equal colours meet.
        bool likeFirst = i == count - 1 && i % 5 == 0;
        Tone tone = toneNamed(kSectors[likeFirst ? 2 : i % 5]);
        cairo_move_to(cr, c, c);
        cairo_arc(cr, c, c, inner, from, to);
        cairo_close_path(cr);
        setRadial(cr, c, c, inner, {{0, tone.light}, {0.7, mix(tone.light, tone.middle, 0.7)}, {1, tone.middle}});
        cairo_fill_preserve(cr);
        stroke(cr, 0xFFF0C8, 2);
        // A stud sits on the rim where the sector begins. It covers 0.9 to 0.97 of the radius and
        // the sectors end at 0.87, so the next sector does not paint over it.
        circle(cr, c + (r + inner) / 2 * std::cos(from), c + (r + inner) / 2 * std::sin(from), r * 0.035);
        fill(cr, i % 2 ? 0xFFF6C8 : 0xF06A4A);
    }
    circle(cr, c, c, inner);
    stroke(cr, 0x6A3E14, 2);
    // The hub comes last because it hides the point where the sectors meet.
    circle(cr, c, c, r * 0.2);
    setRadial(cr, c, c - r * 0.06, r * 0.22, {{0, 0xFFF6D6}, {0.6, 0xE6B45A}, {1, 0x9A6226}});
    cairo_fill_preserve(cr);
    stroke(cr, 0x6A3E14, 2);
}
const Kind fortuneKind("fortune", fortune, 300, 300);

// A magic array: rings, and a star with `points` points and a small circle at each of them.
void array(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "azure");
    int points = int(e.value("points", 6));
    // One unit of time turns the array by one gap between points, 60 degrees with six points. At
    // time 1 it therefore looks as it did at time 0, and a loop over that span shows no jump.
    double turn = 2 * M_PI * e.time / points;
    cairo_translate(cr, e.w / 2, e.h / 2);
    // From here on the picture spans -1 to 1 on both axes, and radii are shares of the half size.
    // An element that is not square gives ellipses.
    cairo_scale(cr, e.w / 2, e.h / 2);
    setRadial(cr, 0, 0, 1, {{0, tone.light.alpha(0.35)}, {0.7, tone.middle.alpha(0.18)}, {1, tone.middle.alpha(0)}});
    cairo_paint(cr);
    // Line widths are scaled along with the drawing. This is the length of one element unit on the
    // shorter side: 2 / 260 for a size of 260, which the scale of 130 turns back into 1.
    double unit = 2 / std::min(e.w, e.h);
    auto line = [&](double width, double alpha) { stroke(cr, tone.light.alpha(alpha), width * unit); };
    for (auto [radius, width] :
         {std::pair(0.94, 3.0), std::pair(0.86, 1.2), std::pair(0.52, 1.6), std::pair(0.2, 2.2)}) {
        circle(cr, 0, 0, radius);
        line(width, 0.95);
    }
    auto at = [&](int i, double radius) {
        double a = turn + 2 * M_PI * i / points - M_PI / 2;
        return Point{radius * std::cos(a), radius * std::sin(a)};
    };
    for (int i = 0; i < points; ++i) {
        // Each point is joined to the one `points / 2` further on, one less for even numbers,
        // since lines to the opposite point would just cross in the centre. Five points step by 2
        // and give a pentagram, six step by 2 and give two triangles, eight step by 3. The index
        // may run past `points`, as the angle simply goes round.
        Point from = at(i, 0.86), to = at(i + std::max(2, points / 2 - (points % 2 == 0)), 0.86);
        cairo_move_to(cr, from.x, from.y);
        cairo_line_to(cr, to.x, to.y);
        line(1.6, 0.8);
    }
    // A second loop, so that the dark discs cover the ends of the lines.
    for (int i = 0; i < points; ++i) {
        Point p = at(i, 0.86);
        circle(cr, p.x, p.y, 0.075);
        fill(cr, darker(tone.dark, 0.4));
        circle(cr, p.x, p.y, 0.075);
        line(2, 1);
    }
}
const Kind arrayKind("array", array, 260, 260);

// A slanted seal over things that are done: 已领取.
void seal(cairo_t* cr, const Element& e)
{
    Colour colour = toneOf(e, "red").middle;
    // The origin moves to the centre first, so the seal turns about its own middle. The box is
    // smaller than the element to leave room for the tilted corners: at 90 by 56 the turned frame
    // takes about 83 by 52.
    cairo_translate(cr, e.w / 2, e.h / 2);
    cairo_rotate(cr, -0.2);
    double w = e.w * 0.86, h = e.h * 0.66;
    thinRim(cr, -w / 2, -h / 2, w, h, 6, colour.alpha(0.95), 3);
    thinRim(cr, -w / 2 + 5, -h / 2 + 5, w - 10, h - 10, 3, colour.alpha(0.7), 1);
    TextLook look;
    look.size = e.value("size", h * 0.56);
    look.colour = look.low = colour;
    drawText(cr, e.text("text"), -w / 2 + 6, -h / 2, w - 12, h, look);
}
const Kind sealKind("seal", seal, 90, 56);

// A sash across the upper left corner of an offer: 热卖, 五折.
void sash(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "red");
    double s = std::min(e.w, e.h), wide = s * 0.42;
    // The band lies between the diagonals x + y = s - wide and x + y = s. At size 60 these are
    // 34.8 and 60.
    outline(cr, {{0, s - wide}, {s - wide, 0}, {s, 0}, {0, s}});
    setLinear(cr, 0, 0, s * 0.7, s * 0.7, {{0.3, tone.light}, {0.7, tone.middle}, {1, tone.dark}});
    cairo_fill_preserve(cr);
    stroke(cr, tone.dark.alpha(0.7), 1);
    // The point on the diagonal halfway between both edges of the band: at size 60 it is 23.7, and
    // 23.7 + 23.7 = 47.4 is the mean of 34.8 and 60. The text is centred there and rises to the
    // right.
    double middle = (s - wide / 2) / 2;
    cairo_translate(cr, middle, middle);
    cairo_rotate(cr, -M_PI / 4);
    drawText(cr, e.text("text"), -s / 2, -wide * 0.36, s, wide * 0.72, captionLook(e.value("size", wide * 0.48)));
}
const Kind sashKind("sash", sash, 60, 60);

} // namespace

} // namespace look
