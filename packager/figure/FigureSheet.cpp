/*
 * Turns figures into atlas pictures and the database rows that point at them. The constructor
 * draws frames and clips on a scratch canvas to learn their areas, and fixes cells with id, size
 * and foot point. The add methods hand the same drawings to an atlas, shifted into their cells,
 * and writeRows joins the cells with the places found there. So the order is measure, add, write
 * the atlas, write the rows. Cells point into the sheet's own figures, which must stay unchanged
 * meanwhile.
 */
#include "FigureSheet.h"

#include <algorithm>

using namespace figure;

namespace
{

using Row = std::map<std::string, std::string>;

// A value made up only of digits, points and minus signs goes in bare; other text, the empty
// string included, goes through sqlText.
void insert(Step& step, const char* table, const Row& row)
{
    std::string names, values;
    for (auto& [name, value] : row) {
        names += (names.empty() ? "" : ", ") + name;
        bool number = !value.empty() && value.find_first_not_of("-.0123456789") == std::string::npos;
        values += (values.empty() ? "" : ", ") + (number ? value : sqlText(value));
    }
    step.row("INSERT INTO {} ({}) VALUES ({})", table, names, values);
}

// Defaults for columns that a figure file leaves out. They are added with map::insert, which keeps
// keys that are already there, so a value from the file wins.
const Row kHitColumns{
    {"IsAtk", "0"},   {"AtkPer", "0"},   {"HitLeft", "0"},   {"HitRight", "0"}, {"HitHeight", "0"}, {"HitStand", "0"},
    {"HitBack", "0"}, {"HitFloat", "0"}, {"IsHitDown", "0"}, {"IsJudder", "0"}, {"DizzyRate", "0"}, {"DizzyTime", "0"},
    {"SkillId", "0"}, {"Kf", ""},        {"Kf_Angle", "0"},  {"BearSound", ""}, {"HitSound", ""},   {"LoopBegin", "0"},
    {"LoopEnd", "0"}, {"LoopNum", "0"},  {"MoveX", "0"},     {"MoveY", "0"}};
const Row kActionColumns{
    {"IsReverse", "0"}, {"PicId1", "0"},    {"MoveX1", "0"},     {"MoveY1", "0"},          {"IsSkill", "0"}, {"Ef", ""},
    {"IsArrow", "0"},   {"ArrowSort", "0"}, {"ArrowSpeed", "0"}, {"ActionSkillType", "0"}, {"IsHinder", "0"}};
const Row kFirstColumns{
    {"IsNotBreak", "0"}, {"IsAir", "0"}, {"IsAllowScaleX", "1"}, {"IsAutoScaleX", "0"}, {"IsCameraMove", "0"}};

// A character other than a digit counts as 9: "12" gives 12, "a1" gives 91. Ids start at a
// thousand times that plus 2, so model 12 has 12002 to 13001 before those of model 13 begin.
int modelNumber(const Figure& figure)
{
    int number = 0;
    for (char c : figure.model) number = number * 10 + (c >= '0' && c <= '9' ? c - '0' : 9);
    return number;
}

} // namespace

// Draws with the origin at 320,400 of the canvas and returns the box relative to that origin.
// Right and bottom edges are exclusive: a lone pixel at the origin gives 0,0,1,1.
std::pair<Box, size_t> cover(const Draw& draw)
{
    constexpr int kWide = 720, kHigh = 560, kLeft = 320, kTop = 400;
    Canvas canvas(kWide, kHigh);
    cairo_translate(canvas, kLeft, kTop);
    draw(canvas);
    cairo_surface_flush(canvas);
    auto* pixels = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(canvas));
    Box box;
    size_t sum = 0;
    for (int y = 0; y < kHigh; y++)
        for (int x = 0; x < kWide; x++) {
            uint32_t pixel = pixels[y * kWide + x];
            // The top byte is the opacity. Pixels fainter than 6 of 255 are left out of both box
            // and checksum, so a soft edge does not widen the picture.
            if (pixel >> 24 < 6) continue;
            box.join({x - kLeft, y - kTop, x - kLeft + 1, y - kTop + 1});
            sum = sum * 1099511628211u + pixel + size_t(x) * 31 + size_t(y) * 7919;
        }
    if (box.x1 > box.x2) throw std::runtime_error("a picture shows nothing");
    if (box.x1 == -kLeft || box.y1 == -kTop || box.x2 == kWide - kLeft || box.y2 == kHigh - kTop)
        throw std::runtime_error("a picture reaches beyond the room it is measured in");
    return {box, sum};
}

FigureSheet::FigureSheet(std::vector<Figure> figures) : _figures(std::move(figures))
{
    for (const Figure& figure : _figures) measure(figure);
}

