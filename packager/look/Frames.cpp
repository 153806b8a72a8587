// Containers: windows, buttons, fields, bars, banners.
#include "Style.h"

#include "../Scenery.h"
#include "../Shapes.h"

#include <algorithm>
#include <cmath>

namespace look
{

namespace
{

// A curl of cloud for corners, drawn once and mirrored by the caller.
void cloud(cairo_t* cr, double size, Colour colour)
{
    setColour(cr, colour);
    cairo_set_line_width(cr, size / 14);
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
    // Three open arcs around one centre, with the gap at the lower right. Stroking them one by one
    // keeps cairo from joining them with lines.
    for (double r : {0.42, 0.27, 0.13}) {
        cairo_arc(cr, size * 0.45, size * 0.45, size * r, M_PI * 0.6, M_PI * 2.1);
        cairo_stroke(cr);
    }
    // The tail starts close to the end of the outer arc and runs to 1.9 times the size, so a cloud
    // needs almost twice its size in width.
    cairo_move_to(cr, size * 0.85, size * 0.62);
    cairo_curve_to(cr, size * 1.1, size * 0.9, size * 1.5, size * 0.8, size * 1.9, size * 0.85);
    cairo_stroke(cr);
}

// Calls `draw` four times with the origin in a corner and the axes pointing inwards, so it only
// has to describe the upper left corner. Gradients are mirrored too.
void corners(cairo_t* cr, double x, double y, double w, double h, const Draw& draw)
{
    for (int i = 0; i < 4; ++i) {
        cairo_save(cr);
        // The lowest bit of i chooses right and the next one bottom. The shift must come before
        // the mirroring: for i = 3 the origin is at x + w, y + h and both axes are turned.
        cairo_translate(cr, i % 2 ? x + w : x, i / 2 ? y + h : y);
        cairo_scale(cr, i % 2 ? -1 : 1, i / 2 ? -1 : 1);
        draw(cr);
        cairo_restore(cr);
    }
}

// A window: night blue with a gold frame, its title on a plaque over the upper edge.
void panel(cairo_t* cr, const Element& e)
{
    std::string title = e.text("title");
    // With a title the window starts 16 lower, so that the plaque, 38 high from y 0, sits across
    // the edge. The 6 left below have room for the shadow. A titled window of 400 is 378 high
    // inside.
    double top = title.empty() ? 4 : 16, x = 4, y = top, w = e.w - 8, h = e.h - top - 6;
    shadow(cr, x, y + 2, w, h, 14, 2);
    fillBox(cr, x, y, w, h, 14, {{0, 0x34497A}, {0.25, 0x26365F}, {1, 0x151F3A}});
    // Keeps the light and the clouds inside the rounding. It is lifted before the rims, which
    // would otherwise lose their outer half.
    cairo_save(cr);
    roundRect(cr, x, y, w, h, 14);
    cairo_clip(cr);
    setRadial(cr, e.w / 2, y, w * 0.6, {{0, Colour(0x8FB4F0, 0.22)}, {1, Colour(0x8FB4F0, 0)}});
    cairo_paint(cr);
    corners(cr, x + 8, y + 8, w - 16, h - 16,
            [&](cairo_t* c) { cloud(c, std::min(60.0, h / 4), Colour(0xA9C4F5, 0.10)); });
    cairo_restore(cr);
    // The rims lie one inside the other, and their radii shrink with the inset, so the curves stay
    // about parallel at the corners.
    thinRim(cr, x, y, w, h, 14, 0x20140A);
    goldRim(cr, x + 1, y + 1, w - 2, h - 2, 13, 3);
    thinRim(cr, x + 4, y + 4, w - 8, h - 8, 10, Colour(0x0A1024, 0.8));
    thinRim(cr, x + 7, y + 7, w - 14, h - 14, 8, Colour(0xE9BE6A, 0.35));
    corners(cr, x, y, w, h, [](cairo_t* c) { // a clasp along the rounding, thin at its ends, with a stone
        cairo_new_path(c);
        cairo_move_to(c, 0, 40);
        cairo_line_to(c, 0, 14);
        // The arc has the radius 14 of the window itself, so the clasp lies exactly on the
        // rounding. If one changes, the other must too.
        cairo_arc(c, 14, 14, 14, M_PI, M_PI * 1.5);
        cairo_line_to(c, 40, 0);
        cairo_curve_to(c, 24, 4, 18, 8, 15, 15);
        cairo_curve_to(c, 8, 18, 4, 24, 0, 40);
        cairo_close_path(c);
        setLinear(c, 0, 0, 18, 18, {{0, 0xFFF0BE}, {0.5, 0xE6B45A}, {1, 0xA0642A}});
        // Keeps the path, which the dark outline in the next step needs.
        cairo_fill_preserve(c);
        stroke(c, 0x2A1808, 1.2);
        circle(c, 8.6, 8.6, 3.6);
        setRadial(c, 7.6, 7.6, 4.4, {{0, 0xFFC0A8}, {0.4, 0xD8402E}, {1, 0x7A1810}});
        cairo_fill_preserve(c);
        stroke(c, 0x5A2A10, 1);
    });
    if (title.empty()) return;
    // The plaque leaves 45 on either side of the text but is at least 170 wide: a text of 120
    // gives 210, one of 50 gives 170.
    double size = e.value("size", 22), width = std::max(170.0, textWidth(title, size) + 90);
    banner(cr, (e.w - width) / 2, 0, width, 38, toneOf(e, "coral"), title, size);
}
const Kind panelKind("panel", panel, 600, 400);

// A plain field inside a window: light paper or dark glass.
void frame(cairo_t* cr, const Element& e)
{
    std::string name = e.text("tone", "glass");
    double r = e.value("radius", 8);
    // Glass is handled here with fixed colours and returns early; other names are looked up as
    // tones, with paper as the fallback.
    if (name == "glass") {
        fillBox(cr, 0, 0, e.w, e.h, r, {{0, Colour(0x0B1226, 0.72)}, {1, Colour(0x16213E, 0.62)}});
        if (e.w >= 300 && e.h >= 200) { // large empty fields get a view of distant hills
            cairo_save(cr);
            // The hills are drawn over the whole rectangle, so the clip has to cut them to the
            // rounded corners.
            roundRect(cr, 0, 0, e.w, e.h, r);
            cairo_clip(cr);
            drawHills(cr, e.w, e.h, Colour(0x8FB4F0, 0.1));
            cairo_restore(cr);
        }
        thinRim(cr, 0, 0, e.w, e.h, r, Colour(0x7C93C4, 0.55));
        thinRim(cr, 1, 1, e.w - 2, e.h - 2, r - 1, Colour(0x000000, 0.35));
        return;
    }
    Tone tone = toneOf(e, "paper");
    fillBox(cr, 0, 0, e.w, e.h, r, {{0, tone.light}, {0.15, mix(tone.light, tone.middle, 0.6)}, {1, tone.middle}});
    thinRim(cr, 0, 0, e.w, e.h, r, darker(tone.dark, 0.45), 1.4);
    thinRim(cr, 1.6, 1.6, e.w - 3.2, e.h - 3.2, r - 1.5, Colour(0xFFFFFF, 0.45));
    thinRim(cr, 4, 4, e.w - 8, e.h - 8, r - 3, tone.dark.alpha(0.35));
}
const Kind frameKind("frame", frame, 200, 100);

void button(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "gold");
    // The face is 5 lower than the element, which leaves a dark edge below it that looks like the
    // side of a key. At a height of 44 the radius would be 14.1 and is held at 13.
    double r = std::min(e.h * 0.32, 13.0), face = e.h - 5, down = e.state == Pressed ? 2 : 0;
    shadow(cr, 2, 3, e.w - 4, e.h - 5, r, 1);
    // Pressing lowers only the top of this base; its bottom stays at h - 2, while the face moves
    // down by 2 over it. So the key seems to sink, not to slide.
    fillBox(cr, 1, 1 + down, e.w - 2, e.h - 3 - down, r, {{0, darker(tone.dark, 0.35)}, {1, darker(tone.dark, 0.55)}});
    cairo_save(cr);
    cairo_translate(cr, 0, down);
    goldRim(cr, 2, 2, e.w - 4, face - 2, r - 1, 2);
    fillBox(cr, 4, 4, e.w - 8, face - 6, r - 3,
            {{0, tone.light}, {0.12, mix(tone.light, tone.middle, 0.45)}, {0.55, tone.middle}, {1, tone.dark}});
    fillBox(cr, 6, 5, e.w - 12, (face - 6) * 0.42, r - 4, {{0, Colour(0xFFFFFF, 0.5)}, {1, Colour(0xFFFFFF, 0.08)}});
    std::string icon = e.text("icon"), text = e.text("text");
    double size = e.value("size", std::min(22.0, e.h * 0.44)), width = text.empty() ? 0 : textWidth(text, size);
    // Icon, gap and text are centred as one group, and the gap of 4 counts only if both are there.
    // With a width of 120, a text of 50 and an icon of 24.6 it starts at 20.7.
    double iconSize = icon.empty() ? 0 : e.h * 0.56, from = (e.w - width - iconSize - (width && iconSize ? 4 : 0)) / 2;
    if (iconSize) shapes::draw(cr, icon, from, (face - iconSize) / 2 + 1, iconSize);
    if (icon.empty())
        drawText(cr, text, 8, 1, e.w - 16, face - 1, captionLook(size));
    else
        drawText(cr, text, from + iconSize + 4, 1, width, face - 1, captionLook(size));
    cairo_restore(cr);
    // The shade comes after the restore, in the coordinates of the element, and darkens icon and
    // text as well.
    if (e.state == Pressed) {
        roundRect(cr, 3, 4, e.w - 6, e.h - 8, r);
        fill(cr, Colour(0x1A0E04, 0.28));
    }
}
// The function draws the pressed look itself, hence OwnStates; otherwise one would be made on top
// of it.
const Kind buttonKind("button", button, 120, 44, Kind::OwnStates);

// A tab; "pressed" is the selected one.
void tab(cairo_t* cr, const Element& e)
{
    // A layout can open a tab with the attribute, without the pressed state.
    bool open = e.state == Pressed || e.value("open", 0) > 0;
    // A closed tab is night blue, whatever tone the element names.
    Tone tone = open ? toneOf(e, "gold") : toneNamed("night");
    fillBox(cr, 1, 1, e.w - 2, e.h - 2, 8, {{0, tone.light}, {0.3, tone.middle}, {1, tone.dark}});
    if (open)
        goldRim(cr, 1, 1, e.w - 2, e.h - 2, 8, 2);
    else
        thinRim(cr, 1, 1, e.w - 2, e.h - 2, 8, Colour(0xA9BCE6, 0.6), 1.4);
    fillBox(cr, 4, 3, e.w - 8, e.h * 0.36, 6, {{0, Colour(0xFFFFFF, open ? 0.45 : 0.16)}, {1, Colour(0xFFFFFF, 0.02)}});
    TextLook look = captionLook(e.value("size", 19));
    if (!open) look.colour = 0xC9D6F2, look.low = 0xA9BCE6;
    double icon = e.text("icon").empty() ? 0 : e.h * 0.7;
    if (icon) shapes::draw(cr, e.text("icon"), 6, e.h * 0.15, icon);
    std::string text = e.text("text");
    // Tall tabs have vertical text.
    if (e.h > e.w * 1.3 && text.size() > 3) {
        std::string column;
        // Breaks the text after every third byte. That fits characters of three bytes in UTF-8,
        // such as common Chinese ones: two of them are 6 bytes and give two lines. Other text is
        // cut by bytes too, so "Skills" becomes "Ski" and "lls".
        for (size_t i = 0; i < text.size(); i += 3) column += (i ? "\n" : "") + text.substr(i, 3);
        text = column;
    }
    drawText(cr, text, 6 + icon, 2, e.w - 12 - icon, e.h - 4, look);
}
const Kind tabKind("tab", tab, 110, 40, Kind::OwnStates);

void closeButton(cairo_t* cr, const Element& e)
{
    // Centre and radius come from the width alone, so the element has to be square for the button
    // to sit in its middle.
    double c = e.w / 2, r = e.w / 2 - 1.5;
    circle(cr, c, c, r);
    setLinear(cr, 0, 0, 0, e.h, {{0, 0xFFF0BE}, {0.5, 0xC98C3C}, {1, 0xF0C878}});
    cairo_fill(cr);
    circle(cr, c, c, r - 3);
    setRadial(cr, c, c * 0.7, r, {{0, 0xF58A72}, {0.6, 0xCF4638}, {1, 0x8C2020}});
    cairo_fill(cr);
    double d = r * 0.36;
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
    // The cross is drawn twice, first wide and dark, then narrow and light, which leaves a dark
    // outline around the light strokes.
    for (auto [width, colour] : {std::pair(r * 0.42, Colour(0x5A1010, 0.8)), std::pair(r * 0.24, Colour(0xFFF3DC))}) {
        cairo_move_to(cr, c - d, c - d), cairo_line_to(cr, c + d, c + d);
        cairo_move_to(cr, c + d, c - d), cairo_line_to(cr, c - d, c + d);
        stroke(cr, colour, width);
    }
}
const Kind closeButtonKind("close", closeButton, 42, 42);

void bar(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "green");
    // Half the height gives round ends unless the layout sets a radius.
    double r = e.value("radius", e.h / 2);
    fillBox(cr, 0, 0, e.w, e.h, r, {{0, tone.light}, {0.35, tone.middle}, {1, tone.dark}});
    fillBox(cr, 1, 1, e.w - 2, e.h * 0.35, r, {{0, Colour(0xFFFFFF, 0.55)}, {1, Colour(0xFFFFFF, 0.1)}});
}
const Kind barKind("bar", bar, 120, 12);

