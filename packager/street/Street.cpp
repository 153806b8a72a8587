#include "../Atlas.h"
#include "Thing.h"

#include <algorithm>
#include <sstream>
#include <utility>

// Streets with four layers. A street file lists the things in each of them:
//   layer far|middle|ground|front WIDTH HEIGHT TOP [ABOVE]
//                                                    the following things lie in it, later ones in front; ABOVE is what
//                                                    only taller screens show
//   THING X Y SIZE [name=value]...                   Y is the foot of a thing; Thing.h tells more
//   THING X Y SIZE h=HEIGHT frames=COUNT             moves over the ground, eight frames a second (Moving.cpp)
// The far layer hardly moves with the camera, the front one runs ahead of it. Actors stand at y 405 of the ground.
namespace street
{

namespace
{

struct Layer {
    int depth, width, height, top, above;
    std::vector<Thing> things;
};

struct Street {
    int pages = 1, width = 0; // several pages join to an endless street
    std::vector<Layer> layers;

    // The length after which a layer repeats.
    int length(const Layer& layer) const { return pages > 1 ? pages * width : layer.width; }
};

Street read(const std::string& text)
{
    constexpr const char* depths[] = {"far", "middle", "ground", "front"};
    Street street;
    std::istringstream in(text);
    for (std::string words; std::getline(in, words);) {
        std::istringstream line(words.substr(0, words.find('#')));
        Thing thing;
        if (!(line >> thing.kind)) continue;
        if (thing.kind == "pages") {
            line >> street.pages >> street.width;
        } else if (thing.kind == "layer") {
            std::string depth;
            Layer layer{};
            line >> depth >> layer.width >> layer.height >> layer.top >> layer.above;
            layer.height += layer.above;
            layer.top -= layer.above;
            layer.depth = int(std::find(std::begin(depths), std::end(depths), depth) - depths) + 1;
            if (layer.depth > int(std::size(depths))) throw std::runtime_error("streets have no layer " + depth);
            street.layers.push_back(layer);
        } else {
            if (!(line >> thing.x >> thing.y >> thing.size) || street.layers.empty())
                throw std::runtime_error("misplaced: " + words);
            for (std::string value; line >> value;)
                thing.values[value.substr(0, value.find('='))] = value.substr(value.find('=') + 1);
            thing.length = street.length(street.layers.back());
            street.layers.back().things.push_back(thing);
        }
    }
    return street;
}

// These fill the whole layer by themselves.
constexpr const char* kWithoutEnds[] = {"sky", "mountains", "mist", "earth", "tint"};

bool moves(const Thing& thing) { return thing.number("frames", 0) > 0; }

// Things that cross the end of a street are drawn at its beginning as well, because wide screens show it repeated.
void drawLayer(cairo_t* cr, const Street& street, const Layer& layer, int page)
{
    for (const Thing& thing : layer.things) {
        if (moves(thing)) continue;
        bool wide = std::ranges::count(kWithoutEnds, thing.kind);
        for (int turn = wide ? 0 : -1; turn <= (wide ? 0 : 1); turn++) {
            cairo_save(cr);
            cairo_new_path(cr);
            cairo_translate(cr, turn * street.length(layer) - page * street.width, layer.above);
            draw(cr, thing);
            cairo_restore(cr);
        }
    }
}

// The content of each tile of 32 units, row by row: '.' = empty, '#' = opaque, '+' = anything else. The game skips
// hidden tiles, and blends only where it must.
std::string tiles(const Street& street, const Layer& layer, int page)
{
    constexpr int kTile = 32;
    Canvas canvas(layer.width, layer.height);
    drawLayer(canvas, street, layer, page);
    cairo_surface_flush(canvas);
    const uint8_t* pixels = cairo_image_surface_get_data(canvas);
    int stride = cairo_image_surface_get_stride(canvas);
    std::string result;
    for (int top = 0; top < layer.height; top += kTile)
        for (int left = 0; left < layer.width; left += kTile) {
            int least = 255, most = 0; // with the neighbours that filtering mixes in
            for (int y = std::max(top - 1, 0); y < std::min(top + kTile + 1, layer.height); ++y)
                for (int x = std::max(left - 1, 0); x < std::min(left + kTile + 1, layer.width); ++x) {
                    int alpha = pixels[y * stride + x * 4 + 3];
                    least = std::min(least, alpha), most = std::max(most, alpha);
                }
            result += least == 255 ? '#' : most == 0 ? '.' : '+';
        }
    return result;
}

void addMoving(Atlas& atlas, const std::string& street, const Thing& thing)
{
    int w = int(thing.size), h = int(thing.number("h", 0));
    double left = thing.x - w / 2.0, top = thing.y - h;
    auto draw = [=](cairo_t* cr, int frame) {
        Thing now = thing;
        now.time = frame / thing.number("frames", 1);
        cairo_translate(cr, -left, -top);
        street::draw(cr, now);
    };
    Picture& strip = atlas.addStrip(street + "_mc", w, h, int(thing.number("frames", 1)), draw);
    strip.more = fmt::format("mpx=\"{:.0f}\" mpy=\"{:.0f}\"", left - 9.5, top - 13); // the game adds these
}

void packStreet(Step& step)
{
    Street street = read(step.read(step.source));
    for (int page = 0; page < street.pages; page++) {
        bool endless = street.pages > 1;
        Atlas atlas("image/bg/" + step.name + (endless ? fmt::format("{:02}", page + 1) : ""));
        int x = 0, y = 0, row = 0, width = 0;
        for (const Layer& layer : street.layers) width = std::max(width, layer.width);
        for (const Layer& layer : street.layers) {
            if (x + layer.width > width) x = 0, y += std::exchange(row, 0);
            Picture& piece = atlas.add(step.name + (endless ? "1" : ""), layer.width, layer.height,
                                       [&street, &layer, page](cairo_t* cr) { drawLayer(cr, street, layer, page); });
            piece.x = x, piece.y = y;
            x += (layer.width + 9) / 6 * 6;
            row = std::max(row, (layer.height + 9) / 6 * 6);
            piece.py = layer.top;
            piece.more = fmt::format("lay=\"{}\" tiles=\"{}\"", layer.depth, tiles(street, layer, page));
            if (endless) piece.more += fmt::format(" index=\"{}\"", page + 1);
        }
        for (const Layer& layer : street.layers)
            for (const Thing& thing : layer.things)
                if (moves(thing)) addMoving(atlas, step.name, thing);
        atlas.write(step, 6);
        atlas.describe(step, "bg");
    }
}
Packing packing("streets", packStreet);

} // namespace

} // namespace street
