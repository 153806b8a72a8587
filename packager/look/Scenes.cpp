// Pictures that fill the screen or a large part of it.
#include "Style.h"

#include "../Scenery.h"
#include "../Shapes.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <sstream>

namespace look
{

namespace
{

// The element's number is added to the seed, so elements numbered 0, 1 and 2 with the same
// attributes get three different seeds. A negative number counts as 0.
void scenery(cairo_t* cr, const Element& e)
{
    roundRect(cr, 0, 0, e.w, e.h, e.value("radius", 0));
    cairo_clip(cr);
    drawScenery(cr, e.w, e.h, e.text("hour", "day"), unsigned(e.value("seed", 1) + std::max(e.number, 0)));
}
const Kind sceneryKind("scenery", scenery, 300, 200);

// Grass in the foreground.
void meadow(cairo_t* cr, const Element& e)
{
    // `rise` is the share of the height that the hill reaches at both side edges: 0.8 starts and
    // ends at 0.2 of the height from the top. The line between them swings with it, as each
    // control point is shifted by the same amount.
    auto hill = [&](double rise, Colour top, Colour bottom) {
        cairo_move_to(cr, 0, e.h);
        cairo_line_to(cr, 0, e.h * (1 - rise));
        cairo_curve_to(cr, e.w * 0.25, e.h * (0.75 - rise), e.w * 0.4, e.h * (1.1 - rise), e.w * 0.6,
                       e.h * (0.98 - rise));
        cairo_curve_to(cr, e.w * 0.75, e.h * (0.85 - rise), e.w * 0.9, e.h * (0.8 - rise), e.w, e.h * (1 - rise));
        cairo_line_to(cr, e.w, e.h);
        cairo_close_path(cr);
        setLinear(cr, 0, e.h * (0.8 - rise), 0, e.h, {{0, top}, {1, bottom}});
        cairo_fill(cr);
    };
    // The higher, lighter hill comes first, and the lower, darker one covers its foot.
    hill(0.8, 0x7DB06A, 0x3E7A55);
    hill(0.55, 0x5E9C5E, 0x245544);
    // Sines of the index stand in for random numbers, so the same size gives the same grass. A
    // width of 400 gives 57 blades, 2 to 18 units high, rooted in the lowest quarter; every third
    // one is dark.
    for (int i = 0; i < int(e.w / 7); ++i) {
        double x = i * 7 + 3 * std::sin(i * 1.7), y = e.h * (0.75 + 0.25 * std::abs(std::sin(i * 12.9))),
               tall = 10 + 8 * std::sin(i * 3.1);
        cairo_move_to(cr, x, y);
        cairo_curve_to(cr, x + 1, y - tall * 0.5, x + 4, y - tall * 0.8, x + 6, y - tall);
        stroke(cr, i % 3 ? Colour(0x9CCB7A, 0.6) : Colour(0x1E4A3A, 0.6), 2);
    }
}
const Kind meadowKind("meadow", meadow, 400, 100);

// A painted map: paper with mountains, woods and a road through the points of `road`: "170,330 330,250".
void chart(cairo_t* cr, const Element& e)
{
    roundRect(cr, 0, 0, e.w, e.h, e.value("radius", 0));
    cairo_clip(cr);
    fillBox(cr, 0, 0, e.w, e.h, 0, {{0, 0xF2DFB4}, {0.6, 0xE6CB94}, {1, 0xCFA96C}});
    // The whole map follows from the seed and the order of the calls to `random`. One more or one
    // fewer call changes what is drawn after it.
    std::mt19937 random(unsigned(e.value("seed", 1)));
    // The result can equal `from` but stays below `to`. It is computed by hand because the results
    // of the standard distributions differ between libraries, while those of mt19937 itself are
    // fixed.
    auto chance = [&](double from, double to) { return from + (to - from) * double(random() % 10007) / 10007; };
    // The amount of detail follows the area: 1 for a map of 854 by 480, which gives 40 stains, 120
    // tries for objects and 26 patches of mist. Half the area gets half of each.
    const double stages = e.w * e.h / (854 * 480);
    for (int i = 0; i < 40 * stages; ++i) { // stains and washes of colour
        double x = chance(0, e.w), y = chance(0, e.h), r = chance(40, 170);
        Colour colour = i % 3 ? Colour(0x8FB77A, 0.22) : Colour(0xB98A4E, 0.16);
        setRadial(cr, x, y, r, {{0, colour}, {1, colour.alpha(0)}});
        circle(cr, x, y, r);
        cairo_fill(cr);
    }
    std::vector<std::pair<double, double>> road;
    std::istringstream points(e.text("road"));
    // Points are parted by white space, so none may stand inside a pair. A number that cannot be
    // read stays 0.
    for (std::string point; points >> point;) {
        double x = 0, y = 0;
        std::sscanf(point.c_str(), "%lf,%lf", &x, &y);
        road.emplace_back(x, y);
    }
    // A river crosses behind the road.
    for (auto [width, colour] : {std::pair(34.0, Colour(0x5E8FA8)), std::pair(26.0, Colour(0x8CC4DA))}) {
        cairo_move_to(cr, e.w * 0.42, -10);
        cairo_curve_to(cr, e.w * 0.3, e.h * 0.4, e.w * 0.62, e.h * 0.5, e.w * 0.5, e.h + 20);
        stroke(cr, colour, width);
    }
    // Objects in rows from the back to the front, away from the road.
    constexpr const char* kThings[] = {"mountain", "bamboo", "mountain", "tree", "bamboo", "bush"};
    // The foot's y comes first in the tuple because the sort below goes by it: objects further up
    // are drawn first and nearer ones overlap them.
    std::vector<std::tuple<double, double, std::string, double>> things;
    for (int i = 0; i < 120 * stages; ++i) {
        double x = chance(-10, e.w), y = chance(10, e.h), size = chance(30, 64);
        // Keeps 70 units to both sides of the river's middle line free, x from about 323 to 463 at
        // a width of 854.
        bool free = std::abs(x - e.w * 0.46) > 70;
        for (size_t k = 0; k < road.size(); ++k)
            for (double t = 0; t <= 1; t += 0.1) {
                auto [x1, y1] = road[k];
                // The last point is paired with itself, which also makes a road of a single point
                // work.
                auto [x2, y2] = road[std::min(k + 1, road.size() - 1)];
                // Eleven places on the straight line between two road points are compared with a
                // spot 10 units above the object's foot, as the object rises from there.
                if (std::hypot(x1 + (x2 - x1) * t - x, y1 + (y2 - y1) * t - y + 10) < 92) free = false;
            }
        // The kind is drawn only for a free place, so a changed road also changes the objects and
        // the mist that follow.
        if (free) things.emplace_back(y, x, kThings[random() % 6], size);
    }
    std::sort(things.begin(), things.end());
    for (const auto& [y, x, name, size] : things)
        shapes::draw(cr, name, x - size / 2, y - size, size * (name == "mountain" ? 1.4 : 0.8));
    for (int i = 0; i < 26 * stages; ++i) { // mist between them; the road is drawn over it
        double x = chance(0, e.w), y = chance(0, e.h), r = chance(60, 150);
        cairo_save(cr);
        cairo_translate(cr, x, y);
        // Flattens the round patch to about a third of its height. Without the save and restore
        // around it, the shifts and scales of the patches would add up.
        cairo_scale(cr, 1, 0.32);
        setRadial(cr, 0, 0, r, {{0, Colour(0xF6E7C4, 0.6)}, {1, Colour(0xF6E7C4, 0)}});
        circle(cr, 0, 0, r);
        cairo_fill(cr);
        cairo_restore(cr);
    }
    for (auto [width, colour] : {std::pair(13.0, Colour(0x7A4E22, 0.55)), std::pair(7.0, Colour(0xFFF1C8, 0.95))}) {
        for (size_t k = 0; k < road.size(); ++k) {
            auto [x, y] = road[k];
            if (!k)
                cairo_move_to(cr, x, y);
            else {
                auto [px, py] = road[k - 1];
                // Both control points lie halfway in x, each at the height of its own end, so the
                // road leaves and reaches its points level and bends without corners. From 170,330
                // to 330,250 they are 250,330 and 250,250.
                cairo_curve_to(cr, (px + x) / 2, py, (px + x) / 2, y, x, y);
            }
        }
        // Round caps lengthen each dash by the line's width: the brown dashes become 27 long with
        // gaps of 1, the light ones 21 with gaps of 7. Both start at the same place, so the light
        // ones lie inside the brown.
        const double dashes[] = {14, 14};
        cairo_set_dash(cr, dashes, 2, 0);
        cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
        stroke(cr, colour, width);
    }
    // The dash belongs to the context, not to the path, and would otherwise stay for later
    // strokes.
    cairo_set_dash(cr, nullptr, 0, 0);
    setRadial(cr, e.w / 2, e.h / 2, e.w * 0.62,
              {{0, Colour(0x3B1F08, 0)}, {0.7, Colour(0x3B1F08, 0.05)}, {1, Colour(0x3B1F08, 0.55)}});
    cairo_paint(cr);
}
const Kind chartKind("chart", chart, 854, 480);

// The name of the game.
void title(cairo_t* cr, const Element& e)
{
    // The glow is the same text at the same size and place, only with a wider rim: 19.2 against
    // 10.8 at a height of 120. The difference shows around the letters as a soft dark edge.
    blurred(cr, 0, 0, e.w, e.h, 6, [&](cairo_t* c) {
        TextLook glow = captionLook(e.h * 0.72);
        glow.colour = glow.low = glow.rim = Colour(0x1A0F3C, 0.9);
        glow.rimWidth = e.h * 0.16;
        glow.serif = true;
        drawText(c, e.text("text"), 0, 0, e.w, e.h, glow);
    });
    TextLook look = captionLook(e.h * 0.72);
    look.colour = 0xFFFDF0, look.low = 0xF2B03C;
    look.rim = 0x6B2A14, look.rimWidth = e.h * 0.09;
    look.serif = true;
    drawText(cr, e.text("text"), 0, 0, e.w, e.h, look);
}
const Kind titleKind("title", title, 400, 120);

} // namespace

} // namespace look