void track(cairo_t* cr, const Element& e)
{
    double r = e.h / 2;
    fillBox(cr, 0, 0, e.w, e.h, r, {{0, Colour(0x05080F, 0.9)}, {1, Colour(0x26304A, 0.9)}});
    thinRim(cr, 0, 0, e.w, e.h, r, 0xC9A05A, 1.2);
}
const Kind trackKind("track", track, 124, 16);

void line(cairo_t* cr, const Element& e)
{
    Colour colour = toneOf(e, "gold").middle;
    // The line fades along its longer side, so the same kind serves for upright lines. A square
    // counts as horizontal.
    bool across = e.w >= e.h;
    setLinear(cr, 0, 0, across ? e.w : 0, across ? 0 : e.h,
              {{0, colour.alpha(0)}, {0.5, colour.alpha(0.9)}, {1, colour.alpha(0)}});
    cairo_rectangle(cr, 0, 0, e.w, e.h);
    cairo_fill(cr);
}
const Kind lineKind("line", line, 300, 2);

void slot(cairo_t* cr, const Element& e)
{
    int rank = int(e.value("rank", 0));
    // A rank other than 0 decides the tone and overrides the attribute; without one the slot is
    // night blue by default.
    Tone tone = rank ? toneNamed(rankTone(rank)) : toneOf(e, "night");
    double r = e.w * 0.14;
    fillBox(cr, 0, 0, e.w, e.h, r, {{0, darker(tone.dark, 0.6)}, {1, mix(tone.dark, tone.middle, 0.35)}});
    thinRim(cr, 0, 0, e.w, e.h, r, 0x0C1020, 1.5);
    thinRim(cr, 1.5, 1.5, e.w - 3, e.h - 3, r - 1, tone.light.alpha(0.75), 1.5);
}
const Kind slotKind("slot", slot, 56, 56);

