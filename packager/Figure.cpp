#include "Figure.h"
#include "FigureEffects.h"
#include "Step.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace figure
{
namespace
{

// ---- Reading ---------------------------------------------------------------------------------------

template <typename List, typename Name> int indexOf(const List& list, const Name& name)
{
    for (size_t i = 0; i < list.size(); i++)
        if (list[i] == name) return int(i);
    return -1;
}

int boneOf(const Figure& figure, const std::string& name)
{
    for (size_t i = 0; i < figure.bones.size(); i++)
        if (figure.bones[i].name == name) return int(i);
    throw std::runtime_error("unknown bone " + name);
}

std::vector<std::string> split(const std::string& text, char by)
{
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, by);) parts.push_back(part);
    return parts;
}

struct Reader {
    Figure& figure;
    int layer = 0;
    Action* action = nullptr;
    Pose last{}, before{}; // the last two keys of the action

    void file(const std::filesystem::path& path)
    {
        std::ifstream in(path);
        if (!in) throw std::runtime_error("no figure file " + path.string());
        figure.files.push_back(path);
        int number = 0;
        for (std::string line; std::getline(in, line);) {
            number++;
            std::istringstream words(line.substr(0, line.find('#')));
            std::string word;
            if (!(words >> word)) continue;
            try {
                if (word == "include") {
                    words >> word;
                    file(path.parent_path() / (word + ".fig"));
                } else {
                    this->line(word, words);
                    if (words.fail() && !words.eof()) throw std::runtime_error("a number is missing");
                }
            } catch (const std::exception& error) {
                throw std::runtime_error(fmt::format("{}:{}: {}", path.string(), number, error.what()));
            }
        }
    }

    void line(std::string word, std::istringstream& in)
    {
        std::vector<std::string> when;
        if (word[0] == '@') {
            when = split(word.substr(1), ',');
            in >> word;
        }
        static const std::array kinds{"shape", "ball", "limb", "flat", "dot", "ink"};
        if (int kind = indexOf(kinds, word); kind >= 0) return part(Part::Kind(kind), std::move(when), in);
        if (word == "model")
            in >> figure.model;
        else if (word == "skills")
            rest(in, figure.skills);
        else if (word == "atlas")
            rest(in, figure.atlases);
        else if (word == "attacksApart")
            figure.attacksApart = true;
        else if (word == "member")
            rest(in, figure.members);
        else if (word == "scale")
            in >> figure.scale;
        else if (word == "layers")
            rest(in, figure.layers);
        else if (word == "layer" || word == "clear") {
            std::string name;
            in >> name;
            layer = indexOf(figure.layers, name);
            if (layer < 0) throw std::runtime_error("unknown layer " + name);
            if (word == "clear") std::erase_if(figure.parts, [&](const Part& part) { return part.layer == layer; });
        } else if (word == "colour") {
            std::string name;
            in >> name;
            auto& list = figure.colours[name];
            list.clear();
            for (std::string colour; in >> colour;) list.push_back(colour);
            figure.outfits = std::max(figure.outfits, int(list.size()));
        } else if (word == "bone") {
            Bone bone{};
            std::string parent;
            in >> bone.name >> parent >> bone.x >> bone.y >> bone.turn;
            bone.parent = parent == "-" ? -1 : boneOf(figure, parent);
            figure.bones.push_back(bone);
        } else if (word == "foot") {
            std::string bone;
            Point point{};
            in >> bone >> point.x >> point.y;
            figure.feet.emplace_back(boneOf(figure, bone), point);
        } else if (word == "soft") {
            std::string bone;
            double reach = 0;
            in >> bone >> reach;
            std::erase_if(figure.soft, [&](auto& old) { return figure.bones[old.first].name == bone; });
            figure.soft.emplace_back(boneOf(figure, bone), reach);
        } else if (word == "blade") {
            std::string bone;
            in >> bone >> figure.bladeFrom.x >> figure.bladeFrom.y >> figure.bladeTo.x >> figure.bladeTo.y;
            figure.blade = boneOf(figure, bone);
        } else if (word == "set") {
            std::string name;
            in >> name;
            for (std::string column; in >> column;) assign(sets[name], column);
        } else if (word == "pose") {
            std::string name;
            in >> name;
            figure.poses[name] = pose(in);
        } else if (word == "effect") {
            clip(in);
        } else if (word == "action") {
            startAction(in);
        } else if (action) {
            key(word, in);
        } else {
            throw std::runtime_error("unknown word " + word);
        }
    }

    static void rest(std::istringstream& in, std::vector<std::string>& list)
    {
        for (std::string word; in >> word;) list.push_back(word);
    }

