/*
 * Collects pictures with the functions that draw them, places them in one texture and writes that
 * texture together with a text saying where each picture lies. Adding only records a picture.
 * write() and writePng() call pack() if no size is known yet, then paint() draws the pictures and
 * extrude() borders them. describe() and description() give the positions as they stand, so they
 * are of use after packing.
 */
#include "Atlas.h"

#include <algorithm>

Picture& Atlas::add(const std::string& name, int w, int h, Draw draw)
{
    // A single picture is a strip of one frame, whose number is dropped.
    return addStrip(name, w, h, 1, [draw = std::move(draw)](cairo_t* cr, int) { draw(cr); });
}

Picture& Atlas::addStrip(const std::string& name, int w, int h, int frames, std::function<void(cairo_t*, int)> draw)
{
    if (w < 1 || h < 1 || frames < 1) throw std::runtime_error(fmt::format("{}: {} has no size", path, name));
    // A width of 0 means not packed, so the next write packs again. Pictures that already have a
    // place keep it.
    _width = 0;
    return pictures.emplace_back(Picture{name, w, h, frames, std::move(draw)});
}

const Picture* Atlas::find(const std::string& name) const
{
    for (const Picture& picture : pictures)
        if (picture.name == name) return &picture;
    return nullptr;
}

constexpr int kLargest = 4096; // pixels; every device supports textures of this size
constexpr int kStep = 4;       // positions are multiples of this: whole compressed blocks, also at half the size

// Room for a picture and the gap around it.
static int cell(int length) { return (length + 2 + kStep - 1) / kStep * kStep; }

namespace
{

// Edges may coincide in holds(), so two equal rooms hold each other. cut() has to allow for that.
struct Room {
    int x, y, w, h;
    bool holds(const Room& r) const { return x <= r.x && y <= r.y && x + w >= r.x + r.w && y + h >= r.y + r.h; }
};

// The largest rectangles that are still free. They may overlap.
class FreeRoom
{
public:
    FreeRoom(int width, int height) : _rooms{{0, 0, width, height}} {}

    // Takes the topmost, then leftmost place for a picture. False if there is no room.
    bool take(Picture& picture)
    {
        // Three frames of 30 x 10 lie side by side and need cell(90) = 92 by cell(10) = 12. A cell
        // leaves at least 2 pixels free: one for the picture's own border and one for that of its
        // neighbour.
        int w = cell(picture.w * picture.frames), h = cell(picture.h);
        const Room* best = nullptr;
        for (const Room& room : _rooms)
            if (room.w >= w && room.h >= h && (!best || std::pair(room.y, room.x) < std::pair(best->y, best->x)))
                best = &room;
        if (!best) return false;
        // A copy, because cut() clears the list that best points into.
        Room taken{best->x, best->y, w, h};
        picture.x = taken.x, picture.y = taken.y;
        cut(taken);
        return true;
    }

    void cut(const Room& taken)
    {
        std::vector<Room> rest;
        for (const Room& r : _rooms) {
            int right = taken.x + taken.w, bottom = taken.y + taken.h;
            // Rooms that merely touch the taken one stay whole.
            if (taken.x >= r.x + r.w || right <= r.x || taken.y >= r.y + r.h || bottom <= r.y) {
                rest.push_back(r);
                continue;
            }
            // What is left on each side becomes a room of full height or width. Taking 92 x 12
            // from the corner of 256 x 256 leaves 164 x 256 on the right and 256 x 244 below,
            // which share their lower right part.
            if (taken.x > r.x) rest.push_back({r.x, r.y, taken.x - r.x, r.h});
            if (right < r.x + r.w) rest.push_back({right, r.y, r.x + r.w - right, r.h});
            if (taken.y > r.y) rest.push_back({r.x, r.y, r.w, taken.y - r.y});
            if (bottom < r.y + r.h) rest.push_back({r.x, bottom, r.w, r.y + r.h - bottom});
        }
        _rooms.clear();
        for (size_t i = 0; i < rest.size(); ++i) {
            auto within = [&](size_t k) {
                // A room inside another adds nothing. Of two equal rooms the first is kept;
                // without the test on k < i both would be dropped and free space lost.
                return k != i && rest[k].holds(rest[i]) && (k < i || !rest[i].holds(rest[k]));
            };
            bool needless = false;
            for (size_t k = 0; k < rest.size() && !needless; ++k) needless = within(k);
            if (!needless) _rooms.push_back(rest[i]);
        }
    }

private:
    std::vector<Room> _rooms;
};

} // namespace