// The frame around a selected item.
void choice(cairo_t* cr, const Element& e)
{
    Colour glow = toneOf(e, "yellow").middle;
    double r = std::min(e.w, e.h) * 0.14;
    // The soft glow goes first, so that the sharp light line lies on top of it. The lambda must
    // draw to the context it is given, not to cr.
    blurred(cr, 0, 0, e.w, e.h, 2.5, [&](cairo_t* c) { thinRim(c, 3, 3, e.w - 6, e.h - 6, r, glow, 5); });
    thinRim(cr, 3, 3, e.w - 6, e.h - 6, r, 0xFFFBD6, 2.2);
}
const Kind choiceKind("choice", choice, 60, 60);

void plaque(cairo_t* cr, const Element& e)
{
    banner(cr, 0, 0, e.w, e.h, toneOf(e, "coral"), e.text("text"), e.value("size", e.h * 0.52));
}
const Kind plaqueKind("plaque", plaque, 200, 38);

// A broad band that fades out at its ends, for banners over the scene.
void ribbon(cairo_t* cr, const Element& e)
{
    Colour colour = toneOf(e, "black").dark;
    // Full strength lasts from 0.2 to 0.8 of the width, from 80 to 320 at 400. The text may use 40
    // to 360 and so can run into the fading ends.
    setLinear(cr, 0, 0, e.w, 0,
              {{0, colour.alpha(0)}, {0.2, colour.alpha(0.85)}, {0.8, colour.alpha(0.85)}, {1, colour.alpha(0)}});
    cairo_rectangle(cr, 0, 0, e.w, e.h);
    cairo_fill(cr);
    // Both lines are 1.5 high and stay half a unit away from their edge.
    for (double y : {0.5, e.h - 2.0}) {
        setLinear(cr, 0, 0, e.w, 0,
                  {{0.05, Colour(0xF0C878, 0)}, {0.5, Colour(0xFFE9B0, 1)}, {0.95, Colour(0xF0C878, 0)}});
        cairo_rectangle(cr, 0, y, e.w, 1.5);
        cairo_fill(cr);
    }
    TextLook look = captionLook(e.value("size", e.h * 0.5));
    look.serif = true;
    drawText(cr, e.text("text"), e.w * 0.1, 0, e.w * 0.8, e.h, look);
}
const Kind ribbonKind("ribbon", ribbon, 400, 60);

