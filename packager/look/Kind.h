#pragma once

// How to add a kind of picture
//
// A kind is a function that draws, and a constant below it that registers the function. Put both into the file where
// they fit (Frames, Signs, Effects, Scenes) or into a new file in this folder, which the build finds by itself:
//
//     // A cord with beads.
//     void cord(cairo_t* cr, const Element& e)
//     {
//         Tone tone = toneOf(e, "coral");
//         int beads = int(e.value("beads", 3));
//         fillBox(cr, 0, e.h / 2 - 1, e.w, 2, 1, {{0, tone.middle}, {1, tone.dark}});
//         for (int i = 0; i < beads; ++i) circle(cr, e.w * (i + 0.5) / beads, e.h / 2, e.h * 0.4);
//         fill(cr, tone.light);
//     }
//     const Kind cordKind("cord", cord, 120, 16);
//
// Then every layout and atlas can use <cord beads="5" tone="jade" w="200"/>. The constant gives the name and the
// default size. The function draws from 0, 0 to e.w, e.h in units of the design, whatever the density. e.text() and
// e.value() read the element's attributes; e.time is the time within an animation (frames="8"), from 0 to below 1.
// Pressed and disabled pictures are made automatically, unless the kind draws its e.state itself (Kind::OwnStates).
// Take colours from the tones in Style.h, so that the game keeps one look. To see the result:
//
//     build/test/packager/packager --png /tmp/look layouts package/layouts/Bag.xml

#include "../Look.h"

namespace look
{

struct Kind {
    using Paint = void (*)(cairo_t*, const Element&);
    enum States { MadeStates, OwnStates };
    /// Registers a kind. Without a size the picture is as large as its glyph.
    Kind(const char* name, Paint paint, double w, double h, States states = MadeStates);

    Paint paint;
    double w, h;
    States states;
};

} // namespace look
