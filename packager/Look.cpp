/*
 * Draws pictures from XML elements and adds them to atlases. Each Kind enters itself by name in a
 * table, which paint and addPictures use to find the drawing function and default size for an
 * element. addPictures expands a name pattern into single pictures, and addPicture hands the atlas
 * a callback that paints one frame. begin must run first, because drawFigure reads its files
 * through the step stored there.
 */
#include "figure/FigureSheet.h"
#include "look/Style.h"
#include "Shapes.h"

#include <cmath>
#include <map>

namespace look
{

namespace
{

// The step given to the last begin. Painting functions get no step, so drawFigure takes it from
// here; it must still exist when pictures are drawn.
Step* current = nullptr;

std::map<std::string, const Kind*>& kinds()
{
    // Static inside the function, so the table exists when the first Kind registers, even if that
    // Kind is a global built before this file's own.
    static std::map<std::string, const Kind*> all;
    return all;
}

const Kind& kindOf(const pugi::xml_node& node) { return *named(kinds(), node.name(), "kind of picture"); }

// Draws the element, then its children over it, and turns the result into the wanted state.
void paint(cairo_t* cr, const Element& e)
{
    const Kind& kind = kindOf(e.node);
    auto draw = [&](cairo_t* target) {
        cairo_save(target);
        kind.paint(target, e);
        cairo_restore(target);
        // cairo_restore doesn't bring back the path, so a leftover one would run into the next
        // shape.
        cairo_new_path(target);
        for (const pugi::xml_node& child : e.node.children()) {
            const Kind& own = kindOf(child);
            // The copy hands down state, number, glyph and time; the size is the child's own.
            Element inner = e;
            inner.node = child;
            inner.w = child.attribute("w").as_double(own.w);
            inner.h = child.attribute("h").as_double(own.h);
            cairo_save(target);
            cairo_translate(target, child.attribute("x").as_double(), child.attribute("y").as_double());
            paint(target, inner);
            cairo_restore(target);
        }
    };
    // Up needs no change, and kinds with their own states draw Pressed themselves. Disabled goes
    // through the layer for all kinds.
    if (e.state == Up || (kind.states == Kind::OwnStates && e.state == Pressed)) return draw(cr);
    Canvas layer(int(std::ceil(e.w)), int(std::ceil(e.h)), kDensity);
    if (e.state == Pressed) { // smaller and darker
        // Half of the missing 5% goes on each side to keep the picture centred: at a width of 120
        // it moves by 3 and becomes 114 wide.
        cairo_translate(layer, e.w * 0.025, e.h * 0.025);
        cairo_scale(layer, 0.95, 0.95);
    }
    draw(layer);
    cairo_identity_matrix(layer);
    // ATOP tints only what is already drawn, so transparent corners stay clear.
    cairo_set_operator(layer, CAIRO_OPERATOR_ATOP);
    if (e.state == Pressed)
        setColour(layer, Colour(0x0A0E18, 0.28));
    else {
        // Direct access to the pixels needs the flush before and the dirty mark after. The weights
        // for blue, green and red add up to 256, so white stays 255 after the shift. Alpha, the
        // fourth byte, is left alone.
        cairo_surface_flush(layer);
        int stride = cairo_image_surface_get_stride(layer);
        for (int y = 0; y < layer.height(); ++y) {
            unsigned char* p = cairo_image_surface_get_data(layer) + y * stride;
            for (int x = 0; x < layer.width(); ++x, p += 4)
                p[0] = p[1] = p[2] = (unsigned char)((p[0] * 29 + p[1] * 150 + p[2] * 77) >> 8);
        }
        cairo_surface_mark_dirty(layer);
        setColour(layer, Colour(0x0A0E18, 0.15));
    }
    cairo_paint(layer);
    cairo_set_source_surface(cr, layer, 0, 0);
    cairo_paint(cr);
}

} // namespace

Kind::Kind(const char* name, Paint paint, double w, double h, States states) : paint(paint), w(w), h(h), states(states)
{
    kinds()[name] = this;
}

void drawFigure(cairo_t* cr, const std::string& name, int outfit, int action, double time)
{
    static std::map<std::string, figure::Figure> known;
    auto found = known.find(name);
    if (found == known.end()) found = known.emplace(name, readFigure(*current, name)).first;
    figure::Frame frame;
    // The standing pose remains if no action has this number. The time must stay below 1, or the
    // index would pass the last frame: with 8 frames, 0.5 gives frame 4.
    frame.pose = named(found->second.poses, "stand", "pose");
    for (const figure::Action& wanted : found->second.actions)
        if (wanted.number == action) frame = wanted.frames[size_t(time * double(wanted.frames.size()))];
    figure::draw(cr, found->second, frame, std::max(outfit, 1));
}

void begin(Step& step, pugi::xml_document& source)
{
    if (auto parsed = source.load_string(step.read(step.source).c_str()); !parsed)
        throw std::runtime_error(fmt::format("{} at byte {}", parsed.description(), parsed.offset));
    current = &step;
    shapes::load(step);
}

std::string Element::text(const char* attribute, const char* otherwise) const
{
    // Only the first "{}" and the first "*" are replaced: shape="hero{}" with number 3 gives
    // "hero3". Without a glyph the star just disappears.
    std::string value = node.attribute(attribute).as_string(otherwise);
    if (size_t at = value.find("{}"); at != std::string::npos) value.replace(at, 2, std::to_string(number));
    if (size_t at = value.find('*'); at != std::string::npos) value.replace(at, 1, glyph);
    return value;
}

double Element::value(const char* attribute, double otherwise) const
{
    return node.attribute(attribute) ? std::stod(text(attribute)) : otherwise;
}

static void addPicture(Atlas& atlas, const std::string& name, Element element)
{
    const Kind& kind = kindOf(element.node);
    element.w = element.node.attribute("w").as_double(kind.w);
    element.h = element.node.attribute("h").as_double(kind.h);
    // A kind with width 0 is measured from its glyph unless w or h is given. At size 28 the width
    // gets 2 extra, and the height is 32.8, rounded up to 33.
    if (!kind.w) { // as large as its glyph
        double size = element.node.attribute("size").as_double(20);
        if (!element.node.attribute("w")) element.w = std::ceil(textWidth(element.glyph, size) + size / 14);
        if (!element.node.attribute("h")) element.h = std::ceil(size * 1.1 + 2);
    }
    int frames = element.node.attribute("frames").as_int(1);
    // The callback holds its own copy of the element, but the node in it still points into the
    // source document, which must stay loaded until the drawing is done. With 4 frames the times
    // are 0, 0.25, 0.5 and 0.75.
    Picture& picture =
        atlas.addStrip(name, int(element.w), int(element.h), frames, [element, frames](cairo_t* cr, int frame) {
            Element now = element;
            now.time = double(frame) / frames;
            paint(cr, now);
        });
    picture.px = element.node.attribute("px").as_int();
    picture.py = element.node.attribute("py").as_int();
}

void addPictures(Atlas& atlas, const pugi::xml_node& node, std::string name, State state)
{
    const Kind& kind = kindOf(node);
    if (name.empty()) name = node.attribute("name").value();
    if (name.empty()) throw std::runtime_error(std::string("a picture without a name: ") + node.name());
    // The element's own state attribute wins over the argument, while for the name the argument
    // wins.
    if (auto given = node.attribute("state")) state = State(given.as_int());
    Element element{.node = node, .w = 0, .h = 0, .state = state};
    bool states = node.attribute("states").as_bool(kind.states == Kind::OwnStates);
    if (size_t open = name.find('['), close = name.find(']'); open != std::string::npos) {
        int from = 0, to = 0;
        if (std::sscanf(name.c_str() + open, "[%d-%d]", &from, &to) != 2) throw std::runtime_error("bad name " + name);
        for (int i = from; i <= to; ++i) {
            element.number = i;
            // States count from the start of the range: for "ok[1-3]" they are up, pressed and
            // disabled, so such a range has room for three numbers.
            if (states) element.state = State(i - from);
            addPicture(atlas, name.substr(0, open) + std::to_string(i) + name.substr(close + 1), element);
        }
    } else if (size_t sign = name.find('#'); sign != std::string::npos) {
        std::string glyphs = node.attribute("glyphs").as_string("0123456789");
        for (size_t i = 0; i < glyphs.size();) {
            // The first byte of a UTF-8 character tells its length. The longest case here is 3
            // bytes, as for 确, so glyphs must not lie above U+FFFF.
            size_t length = (glyphs[i] & 0x80) == 0 ? 1 : (glyphs[i] & 0xE0) == 0xC0 ? 2 : 3;
            element.glyph = glyphs.substr(i, length);
            addPicture(atlas, name.substr(0, sign) + element.glyph + name.substr(sign + 1), element);
            i += length;
        }
    } else if (size_t star = name.find('*'); star != std::string::npos) {
        std::string pattern = node.attribute("shape").value();
        // The part before the star selects the drawings, and the rest of each one's name replaces
        // the star in both name and shape. Since existing pictures are kept, a special version
        // must come before the pattern.
        for (const std::string& rest : shapes::matching(pattern.substr(0, pattern.find('*')))) {
            element.glyph = rest;
            std::string full = name.substr(0, star) + rest + name.substr(star + 1);
            if (!atlas.find(full)) addPicture(atlas, full, element);
        }
    } else {
        addPicture(atlas, name, element);
    }
}

} // namespace look
