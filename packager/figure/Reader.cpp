/*
 * Builds a Figure from text, one line at a time. file cuts off comments and follows includes, line
 * picks the handler by the first word, and key turns a pose with a time into one or more frames. A
 * single Reader serves the included files too, so the current layer and action, the sets and the
 * sparks carry over between them. Lines take effect in order: bones, layers, poses and sets must
 * be there before they are used, and later lines can replace earlier ones. The swing of soft bones
 * comes last, when everything is read.
 */
#include "../Step.h"
#include "Motion.h"

#include <algorithm>
#include <array>
#include <sstream>

namespace figure
{

namespace
{

template <typename List, typename Name> int indexOf(const List& list, const Name& name)
{
    for (size_t i = 0; i < list.size(); i++)
        if (list[i] == name) return int(i);
    return -1;
}

// Throws on an unknown name, so parts, feet and child bones have to follow the bone they name.
int boneOf(const Figure& figure, const std::string& name)
{
    for (size_t i = 0; i < figure.bones.size(); i++)
        if (figure.bones[i].name == name) return int(i);
    throw std::runtime_error("unknown bone " + name);
}

struct Reader {
    Figure& figure;
    int layer = 0;
    // Null until the first action line. From then on a word that is no keyword is taken for the
    // pose of a new key. Points into figure.actions, so it has to be set anew whenever that list
    // changes.
    Action* action = nullptr;
    Pose last{}, before{}; // the last two keys of the action
    using Columns = std::map<std::string, std::string>;
    Columns firstColumns{}; // of the action's first frame
    std::map<std::string, Columns> sets{};
    Columns sparks{}; // other effects that this figure shows for its hits

    void file(const std::filesystem::path& path)
    {
        std::istringstream in(readFile(path));
        figure.files.push_back(path);
        int number = 0;
        for (std::string line; std::getline(in, line);) {
            number++;
            // Without a '#' find gives npos and the whole line stays. Colours therefore have to be
            // written without one.
            std::istringstream words(line.substr(0, line.find('#')));
            std::string word;
            if (!(words >> word)) continue;
            try {
                if (word == "include") {
                    words >> word;
                    file(path.parent_path() / (word + ".fig"));
                } else {
                    this->line(word, words);
                    // Loops that read to the end of a line leave both fail and eof set, so a
                    // failure counts only if it came before the end.
                    if (words.fail() && !words.eof()) throw std::runtime_error("a number is missing");
                }
            } catch (const std::exception& error) {
                // Each include adds its own place in front, so the message shows the path down to
                // the line that failed.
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
        // The order has to match Part::Kind, as the index is cast to it.
        static const std::array kinds{"shape", "ball", "limb", "flat", "dot", "ink"};
        if (int kind = indexOf(kinds, word); kind >= 0) return part(Part::Kind(kind), std::move(when), in);
        if (word == "model")
            in >> figure.model;
        else if (word == "skills")
            rest(in, figure.skills);
        else if (word == "atlas")
            rest(in, figure.atlases);
        else if (word == "sparks")
            for (std::string pair; in >> pair;) assign(sparks, pair);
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
            // Drops what this and the included files have put on the layer so far; parts that
            // follow go onto the same layer.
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
            // The parent has to exist already, which keeps parents ahead of children as the pose
            // function in Motion.cpp needs.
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
            // Keys copy the pose, so a new definition does not change keys already read.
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
            // stod stops at the comma or the '!', so "3,-4!" gives 3 and -4. Without a comma npos
            // + 1 wraps to 0 and the one number serves for both: "5" gives 5,5.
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
                // Replaces all that was set before it on the line, so a named pose belongs in
                // front of its changes.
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
            // A set goes to the columns of each row, even names that would go to the first row if
            // written out.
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
        // Actions 1, 2 and 50 are even, 3 and 49 are not.
        next.even = next.number < 3 || next.number > 49;
        // An action read again replaces the earlier one whole, which lets a figure change what it
        // includes.
        std::erase_if(figure.actions, [&](const Action& old) { return old.number == next.number; });
        firstColumns.clear();
        for (std::string word; in >> word;) assign(firstColumns, word);
        figure.actions.push_back(next);
        action = &figure.actions.back();
        last = before = Pose{};
    }

    bool addSet(Columns& columns, const std::string& word) const
    {
        if (word[0] != '+') return false;
        for (auto& [column, value] : named(sets, word.substr(1), "set")) columns[column] = value;
        return true;
    }

    void assign(Columns& columns, const std::string& word)
    {
        auto equals = word.find('=');
        if (equals == std::string::npos) throw std::runtime_error("no value: " + word);
        std::string name = word.substr(0, equals), value = word.substr(equals + 1);
        // Only Kf is translated: after "sparks 7=9", Kf=7 is stored as 9. The lookup happens here,
        // so sparks must stand before the sets and actions that use them.
        auto own = name == "Kf" ? sparks.find(value) : sparks.end();
        columns[name] = own == sparks.end() ? value : own->second;
    }

    void key(const std::string& name, std::istringstream& in);
};

// "POSE TIME [in=N] [trail=A] [fade=A] [fx=…] [heard=SOUND] [joint:value…] [column=value…]"
void Reader::key(const std::string& name, std::istringstream& in)
{
    Frame frame;
    std::string heard;
    frame.pose = named(figure.poses, name, "pose");
    in >> frame.time;
    int between = 1;
    for (std::string word; in >> word;) {
        if (addSet(frame.columns, word)) continue;
        // The first sign decides: "arm:20" sets a joint, while "fx=ring:0.5" is split at the '='.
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
        else if (left == "heard")
            heard = right;
        else
            assign(frame.columns, word);
    }
    bool begins = action->frames.empty();
    // The first key has nothing to move from, so it blends with itself and its sweep stays in
    // place.
    if (begins) last = before = frame.pose;
    frame.from = last;
    frame.before = before;
    Pose target = frame.pose;
    for (int i = 1; i <= between; i++) {
        Frame step = frame;
        // in=4 gives shares 0.25, 0.5, 0.75 and 1, and each of these frames lasts the full time of
        // the key. Columns and effects go to the last one, so a hit is not repeated.
        step.pose = blend(last, target, double(i) / between);
        if (i < between) step.columns.clear(), step.effects.clear();
        if (i == 1 && !heard.empty()) step.columns["HitSound"] = heard;
        // insert keeps a column that the key itself gives.
        if (i == 1 && begins) step.columns.insert(firstColumns.begin(), firstColumns.end());
        action->frames.push_back(step);
    }
    before = last;
    last = target;
}

} // namespace

std::vector<std::string> split(const std::string& text, char by)
{
    // Empty text gives no parts, and a separator at the end adds none; "2,,3" has an empty one in
    // the middle.
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, by);) parts.push_back(part);
    return parts;
}

Figure read(const std::string& path)
{
    Figure figure;
    // The colour that clips take by default; a colour line in the file replaces it.
    figure.colours["trail"] = {"9fd8ff"};
    Reader reader{figure};
    reader.file(path);
    // Done after reading, when the soft bones are final, and once per action because it adds to
    // the joints.
    for (Action& action : figure.actions) swing(figure, action);
    return figure;
}

} // namespace figure
