/*
 * Interprets a small text language for vector drawings and paints them with cairo. load() fills
 * two tables, the drawings by name and the common colours, which last as long as the process, so
 * it must run before the other public functions. draw() maps a square of 64 units to the wanted
 * size and runs the lines of a drawing in order: each sets a colour, calls another drawing, or
 * traces a path and paints it. load() only splits drawing lines into words, so a mistake in one
 * throws when it is drawn.
 */
#include "Shapes.h"

#include <cmath>
#include <map>
#include <sstream>

namespace shapes
{

namespace
{

using Words = std::vector<std::string>;
using Colours = std::map<std::string, Colour>;

// The map is sorted, so matching() returns names in alphabetical order. Blank lines are not
// stored, so words[0] exists in every line.
std::map<std::string, std::vector<Words>> drawings;
Colours common;

double number(const std::string& word)
{
    size_t used = 0;
    double value = std::stod(word, &used);
    // stod stops at the first character it cannot use and would take "12x" as 12.
    if (used != word.size()) throw std::runtime_error("no number in a drawing: " + word);
    return value;
}

Colour find(const Colours& own, const std::string& name)
{
    // "#FF000080" is longer than 7 characters, so it splits into FF0000 and an opacity of 128/255.
    // Other names are sought among the drawing's own colours first, which can therefore hide
    // common ones.
    if (name[0] == '#') { // #RRGGBB, or with opacity #RRGGBBAA
        unsigned long value = std::stoul(name.substr(1), nullptr, 16);
        return name.size() > 7 ? Colour(unsigned(value >> 8), double(value & 255) / 255) : Colour(unsigned(value));
    }
    for (const Colours* colours : {&own, static_cast<const Colours*>(&common)})
        if (auto found = colours->find(name); found != colours->end()) return found->second;
    throw std::runtime_error("no colour " + name);
}

// Builds a path. From the second word on there are commands: a letter, then its numbers.
void trace(cairo_t* cr, const Words& words)
{
    cairo_new_path(cr);
    for (size_t i = 1; i < words.size();) {
        char command = words[i++][0];
        std::vector<double> p;
        while (i < words.size() && !std::isalpha((unsigned char)words[i][0])) p.push_back(number(words[i++]));
        // A circle needs x, y and radius, a rounded rectangle five numbers, the others at least
        // two pairs. All commands of a line build one path, which is painted once.
        size_t need = command == 'O' ? 3 : command == 'R' ? 5 : 4;
        if (p.size() < need) throw std::runtime_error("too few numbers in a drawing");
        std::vector<Point> points;
        for (size_t k = 0; k + 1 < p.size(); k += 2) points.push_back({p[k], p[k + 1]});
        switch (command) {
        case 'P': // a polygon
        case 'L': // an open line
            // Without a new sub-path the first cairo_line_to would draw a line from the end of the
            // shape before. Here it acts as a move.
            cairo_new_sub_path(cr);
            for (Point point : points) cairo_line_to(cr, point.x, point.y);
            if (command == 'P') cairo_close_path(cr);
            break;
        case 'S':
        case 'C':
            curve(cr, points, command == 'S');
            break;
        case 'O':
            circle(cr, p[0], p[1], p[2]);
            break;
        case 'R':
            roundRect(cr, p[0], p[1], p[2], p[3], p[4]);
            break;
        case 'E': // an ellipse
            cairo_save(cr);
            cairo_translate(cr, p[0], p[1]);
            cairo_scale(cr, p[2], p[3]);
            circle(cr, 0, 0, 1);
            // The path survives the restore but the scale does not, so a later outline has the
            // same width all round.
            cairo_restore(cr);
            break;
        default:
            throw std::runtime_error(std::string("no such shape: ") + command);
        }
    }
}

void paint(cairo_t* cr, Colour colour, const std::string& style)
{
    double x0, y0, x1, y1;
    // The gradients are laid out by the bounding box of the path, so it is measured before filling
    // uses the path up.
    cairo_path_extents(cr, &x0, &y0, &x1, &y1);
    if (style.rfind("line", 0) == 0) {
        // "line3.5" is a stroke 3.5 wide, "line" alone one of 2.
        stroke(cr, colour, style.size() > 4 ? number(style.substr(4)) : 2);
    } else if (style == "flat") {
        fill(cr, colour);
    } else if (style == "shine") {
        setLinear(cr, 0, y0, 0, y1, {{0, colour.alpha(0.75)}, {1, colour.alpha(0.05)}});
        cairo_fill(cr);
    } else if (style == "glow") {
        setRadial(cr, (x0 + x1) / 2, (y0 + y1) / 2, (x1 - x0) / 2,
                  {{0, colour}, {0.4, colour.alpha(0.5)}, {1, colour.alpha(0)}});
        cairo_fill(cr);
    } else {
        // The default, also for an empty style: a shaded body with a dark outline, which "thin"
        // makes finer and "plain" leaves out.
        setLinear(cr, x0, y0, x0 + (x1 - x0) * 0.3, y1,
                  {{0, lighter(colour, 0.28)}, {0.5, colour}, {1, darker(colour, 0.28)}});
        cairo_fill_preserve(cr);
        setColour(cr, darker(colour, 0.68));
        cairo_set_line_width(cr, style == "thin" ? 1 : 1.8);
        if (style != "plain") cairo_stroke(cr);
    }
    cairo_new_path(cr);
}

void drawLines(cairo_t* cr, const std::string& name, Colours& colours)
{
    for (const Words& words : named(drawings, name, "drawing")) {
        if (words[0] == "let") {
            // An existing colour wins, so a `let` is only a default. With "let tone red" in the
            // drawing, a `tone` given by draw() remains. `colours` is shared with used drawings,
            // so what they define stays known to the caller afterwards.
            colours.try_emplace(words.at(1), find(colours, words.at(2)));
        } else if (words[0] == "use") {
            cairo_save(cr);
            if (words.size() > 4) { // use NAME x y scale
                cairo_translate(cr, number(words[2]), number(words[3]));
                // A negative scale mirrors left and right only: -0.5 gives x -0.5 and y 0.5.
                cairo_scale(cr, number(words[4]), std::abs(number(words[4])));
            }
            drawLines(cr, words.at(1), colours);
            cairo_restore(cr);
        } else {
            size_t split = words[0].find(':');
            std::string style = split == std::string::npos ? "" : words[0].substr(split + 1);
            trace(cr, words);
            paint(cr, find(colours, words[0].substr(0, split)), style);
        }
    }
}

} // namespace

void load(Step& step)
{
    std::string text = step.read(step.art() / "shapes.txt");
    if (!drawings.empty()) return;
    std::istringstream lines(text);
    std::string line, name;
    while (std::getline(lines, line)) {
        std::istringstream in(line);
        Words words{std::istream_iterator<std::string>(in), {}};
        if (words.empty() || line[0] == '#') continue;
        // A line that starts at the margin opens a drawing and indented ones belong to it. A
        // repeated name replaces the earlier block. A common colour may refer to another by name
        // if that one stands above it.
        if (line[0] != ' ')
            drawings[name = words[0]].clear();
        else if (name == "colours")
            common[words.at(0)] = find({}, words.at(1));
        else
            drawings[name].push_back(words);
    }
}

std::vector<std::string> matching(const std::string& beginning)
{
    std::vector<std::string> found;
    for (const auto& [name, lines] : drawings)
        if (name.rfind(beginning, 0) == 0) found.push_back(name.substr(beginning.size()));
    return found;
}

Colour colour(const std::string& name) { return find({}, name); }

void draw(cairo_t* cr, const std::string& name, double x, double y, double size)
{
    size_t split = name.find(':');
    Colours colours;
    if (split != std::string::npos) colours["tone"] = find({}, name.substr(split + 1));
    cairo_save(cr);
    cairo_translate(cr, x, y);
    // Line widths are scaled as well, so a drawing keeps its proportions at any size.
    cairo_scale(cr, size / 64, size / 64);
    cairo_set_line_join(cr, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
    drawLines(cr, name.substr(0, split), colours);
    cairo_restore(cr);
}

} // namespace shapes