void quad(cairo_t* cr, const Element& e)
{
    setColour(cr, shapes::colour(e.text("color", "black")).alpha(e.value("alpha", 1)));
    roundRect(cr, 0, 0, e.w, e.h, e.value("radius", 0));
    cairo_fill(cr);
}
const Kind quadKind("quad", quad, 16, 16);

// A speech bubble with its tail at the lower left.
void bubble(cairo_t* cr, const Element& e)
{
    Tone tone = toneOf(e, "night");
    // The body is 12 lower than the element, and the tail fills that rest. At 180 by 70 the body
    // ends at 58 and the tip is at 72, 70.
    double tail = 12, h = e.h - tail, from = e.w * e.value("tail", 0.4);
    // Builds body and tail as one path, shrunk by `inset`. The tail starts 1 above the lower edge
    // of the body, so that the two overlap without a seam. Filling it first in gold at 0, then in
    // the tone at 1.8, leaves a gold border.
    auto shape = [&](double inset) {
        roundRect(cr, inset, inset, e.w - 2 * inset, h - 2 * inset, 12 - inset);
        outline(
            cr,
            {{from + 24 - inset, h - inset - 1}, {from + inset, e.h - inset * 2}, {from + 4 + inset, h - inset - 1}});
    };
    shape(0);
    fill(cr, 0xC9A05A);
    shape(1.8);
    setLinear(cr, 0, 0, 0, e.h, {{0, mix(tone.middle, tone.light, 0.2)}, {1, tone.dark}});
    cairo_fill(cr);
}
const Kind bubbleKind("bubble", bubble, 180, 70);

// An empty gold frame.
void rim(cairo_t* cr, const Element& e) { goldRim(cr, 0, 0, e.w, e.h, e.value("radius", 10), 4); }
const Kind rimKind("rim", rim, 100, 100);

// An invisible container for other pictures.
void group(cairo_t*, const Element&) {}
const Kind groupKind("group", group, 16, 16);

} // namespace

} // namespace look
