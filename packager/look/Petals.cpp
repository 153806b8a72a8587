// A flower seen from above with a sign on each petal. The sign is upright on the petal that points up.
#include "Style.h"

#include "../Shapes.h"

#include <cmath>
#include <sstream>

namespace look
{

namespace
{

//   <petals signs="sword heart" tones="coral green"/>
void petals(cairo_t* cr, const Element& e)
{
    std::istringstream signs(e.text("signs")), tones(e.text("tones"));
    std::vector<std::pair<std::string, Tone>> all;
    // Signs and tones are paired in order, and the shorter list ends the flower: three signs with
    // two tones give two petals. Without pairs nothing is drawn.
    for (std::string sign, tone; signs >> sign && tones >> tone;) all.emplace_back(sign, toneNamed(tone));
    // Half the width of a petal. It is widest at 0.62 r, so 0.57 leaves a gap to its neighbours:
    // for six petals at 320, r is 158 and `wide` 52, where 56 would touch.
    double r = std::min(e.w, e.h) / 2 - 2, wide = r * std::tan(M_PI / double(all.size())) * 0.57;
    // A petal pointing up, shrunk by `inset`. The pointed ends move by 1.6 times as much, as a
    // border would otherwise get thin there.
    auto petal = [&](double inset) {
        double x = wide - inset;
        curve(cr,
              {{0, -r * 0.24 - inset * 1.6},
               {x * 0.7, -r * 0.4},
               {x, -r * 0.62},
               {x * 0.68, -r * 0.83},
               {0, -r + inset * 1.6},
               {-x * 0.68, -r * 0.83},
               {-x, -r * 0.62},
               {-x * 0.7, -r * 0.4}},
              true, {true, false, false, false, true, false, false, false});
    };
    cairo_translate(cr, e.w / 2, e.h / 2);
    for (const auto& [sign, tone] : all) {
        petal(0);
        setLinear(cr, 0, -r, 0, 0, {{0, 0xFFF0BE}, {0.5, 0xC98C3C}, {1, 0x7A4A1C}});
        cairo_fill(cr);
        petal(3);
        setLinear(cr, 0, -r, 0, -r * 0.2, {{0, tone.light}, {0.45, tone.middle}, {1, darker(tone.dark, 0.35)}});
        cairo_fill(cr);
        petal(7);
        stroke(cr, Colour(0xFFFFFF, 0.3), 1.2);
        double size = r * 0.3;
        shapes::draw(cr, sign, -size / 2, -r * 0.64 - size / 2, size);
        // The turns add up, so petals and signs go round clockwise.
        cairo_rotate(cr, 2 * M_PI / double(all.size()));
    }
}
const Kind petalsKind("petals", petals, 320, 320);

} // namespace

} // namespace look