// The game moves an actor to the next frame's foot point only when the size changes. So within a model a size
// belongs to one foot point, and actions that run without resizing have one size for all frames.
void FigureSheet::measure(const Figure& figure)
{
    std::map<std::pair<int, int>, std::pair<int, int>> feet;
    std::map<std::tuple<size_t, int, bool>, size_t> known; // by drawing and size: equal pictures are stored once
    int id = modelNumber(figure) * 1000 + 2;
    bool cloth = std::any_of(figure.parts.begin(), figure.parts.end(), [](const Part& part) {
        return std::any_of(part.when.begin(), part.when.end(), [](auto& word) { return word == "o2" || word == "o3"; });
    });
    int shapes = cloth ? figure.outfits : 1; // outfits that differ only in colours cover the same area
    for (const Action& action : figure.actions) {
        bool isApart = figure.attacksApart && !action.even;
        std::vector<std::pair<Box, size_t>> covers;
        Box all;
        for (const Frame& frame : action.frames) {
            auto& [box, sum] = covers.emplace_back();
            for (int outfit = 1; outfit <= shapes; outfit++) {
                // The box grows to hold each outfit measured, and the sums are chained, so frames
                // that differ in one outfit do not pass for equal.
                auto [here, drawing] = cover([&](cairo_t* cr) { draw(cr, figure, frame, outfit); });
                box.join(here);
                sum = sum * 31 + drawing;
            }
            all.join(box);
        }
        // With a left edge at -10 and a right edge at 13, x becomes 14 / 4 * 4 = 12 and w 12 + 13
        // + 1 = 26. If that size already belongs to another foot point, w grows by one pixel at a
        // time until the size is free or has the same foot point.
        for (size_t i = 0; i < action.frames.size(); i++) {
            auto [box, sum] = covers[i];
            if (action.even) box = all;
            // Multiples of 4, so that parts that don't move between frames give the same compressed blocks, which are
            // stored once.
            int x = (-box.x1 + 4) / 4 * 4, y = (-box.y1 + 4) / 4 * 4, w = x + box.x2 + 1, h = y + box.y2 + 1;
            while (!feet.emplace(std::pair(w, h), std::pair(x, y)).second && feet[{w, h}] != std::pair(x, y)) w++;
            // The size after widening is part of the key, so equal drawings in cells of different
            // size stay apart. A repeat takes the earlier cell and uses up no id.
            if (auto [place, added] = known.emplace(std::tuple(sum, w * 4096 + h, isApart), _cells.size()); !added) {
                _places[&action.frames[i]] = place->second;
                continue;
            }
            _places[&action.frames[i]] = _cells.size();
            _cells.push_back({fmt::format("{}_{}_{}", figure.model, action.number, i), id++, x, y, w, h, &figure,
                              &action.frames[i], isApart});
        }
    }
    // The frames of a clip share one box with a margin of one pixel on each side. Progress is
    // taken in the middle of a frame: 4 frames give 0.125, 0.375, 0.625 and 0.875.
    for (const Clip& clip : figure.clips) {
        Box all;
        auto progress = [&](int i) { return (i + 0.5) / clip.frames; };
        auto drawn = [&](int i) { return cover([&](cairo_t* cr) { drawClip(cr, figure, clip, progress(i)); }).first; };
        for (int i = 0; i < clip.frames; i++) all.join(drawn(i));
        for (int i = 0; i < clip.frames; i++)
            _clips.push_back({fmt::format("{}_{}", clip.name, i), id++, -all.x1 + 1, -all.y1 + 1, all.x2 - all.x1 + 2,
                              all.y2 - all.y1 + 2, &clip, &figure, progress(i)});
    }
}

void FigureSheet::addActions(Atlas& atlas, int outfit) const { add(atlas, outfit, false); }
void FigureSheet::addAttacks(Atlas& atlas, int outfit) const { add(atlas, outfit, true); }

void FigureSheet::add(Atlas& atlas, int outfit, bool apart) const
{
    for (const Cell& cell : _cells) {
        if (cell.isApart != apart) continue;
        // The lambda holds a copy of the cell, but its pointers still lead into _figures, so the
        // sheet has to live until the atlas has been drawn.
        atlas.add(cell.name, cell.w, cell.h, [cell, outfit](cairo_t* cr) {
            cairo_translate(cr, cell.x, cell.y);
            draw(cr, *cell.figure, *cell.frame, outfit);
        });
    }
}

void FigureSheet::addClips(Atlas& atlas) const
{
    for (const ClipCell& cell : _clips)
        atlas.add(cell.name, cell.w, cell.h, [cell](cairo_t* cr) {
            cairo_translate(cr, cell.x, cell.y);
            drawClip(cr, *cell.figure, *cell.clip, cell.progress);
        });
}

