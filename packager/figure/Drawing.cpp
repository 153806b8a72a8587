/*
 * Draws a posed figure with the trails of its blade and its effects, and also single effect clips.
 * draw() works from back to front: effects marked "<", the body, the new and the old trail, then
 * the other effects. The body goes into a group first, because its silhouette is needed as a
 * stencil for the outline before the body itself is painted. Parts find their place through the
 * bone matrices from pose(), and their colours through colourOf().
 */
#include "../effect/Effect.h"
#include "../Step.h"
#include "Motion.h"

#include <algorithm>
#include <cmath>

namespace figure
{

namespace
{

constexpr Colour kInk = 0x291A29, kCool = 0x473873, kLight = 0xFFF7E0, kBlush = 0xD96B61;

// The name may end in signs, each a step lighter or darker: "skin--" mixes in 0.52 of the cool
// tone. What is left must not be empty, and is a palette name or a hex number; without a leading
// hex digit stoul throws.
Colour colourOf(const Figure& figure, std::string name, int outfit)
{
    double light = 0;
    while (name.back() == '+' || name.back() == '-') {
        light += name.back() == '+' ? 1 : -1;
        name.pop_back();
    }
    // Outfits count from 1, and one past the end of the list takes the last entry: outfit 3 of two
    // colours gives the second.
    if (auto found = figure.colours.find(name); found != figure.colours.end())
        name = found->second[std::min<size_t>(outfit - 1, found->second.size() - 1)];
    auto number = std::stoul(name, nullptr, 16);
    Colour colour = name.size() == 8 ? Colour(number >> 8, (number & 255) / 255.0) : Colour(number);
    return light > 0 ? mix(colour, kLight, 0.28 * light) : mix(colour, kCool, -0.26 * light);
}

// Leaves a path for the caller to fill, stroke or clip, and drops the one that was there. The
// bone's matrix is undone at the end, so it doesn't distort line widths. The shift is applied
// outside the bone and so follows the figure's directions, not the bone's.
void outline(cairo_t* cr, const Part& part, const cairo_matrix_t& bone, double dx = 0, double dy = 0)
{
    cairo_save(cr);
    cairo_translate(cr, dx, dy);
    cairo_transform(cr, &bone);
    cairo_new_path(cr);
    switch (part.kind) {
    case Part::Shape:
    case Part::Flat:
        curve(cr, part.points, true, part.corner);
        break;
    case Part::Ink:
        curve(cr, part.points, false, part.corner);
        break;
    case Part::Ball:
    case Part::Dot:
        cairo_translate(cr, part.points[0].x, part.points[0].y);
        cairo_scale(cr, part.a, part.b);
        cairo_arc(cr, 0, 0, 1, 0, 2 * M_PI);
        break;
    case Part::Limb: // a capsule from the joint down to the next one
        cairo_arc(cr, 0, 0, part.a, M_PI, 0);
        cairo_arc(cr, 0, part.length, part.b, 0, M_PI);
        cairo_close_path(cr);
        break;
    }
    cairo_restore(cr);
}

// Whether a part is visible: one of its words must match a face or mark of the pose or an outfit, or be absent
// ("!aim").
bool shown(const Part& part, const Frame& frame, int outfit)
{
    if (part.when.empty()) return true;
    auto marks = split(frame.pose.face, ',');
    marks.push_back(fmt::format("o{}", outfit));
    return std::any_of(part.when.begin(), part.when.end(), [&](const std::string& word) {
        bool absent = word[0] == '!';
        // With the face "angry,aim" and outfit 2, "aim" and "o2" match and "!aim" doesn't. One
        // match is enough, so a part with "!aim" and "o2" still shows here.
        return (std::find(marks.begin(), marks.end(), word.substr(absent)) == marks.end()) == absent;
    });
}

// Depends on the order of the kinds in Part: those up to Limb get an outline and shading, later
// ones a plain stroke or fill.
bool solid(const Part& part) { return part.kind <= Part::Limb; }

// Light falls from the upper left: a lighter rim there, a cool shadow on the far side.
void shade(cairo_t* cr, const Part& part, const cairo_matrix_t& bone, Colour colour, double scale)
{
    bool skin = part.colour.starts_with("skin");
    outline(cr, part, bone);
    double x1, y1, x2, y2;
    cairo_fill_extents(cr, &x1, &y1, &x2, &y2);
    cairo_save(cr);
    cairo_clip_preserve(cr);
    // The whole shape gets the shadow first. The lit colour then goes over it in a copy moved up
    // and left, which leaves the shadow at the lower right; the clip holds both inside the shape.
    fill(cr, skin ? mix(colour, kBlush, 0.3) : mix(colour, kCool, 0.4));
    // At scale 1 a part 20 wide and 50 high gets a depth of 3.2, or 2 for skin. The scale must be
    // at least 0.175, because std::clamp needs its lower bound not to exceed the upper one.
    double depth = std::clamp(std::min(x2 - x1, y2 - y1) * (skin ? 0.1 : 0.16), 0.7, 4. * scale);
    outline(cr, part, bone, -depth * 0.8, -depth);
    setLinear(cr, x1, y1, x1 + (x2 - x1) * 0.5, y2,
              {{0, mix(colour, kLight, 0.22)}, {0.45, colour}, {1, mix(colour, skin ? kBlush : kCool, 0.08)}});
    cairo_fill(cr);
    // By the even-odd rule, the box with the shape inside it covers everything but the shape. As
    // that copy is moved down and right, the clip leaves just a thin rim at the upper left. The
    // box is copied because outline() starts a new path.
    cairo_set_fill_rule(cr, CAIRO_FILL_RULE_EVEN_ODD);
    cairo_rectangle(cr, x1 - 9, y1 - 9, x2 - x1 + 18, y2 - y1 + 18);
    cairo_path_t* box = cairo_copy_path(cr);
    outline(cr, part, bone, depth * 0.4, depth * 0.5);
    cairo_append_path(cr, box);
    cairo_path_destroy(box);
    cairo_set_source_rgba(cr, 1, 1, 0.95, 0.26);
    cairo_fill(cr);
    cairo_restore(cr);
}

void drawBody(cairo_t* cr, const Figure& figure, const Frame& frame, const Matrices& bones, int outfit)
{
    for (int layer = 0; layer < int(figure.layers.size()); layer++) {
        // All outlines of a layer come first, so that parts of the same layer merge.
        for (auto& part : figure.parts) {
            if (part.layer != layer || !solid(part) || !shown(part, frame, outfit)) continue;
            outline(cr, part, bones[part.bone]);
            setColour(cr, mix(colourOf(figure, part.colour, outfit), kInk, 0.78));
            cairo_set_line_width(cr, 2.1 * std::sqrt(figure.scale));
            cairo_set_line_join(cr, CAIRO_LINE_JOIN_ROUND);
            cairo_stroke(cr);
        }
        for (auto& part : figure.parts) {
            if (part.layer != layer || !shown(part, frame, outfit)) continue;
            Colour colour = colourOf(figure, part.colour, outfit);
            if (solid(part)) {
                shade(cr, part, bones[part.bone], colour, figure.scale);
                continue;
            }
            outline(cr, part, bones[part.bone]);
            setColour(cr, colour);
            if (part.kind == Part::Ink) {
                cairo_set_line_width(cr, part.a * figure.scale);
                cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
                cairo_stroke(cr);
            } else {
                cairo_fill(cr);
            }
        }
    }
}

struct Extents {
    double x1 = 1e9, y1 = 1e9, x2 = -1e9, y2 = -1e9;
    void join(double x, double y)
    {
        x1 = std::min(x1, x), y1 = std::min(y1, y), x2 = std::max(x2, x), y2 = std::max(y2, y);
    }
};

// Draws everything until the pop into a separate surface that is no larger than necessary.
void pushGroup(cairo_t* cr, const Extents& e)
{
    // The caller must pop the group and then restore, which also lifts the clip. The margin of 4
    // leaves room for strokes, which the extents don't count.
    cairo_save(cr);
    cairo_new_path(cr);
    cairo_rectangle(cr, e.x1 - 4, e.y1 - 4, e.x2 - e.x1 + 8, e.y2 - e.y1 + 8);
    cairo_clip(cr);
    cairo_push_group(cr);
}

Extents extents(cairo_t* cr, const Figure& figure, const Matrices& bones)
{
    Extents all;
    for (auto& part : figure.parts) {
        double x1, y1, x2, y2;
        outline(cr, part, bones[part.bone]);
        cairo_path_extents(cr, &x1, &y1, &x2, &y2);
        all.join(x1, y1);
        all.join(x2, y2);
    }
    return all;
}

// The trail of the blade since the last key frame: wide and bright at the blade, thin where it began. An older trail is
// thin at both ends, because the blade may be elsewhere by now.
void drawSweep(cairo_t* cr, const Figure& figure, const Pose& from, const Pose& to, double strength, int outfit,
               bool isOld)
{
    if (figure.blade < 0 || strength <= 0) return;
    constexpr int steps = 90;
    std::vector<Point> tip, base;
    Extents all;
    for (int i = 0; i <= steps; i++) {
        // The place along the blade where the strip begins. It falls from 1, no width, to 0.25,
        // three quarters of the blade; in an old trail the power brings it back to 1 at the end.
        double t = double(i) / steps, inner = 1 - 0.75 * t * (isOld ? 1 - std::pow(t, 6) : 1);
        // Each step poses the whole figure, so the trail follows the curve of the joints and not a
        // straight line between two positions.
        auto bones = pose(figure, blend(from, to, t));
        Point a = figure.bladeTo, b = figure.bladeFrom;
        b = {b.x + (a.x - b.x) * inner, b.y + (a.y - b.y) * inner};
        cairo_matrix_transform_point(&bones[figure.blade], &a.x, &a.y);
        cairo_matrix_transform_point(&bones[figure.blade], &b.x, &b.y);
        all.join(a.x, a.y);
        all.join(b.x, b.y);
        tip.push_back(a);
        base.push_back(b);
    }
    Colour glow = colourOf(figure, "trail", outfit);
    pushGroup(cr, all);
    cairo_set_antialias(cr, CAIRO_ANTIALIAS_GOOD);
    cairo_set_operator(cr, CAIRO_OPERATOR_ADD);
    for (int i = 0; i < steps; i++) {
        double t = double(i + 1) / steps;
        for (int core = 0; core < 2; core++) {
            double depth = core ? 0.45 : 1;
            auto inner = [&](int k) {
                return Point{tip[k].x + (base[k].x - tip[k].x) * depth, tip[k].y + (base[k].y - tip[k].y) * depth};
            };
            Point a = inner(i), b = inner(i + 1);
            cairo_move_to(cr, tip[i].x, tip[i].y);
            cairo_line_to(cr, tip[i + 1].x, tip[i + 1].y);
            cairo_line_to(cr, b.x, b.y);
            cairo_line_to(cr, a.x, a.y);
            cairo_close_path(cr);
            Colour colour = core ? mix(glow, 0xFFFFFF, 0.85) : glow;
            colour.a = (core ? 0.9 : 0.6) * t * t;
            fill(cr, colour);
        }
    }
    cairo_pop_group_to_source(cr);
    cairo_paint_with_alpha(cr, strength);
    cairo_restore(cr);
}

void drawEffects(cairo_t* cr, const Figure& figure, const Frame& frame, bool under, int outfit)
{
    for (auto text : frame.effects) {
        // A leading "<" puts an effect behind the figure. draw() calls this function once for
        // either value of `under`, so a text is drawn in one of the two calls.
        if (text.starts_with("<") != under) continue;
        if (under) text.erase(0, 1);
        auto words = split(text, ':');
        if (words.size() < 5) throw std::runtime_error("effect needs kind:progress:x:y:size: " + text);
        Colour glow = colourOf(figure, words.size() > 5 ? words[5] : "trail", outfit);
        cairo_save(cr);
        cairo_translate(cr, std::stod(words[2]), std::stod(words[3]));
        effect::draw(cr, words[0], std::stod(words[1]), std::stod(words[4]), glow);
        cairo_restore(cr);
    }
}

} // namespace

/// Whether an effect lights the ground: large ones that hit do.
static bool lightsGround(const Clip& clip) { return clip.size >= 60 && !clip.hits.empty(); }

void drawClip(cairo_t* cr, const Figure& figure, const Clip& clip, double progress)
{
    Colour colour = colourOf(figure, clip.colour, 1);
    if (lightsGround(clip)) {
        cairo_save(cr);
        // With the origin at clip.at, taking its y off again puts the light at ground level. The
        // light of a beam also moves along it, since a beam starts at the origin instead of
        // surrounding it.
        cairo_translate(cr, clip.kind == "beam" ? clip.size : 0, -clip.at.y);
        effect::draw(cr, "light", progress, std::min(clip.size * 1.4, 125.0), colour);
        cairo_restore(cr);
    }
    effect::draw(cr, clip.kind, progress, clip.size, colour);
}

void draw(cairo_t* cr, const Figure& figure, const Frame& frame, int outfit)
{
    drawEffects(cr, figure, frame, true, outfit);
    Matrices bones = pose(figure, frame.pose);
    pushGroup(cr, extents(cr, figure, bones));
    drawBody(cr, figure, frame, bones, outfit);
    cairo_pattern_t* body = cairo_pop_group(cr);
    // A dark outline around the whole figure makes it stand out from any background.
    cairo_matrix_t own;
    // The group's pattern already has a matrix that places its surface, so the shifts start from
    // that, and it is put back before the body is painted.
    cairo_pattern_get_matrix(body, &own);
    // The body's alpha serves as a stencil for the ink, in twelve places one unit around it; the
    // body itself then covers all but the rim.
    for (int i = 0; i < 12; i++) {
        cairo_matrix_t moved = own;
        double angle = i * M_PI / 6;
        cairo_matrix_translate(&moved, 1.0 * std::cos(angle), 1.0 * std::sin(angle));
        cairo_pattern_set_matrix(body, &moved);
        cairo_set_source_rgb(cr, kInk.r, kInk.g, kInk.b);
        cairo_mask(cr, body);
    }
    cairo_pattern_set_matrix(body, &own);
    cairo_set_source(cr, body);
    cairo_paint(cr);
    cairo_pattern_destroy(body);
    // Ends the clip of pushGroup() before the sweeps, which may reach beyond the body.
    cairo_restore(cr);
    drawSweep(cr, figure, frame.from, frame.pose, frame.trail, outfit, false);
    drawSweep(cr, figure, frame.before, frame.from, frame.fade, outfit, true);
    drawEffects(cr, figure, frame, false, outfit);
}

} // namespace figure