    void part(Part::Kind kind, std::vector<std::string> when, std::istringstream& in)
    {
        Part part{kind, layer, 0, "", std::move(when), {}, {}};
        std::string bone;
        in >> bone >> part.colour;
        part.bone = boneOf(figure, bone);
        if (kind == Part::Limb) in >> part.a >> part.b >> part.length;
        if (kind == Part::Ink) in >> part.a;
        for (std::string word; in >> word;) {
            Point point{std::stod(word), std::stod(word.substr(word.find(',') + 1))};
            part.points.push_back(point);
            part.corner.push_back(word.back() == '!');
        }
        if (kind == Part::Ball || kind == Part::Dot) {
            if (part.points.size() != 2) throw std::runtime_error("a ball has a centre and two radii");
            part.a = part.points[1].x;
            part.b = part.points[1].y;
        }
        figure.parts.push_back(std::move(part));
    }

    Pose pose(std::istringstream& in)
    {
        Pose pose;
        for (std::string word; in >> word;) {
            auto equals = word.find('=');
            if (equals == std::string::npos) {
                pose = named(figure.poses, word, "pose");
            } else if (word.starts_with("face=")) {
                pose.face = word.substr(5);
            } else {
                pose.joints[word.substr(0, equals)] = std::stod(word.substr(equals + 1));
            }
        }
        return pose;
    }

    // "NAME KIND SIZE [frames=N] [time=MS] [at=X,Y] [colour=C] [hit=ROW,ROW] [loop=ROW,ROW,TIMES] [column=value]"
    void clip(std::istringstream& in)
    {
        Clip clip;
        in >> clip.name >> clip.kind >> clip.size;
        for (std::string word; in >> word;) {
            std::string right = word.substr(word.find('=') + 1);
            if (addSet(clip.columns, word)) continue;
            if (word.starts_with("frames="))
                clip.frames = std::stoi(right);
            else if (word.starts_with("time="))
                clip.time = std::stoi(right);
            else if (word.starts_with("colour="))
                clip.colour = right;
            else if (word.starts_with("hit="))
                clip.hits = split(right, ',');
            else if (word.starts_with("loop="))
                clip.loop = split(right, ',');
            else if (word.starts_with("at="))
                clip.at = {std::stod(right), std::stod(right.substr(right.find(',') + 1))};
            else if (word.starts_with("Skill_Angle") || word.starts_with("Bf") || word.starts_with("BombSound"))
                assign(clip.first, word);
            else
                assign(clip.columns, word);
        }
        figure.clips.push_back(clip);
    }

    void startAction(std::istringstream& in)
    {
        Action next;
        in >> next.number;
        next.even = next.number < 3 || next.number > 49;
        std::erase_if(figure.actions, [&](const Action& old) { return old.number == next.number; });
        firstColumns.clear();
        for (std::string word; in >> word;) assign(firstColumns, word);
        figure.actions.push_back(next);
        action = &figure.actions.back();
        last = before = Pose{};
    }

    using Columns = std::map<std::string, std::string>;
    Columns firstColumns{};
    std::map<std::string, Columns> sets{};

    bool addSet(Columns& columns, const std::string& word) const
    {
        if (word[0] != '+') return false;
        for (auto& [column, value] : named(sets, word.substr(1), "set")) columns[column] = value;
        return true;
    }

    static void assign(Columns& columns, const std::string& word)
    {
        auto equals = word.find('=');
        if (equals == std::string::npos) throw std::runtime_error("no value: " + word);
        columns[word.substr(0, equals)] = word.substr(equals + 1);
    }

    void key(const std::string& name, std::istringstream& in);
};

// "POSE TIME [in=N] [trail=A] [fade=A] [fx=…] [joint:value…] [column=value…]"
void Reader::key(const std::string& name, std::istringstream& in)
{
    Frame frame;
    frame.pose = named(figure.poses, name, "pose");
    in >> frame.time;
    int between = 1;
    for (std::string word; in >> word;) {
        if (addSet(frame.columns, word)) continue;
        auto cut = word.find_first_of("=:");
        if (cut == std::string::npos) throw std::runtime_error("no value: " + word);
        std::string left = word.substr(0, cut), right = word.substr(cut + 1);
        if (word[cut] == ':')
            frame.pose.joints[left] = std::stod(right);
        else if (left == "in")
            between = std::stoi(right);
        else if (left == "trail")
            frame.trail = std::stod(right);
        else if (left == "fade")
            frame.fade = std::stod(right);
        else if (left == "face")
            frame.pose.face = right;
        else if (left == "fx")
            frame.effects.push_back(right);
        else
            assign(frame.columns, word);
    }
    if (action->frames.empty()) {
        frame.columns.insert(firstColumns.begin(), firstColumns.end());
        last = before = frame.pose;
    }
    frame.from = last;
    frame.before = before;
    Pose target = frame.pose;
    for (int i = 1; i <= between; i++) {
        Frame step = frame;
        step.pose = blend(last, target, double(i) / between);
        if (i < between) step.columns.clear(), step.effects.clear();
        action->frames.push_back(step);
    }
    before = last;
    last = target;
}