void FigureSheet::writeRows(Step& step, const Atlas& actions, const Atlas& attacks, const Atlas& clips) const
{
    auto part = [&](const Atlas& atlas, const auto& cell) {
        const Picture* picture = atlas.find(cell.name);
        if (!picture) throw std::runtime_error("no atlas for " + cell.name);
        step.row("INSERT INTO actionparts (id, X, Y, Width, Height, Px, Py) VALUES ({}, {}, {}, {}, {}, {}, {})",
                 cell.id, picture->x, picture->y, cell.w, cell.h, cell.x, cell.y);
    };
    for (const Cell& cell : _cells) part(cell.isApart ? attacks : actions, cell);
    for (const ClipCell& cell : _clips) part(clips, cell);

    std::map<std::string, std::pair<const Cell*, bool>> launches; // by effect: launching frame, whether a projectile
    for (const Figure& figure : _figures)
        for (const Action& action : figure.actions)
            for (size_t i = 0; i < action.frames.size(); i++) {
                const Frame& frame = action.frames[i];
                // The frame's own columns come first because insert keeps what is there. The
                // assignments below overwrite, so name, roundNum, PicId and Time can't be set from
                // the figure file.
                Row row = frame.columns;
                row.insert(kHitColumns.begin(), kHitColumns.end());
                row.insert(kActionColumns.begin(), kActionColumns.end());
                if (i == 0) row.insert(kFirstColumns.begin(), kFirstColumns.end());
                row["name"] = fmt::format("{}_{}", figure.model, action.number);
                row["roundNum"] = std::to_string(i);
                row["PicId"] = std::to_string(cellOf(frame).id);
                row["Time"] = std::to_string(frame.time);
                insert(step, "actioninfo", row);
                // The first frame that names an effect decides where it starts; emplace ignores
                // later ones.
                if (!row["Ef"].empty()) launches.emplace(row["Ef"], std::pair(&cellOf(frame), row["IsArrow"] == "1"));
            }

    std::map<const Clip*, int> rows;
    for (const ClipCell& cell : _clips) {
        const Clip& clip = *cell.clip;
        int round = rows[&clip]++;
        bool hits = std::find(clip.hits.begin(), clip.hits.end(), std::to_string(round)) != clip.hits.end();
        Row row = clip.columns;
        // Has to come before the defaults, whose zeros would otherwise stay. With loop=1,3,2, row
        // 1 gets LoopBegin 1, LoopEnd 3 and LoopNum 2.
        if (clip.loop.size() == 3 && clip.loop[0] == std::to_string(round))
            row.insert({{"LoopBegin", "1"}, {"LoopEnd", clip.loop[1]}, {"LoopNum", clip.loop[2]}});
        row.insert(kHitColumns.begin(), kHitColumns.end());
        row["IsAtk"] = hits ? "1" : "0";
        row["name"] = clip.name;
        row["roundNum"] = std::to_string(round);
        row["PicId"] = std::to_string(cell.id);
        row["Time"] = std::to_string(clip.time);
        if (round == 0) {
            row.insert(clip.first.begin(), clip.first.end());
            // The game counts from the launching frame's corner, a projectile's x from the foot point.
            if (auto launch = launches.find(clip.name); launch != launches.end()) {
                // Take at=30,-40, a launching cell with foot point 48,120 and a clip cell with
                // 20,25. An effect gets 30 + 48 = 78 and -40 + 120 = 80, a projectile 30 - 20 = 10
                // and -40 + 120 - 25 = 55. Both replace a MoveX or MoveY given in the file.
                auto [from, arrow] = launch->second;
                row["MoveX"] = std::to_string(int(clip.at.x) + (arrow ? -cell.x : from->x));
                row["MoveY"] = std::to_string(int(clip.at.y) + from->y - (arrow ? cell.y : 0));
            }
        }
        insert(step, "actionskillinfo", row);
    }
}

Figure readFigure(Step& step, const std::string& name)
{
    Figure figure = read(step.art() / "figures" / (name + ".fig"));
    for (const std::string& file : figure.files) step.read(file);
    return figure;
}

// Only files that name atlases are packed; the others are included by them.
static void packFigures(Step& step)
{
    if (step.read(step.source).find("\nskills ") == std::string::npos) return;
    Figure sheet = readFigure(step, step.name);
    std::vector<Figure> figures;
    for (const std::string& member : sheet.members) figures.push_back(readFigure(step, member));
    // Copied first, because the sheet is moved away below when it has no members.
    auto atlases = sheet.atlases, skills = sheet.skills;
    if (figures.empty()) figures.push_back(std::move(sheet));
    FigureSheet frames(std::move(figures));

    Atlas clips("");
    frames.addClips(clips);
    if (clips.pictures.empty()) clips.add("none", 4, 4, [](cairo_t*) {});
    for (const std::string& name : skills) {
        clips.path = "image/" + name;
        clips.write(step);
    }
    // Declared outside the loop because writeRows needs the places from the last outfit's atlases.
    Atlas actions(""), attacks("");
    for (size_t i = 0; i < atlases.size(); i++) {
        actions = Atlas("image/" + atlases[i]);
        frames.addActions(actions, int(i) + 1);
        actions.write(step);
        attacks = Atlas(actions.path + "_attack");
        frames.addAttacks(attacks, int(i) + 1);
        if (!attacks.pictures.empty()) attacks.write(step);
    }
    frames.writeRows(step, actions, attacks, clips);
}
static Packing packing("figures", packFigures);
