#include "effect/Effect.h"
#include "figure/FigureSheet.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>
#include <sstream>

// package/art/showcases: heroes and pets at rest, as windows show them.
//   showcase TEXTURE DOCUMENT
//   NAME FIGURE FRAMES WIDTH HEIGHT X Y     the foot point at X, Y of each frame; three pictures: NAME_1 to NAME_3
static Packing showcases("showcases", [](Step& step) {
    std::istringstream in(step.read(step.source));
    std::string word, texture, document;
    in >> word >> texture >> document;
    Atlas atlas(texture);
    std::string name, file;
    int frames, w, h, px, py;
    while (in >> name >> file >> frames >> w >> h >> px >> py) {
        auto person = std::make_shared<figure::Figure>(readFigure(step, file));
        auto& poses = person->poses;
        const char* rest = poses.contains("show") ? "show" : "stand";
        auto frame = [=, from = named(poses, rest, "pose"), to = named(poses, std::string(rest) + "2", "pose")](int i) {
            figure::Frame result;
            result.pose = figure::blend(from, to, 0.5 - 0.5 * std::cos(i * 2 * std::numbers::pi / frames));
            return result;
        };
        Box box;
        for (int i = 0; i < frames; i++)
            box.join(cover([&](cairo_t* cr) { figure::draw(cr, *person, frame(i), 1); }).first);
        // All heroes have the same scale. One who is too wide for his picture is moved sideways.
        double largest = person->outfits > 1 ? 1 : 1.4;
        double fit = std::min({largest, (w - 2.) / (box.x2 - box.x1), (py - 1.) / -box.y1});
        double x = std::clamp<double>(px, 1 - box.x1 * fit, w - 1 - box.x2 * fit);
        for (int grade = 1; grade <= 3; grade++) {
            auto draw = [=](cairo_t* cr, int i) {
                cairo_translate(cr, x, py);
                // Figures with a single outfit show their grade by a glow.
                if (person->outfits == 1 && grade > 1) {
                    Colour light = grade == 2 ? 0x7FD0FF : 0xFFD060;
                    // The whole circle has to fit into the picture.
                    double size = std::min({w * 0.42, x * 0.95, (w - x) * 0.95});
                    double up = std::max(0., size * 0.38 - h + py);
                    cairo_translate(cr, 0, -up);
                    effect::draw(cr, "magic", 0.5, size, light);
                    cairo_translate(cr, 0, up);
                    if (grade == 3) effect::draw(cr, "motes", 0.4, w * 0.5, light);
                }
                cairo_scale(cr, fit, fit);
                figure::draw(cr, *person, frame(i), grade);
            };
            Picture& picture = atlas.addStrip(fmt::format("{}_{}", name, grade), w, h, frames, draw);
            picture.px = px, picture.py = py;
        }
    }
    if (!in.eof()) throw std::runtime_error("cannot read the line of " + name);
    atlas.write(step);
    atlas.describe(step, document);
});