// ---- Drawing ---------------------------------------------------------------------------------------

using Matrices = std::vector<cairo_matrix_t>;

constexpr Colour kInk = 0x291A29, kCool = 0x473873, kLight = 0xFFF7E0, kBlush = 0xD96B61;

Colour colourOf(const Figure& figure, std::string name, int outfit)
{
    double light = 0;
    while (name.back() == '+' || name.back() == '-') {
        light += name.back() == '+' ? 1 : -1;
        name.pop_back();
    }
    if (auto found = figure.colours.find(name); found != figure.colours.end())
        name = found->second[std::min<size_t>(outfit - 1, found->second.size() - 1)];
    auto number = std::stoul(name, nullptr, 16);
    Colour colour = name.size() == 8 ? Colour(number >> 8, (number & 255) / 255.0) : Colour(number);
    return light > 0 ? mix(colour, kLight, 0.28 * light) : mix(colour, kCool, -0.26 * light);
}

Matrices pose(const Figure& figure, const Pose& pose)
{
    Matrices result;
    for (auto& bone : figure.bones) {
        cairo_matrix_t own;
        cairo_matrix_init_translate(&own, bone.x + joint(pose, bone.name + ".x"),
                                    bone.y + joint(pose, bone.name + ".y"));
        cairo_matrix_rotate(&own, bone.turn * joint(pose, bone.name) * std::numbers::pi / 180);
        double wide = joint(pose, bone.name + ".w"), high = joint(pose, bone.name + ".h");
        if (wide || high) cairo_matrix_scale(&own, 1 + wide, 1 + high);
        if (bone.parent >= 0) cairo_matrix_multiply(&own, &own, &result[bone.parent]);
        result.push_back(own);
    }
    double lowest = -1e9;
    for (auto& [bone, point] : figure.feet) {
        double x = point.x, y = point.y;
        cairo_matrix_transform_point(&result[bone], &x, &y);
        lowest = std::max(lowest, y);
    }
    cairo_matrix_t place;
    cairo_matrix_init_scale(&place, joint(pose, "flip") ? -figure.scale : figure.scale, figure.scale);
    cairo_matrix_translate(&place, joint(pose, "x"), -joint(pose, "up") - (figure.feet.empty() ? 0 : lowest));
    for (auto& matrix : result) cairo_matrix_multiply(&matrix, &matrix, &place);
    return result;
}

void outline(cairo_t* cr, const Part& part, const cairo_matrix_t& bone, double dx = 0, double dy = 0)
{
    cairo_save(cr);
    cairo_translate(cr, dx, dy);
    cairo_transform(cr, &bone);
    cairo_new_path(cr);
    constexpr double pi = std::numbers::pi;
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
        cairo_arc(cr, 0, 0, 1, 0, 2 * pi);
        break;
    case Part::Limb: // a capsule from the joint down to the next one
        cairo_arc(cr, 0, 0, part.a, pi, 0);
        cairo_arc(cr, 0, part.length, part.b, 0, pi);
        cairo_close_path(cr);
        break;
    }
    cairo_restore(cr);
}

// Any of the part's words must hold: a face or mark of the pose, an outfit, or the absence of one ("!aim").
bool shown(const Part& part, const Frame& frame, int outfit)
{
    if (part.when.empty()) return true;
    auto marks = split(frame.pose.face, ',');
    marks.push_back(fmt::format("o{}", outfit));
    return std::any_of(part.when.begin(), part.when.end(), [&](const std::string& word) {
        return word[0] == '!' ? indexOf(marks, word.substr(1)) < 0 : indexOf(marks, word) >= 0;
    });
}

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
    fill(cr, skin ? mix(colour, kBlush, 0.3) : mix(colour, kCool, 0.4));
    double depth = std::clamp(std::min(x2 - x1, y2 - y1) * (skin ? 0.1 : 0.16), 0.7, 4. * scale);
    outline(cr, part, bone, -depth * 0.8, -depth);
    setLinear(cr, x1, y1, x1 + (x2 - x1) * 0.5, y2,
              {{0, mix(colour, kLight, 0.22)}, {0.45, colour}, {1, mix(colour, skin ? kBlush : kCool, 0.08)}});
    cairo_fill(cr);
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
        // All outlines of a layer first: what belongs together grows together.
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