void Atlas::pack()
{
    // Sorted out once, before any width is tried: take() sets positions even in an attempt that
    // fails, so afterwards x no longer tells which pictures were open.
    std::vector<Picture*> open;
    std::vector<Room> given;
    int widest = 0;
    long area = 0;
    for (Picture& picture : pictures) {
        int w = cell(picture.w * picture.frames), h = cell(picture.h);
        // A negative x means no place yet. Other pictures stay where they are, and their cells are
        // cut out of the free room.
        if (picture.x < 0) {
            open.push_back(&picture);
            widest = std::max(widest, w);
            area += long(w) * h;
        } else {
            given.push_back({picture.x, picture.y, w, h});
            widest = std::max(widest, picture.x + picture.w * picture.frames);
        }
    }
    // Tall pictures go first, as low ones fit into what they leave. The stable sort keeps equal
    // heights in the order they were added, so the same pictures give the same atlas.
    std::stable_sort(open.begin(), open.end(), [](auto* a, auto* b) { return a->h > b->h; });
    for (int density : {kDensity, 1}) { // an atlas that would be too large gets a lower density
        int limit = kLargest / density;
        for (int width = 256; width <= limit; width *= 2) {
            // Skips widths that would give a sheet much taller than wide: an area of 100,000 is
            // over 256 * 256 * 5 / 4 = 81,920, so the search starts at 512. The largest width is
            // tried whatever the area.
            if (width < widest || (width < limit && area > long(width) * width * 5 / 4)) continue;
            FreeRoom room(width, limit);
            for (const Room& taken : given) room.cut(taken);
            if (!std::all_of(open.begin(), open.end(), [&](Picture* p) { return room.take(*p); })) continue;
            _width = 0, _height = 4, _density = density;
            for (const Picture& p : pictures) {
                _width = std::max(_width, p.x + cell(p.w * p.frames));
                _height = std::max(_height, p.y + cell(p.h));
            }
            // A given picture needs room for itself but not for its gap. One 256 wide at x = 0 has
            // a cell of 260, which is cut back to a width of 256.
            _width = std::min(_width, width);
            return;
        }
    }
    throw std::runtime_error(path + ": the pictures need more than one texture");
}

// Repeats the outermost pixels of a picture around it, so that filtering at its edge mixes in nothing else.
static void extrude(const Canvas& canvas, int x, int y, int w, int h)
{
    // Cairo must finish its drawing before the pixels are touched directly, and be told of the
    // change afterwards.
    cairo_surface_flush(canvas);
    auto* pixels = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(canvas));
    int stride = cairo_image_surface_get_stride(canvas) / 4;
    auto copy = [&](int toX, int toY, int fromX, int fromY) {
        // A picture at the edge of the texture has no border there.
        if (toX >= 0 && toY >= 0 && toX < canvas.width() && toY < canvas.height())
            pixels[toY * stride + toX] = pixels[fromY * stride + fromX];
    };
    for (int i = 0; i < w; ++i) copy(x + i, y - 1, x + i, y), copy(x + i, y + h, x + i, y + h - 1);
    // Runs one row beyond the picture at both ends, so that the corners are filled too: row -1 is
    // clamped to 0 and repeats the corner pixel.
    for (int i = -1; i <= h; ++i) {
        int from = std::clamp(i, 0, h - 1);
        copy(x - 1, y + i, x, y + from), copy(x + w, y + i, x + w - 1, y + from);
    }
    cairo_surface_mark_dirty(canvas);
}

Canvas Atlas::paint(int density) const
{
    Canvas canvas(_width, _height, density);
    for (const Picture& picture : pictures) {
        for (int frame = 0; frame < picture.frames; ++frame) {
            cairo_save(canvas);
            // Frame 2 of a strip at x = 40 with frames 30 wide is drawn at 100. The clip keeps it
            // from running into the frames beside it.
            cairo_translate(canvas, picture.x + frame * picture.w, picture.y);
            cairo_rectangle(canvas, 0, 0, picture.w, picture.h);
            cairo_clip(canvas);
            cairo_new_path(canvas);
            picture.draw(canvas, frame);
            cairo_restore(canvas);
        }
        // extrude() counts in real pixels, hence the density. The strip gets one border as a whole
        // and none between its frames.
        extrude(canvas, picture.x * density, picture.y * density, picture.w * picture.frames * density,
                picture.h * density);
    }
    return canvas;
}

void Atlas::write(Step& step, int block)
{
    if (!step.png.empty()) return writePng(step);
    // One packing serves several writes, until another picture is added.
    if (!_width) pack();
    step.write(path + ".ktx", encodeTexture(paint(_density), block, _density));
}

void Atlas::writePng(Step& step)
{
    if (!_width) pack();
    paint(_density).save(step.out(path + ".png"));
}

static std::string info(const Picture& p)
{
    // w is the width of the whole strip. A reader divides it by f: 90 with f="3" means frames of
    // 30.
    std::string text =
        fmt::format("<info name=\"{}\" x=\"{}\" y=\"{}\" w=\"{}\" h=\"{}\"", p.name, p.x, p.y, p.w * p.frames, p.h);
    if (p.frames > 1) text += fmt::format(" f=\"{}\"", p.frames);
    if (p.px || p.py) text += fmt::format(" px=\"{}\" py=\"{}\"", p.px, p.py);
    return text + (p.more.empty() ? "" : " " + p.more) + "/>";
}

void Atlas::describe(Step& step, const std::string& document) const
{
    for (const Picture& picture : pictures) step.describe(document, info(picture));
}

std::string Atlas::description() const
{
    // Pictures are listed in the order they were added, not by their place in the texture.
    std::string text = "<ico>\n";
    for (const Picture& picture : pictures) text += info(picture) + "\n";
    return text + "</ico>\n";
}