// Everything up to the pop is drawn apart, on no more pixels than it covers.
void pushGroup(cairo_t* cr, const Extents& e)
{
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

// The surface the blade has swept since the last key: wide and bright at the blade, thin where it began. What is left
// of an older sweep is pointed at both ends: the blade may be elsewhere by now.
void drawSweep(cairo_t* cr, const Figure& figure, const Pose& from, const Pose& to, double strength, int outfit,
               bool isOld)
{
    if (figure.blade < 0 || strength <= 0) return;
    constexpr int steps = 90;
    std::vector<Point> tip, base;
    Extents all;
    for (int i = 0; i <= steps; i++) {
        double t = double(i) / steps, inner = 1 - 0.75 * t * (isOld ? 1 - std::pow(t, 6) : 1);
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

Pose blend(const Pose& from, const Pose& to, double t)
{
    Pose pose = to;
    for (auto& [joint, value] : pose.joints) {
        auto old = from.joints.find(joint);
        double start = old == from.joints.end() ? 0 : old->second;
        value = start + (value - start) * t;
    }
    for (auto& [joint, value] : from.joints)
        if (!to.joints.contains(joint)) pose.joints[joint] = value * (1 - t);
    if (joint(to, "flip") != joint(from, "flip")) pose.joints["flip"] = joint(t < 0.5 ? from : to, "flip");
    return pose;
}

double joint(const Pose& pose, const std::string& name)
{
    auto found = pose.joints.find(name);
    return found == pose.joints.end() ? 0 : found->second;
}

// What is soft follows late, swings past and comes to rest: a weak spring, pulled by the way its root has gone.
static void swing(const Figure& figure, Action& action)
{
    constexpr double kPull = 2.2, kSpring = 0.55, kLoss = 0.5, kWidest = 50;
    constexpr double kStep = 5; // degrees: smaller differences are not worth a picture
    std::vector<Matrices> places;
    for (const Frame& frame : action.frames) places.push_back(pose(figure, frame.pose));
    for (auto [bone, reach] : figure.soft) {
        double angle = 0, speed = 0;
        for (int turn = action.even ? 0 : 1; turn < 2; turn++) // what repeats begins as it ends
            for (size_t i = 0; i < action.frames.size(); i++) {
                Frame& frame = action.frames[i];
                const auto &here = places[i][bone], &last = places[i ? i - 1 : turn ? 0 : places.size() - 1][bone];
                auto way = frame.columns.find("MoveX");
                double across = here.x0 - last.x0 + (way == frame.columns.end() ? 0 : std::stod(way->second));
                double pull = (across + std::max(here.y0 - last.y0, 0.)) * kPull * 60 / std::max(frame.time, 30);
                speed = speed * kLoss + (std::clamp(pull, -kWidest, kWidest) - angle) * kSpring;
                angle += speed;
                if (turn) frame.pose.joints[figure.bones[bone].name] += std::round(angle * reach / kStep) * kStep;
            }
    }
}

Figure read(const std::string& path)
{
    Figure figure;
    figure.colours["trail"] = {"9fd8ff"};
    Reader reader{figure};
    reader.file(path);
    for (Action& action : figure.actions) swing(figure, action);
    return figure;
}

void drawClip(cairo_t* cr, const Figure& figure, const Clip& clip, double progress)
{
    effect::draw(cr, clip.kind, progress, clip.size, colourOf(figure, clip.colour, 1));
}

void draw(cairo_t* cr, const Figure& figure, const Frame& frame, int outfit)
{
    drawEffects(cr, figure, frame, true, outfit);
    Matrices bones = pose(figure, frame.pose);
    pushGroup(cr, extents(cr, figure, bones));
    drawBody(cr, figure, frame, bones, outfit);
    cairo_pattern_t* body = cairo_pop_group(cr);
    // One dark contour around the whole figure keeps it clear before any street.
    cairo_matrix_t own;
    cairo_pattern_get_matrix(body, &own);
    for (int i = 0; i < 12; i++) {
        cairo_matrix_t moved = own;
        double angle = i * std::numbers::pi / 6;
        cairo_matrix_translate(&moved, 1.0 * std::cos(angle), 1.0 * std::sin(angle));
        cairo_pattern_set_matrix(body, &moved);
        cairo_set_source_rgb(cr, kInk.r, kInk.g, kInk.b);
        cairo_mask(cr, body);
    }
    cairo_pattern_set_matrix(body, &own);
    cairo_set_source(cr, body);
    cairo_paint(cr);
    cairo_pattern_destroy(body);
    cairo_restore(cr);
    drawSweep(cr, figure, frame.from, frame.pose, frame.trail, outfit, false);
    drawSweep(cr, figure, frame.before, frame.from, frame.fade, outfit, true);
    drawEffects(cr, figure, frame, false, outfit);
}

} // namespace figure
