#pragma once
#include "../Canvas.h"
#include <map>
#include <string>
#include <vector>

// Jointed figures. A figure file names bones, parts (shapes that hang on bones), poses (joint angles) and
// actions (poses with times); package/art/figures/human.fig explains the lines.
namespace figure
{

struct Bone {
    std::string name;
    int parent;
    double x, y;
    double turn; // +1: a positive angle turns clockwise, -1: the other way, so that limbs swing forward
};

struct Part {
    enum Kind { Shape, Ball, Limb, Flat, Dot, Ink } kind;
    int layer, bone;
    std::string colour;
    std::vector<std::string> when; // faces or outfits ("o2") that show it; empty: always
    std::vector<Point> points;
    std::vector<bool> corner;
    double a = 0, b = 0, length = 0;
};

using Values = std::map<std::string, double>;

struct Pose {
    Values joints;
    std::string face = "calm";
};

struct Frame {
    Pose pose;
    int time = 100;
    Pose from, before; // sweep of the blade shown in this frame
    double trail = 0, fade = 0;
    std::vector<std::string> effects; // "kind:progress:x:y:size", over the figure; "<kind…" under it
    std::map<std::string, std::string> columns;
};

struct Action {
    int number = 0;
    bool even = false; // all frames share one size (the game shows them without resizing)
    std::vector<Frame> frames;
};

// A skill effect or projectile, drawn apart from the figure that launches it.
struct Clip {
    std::string name, kind, colour = "trail";
    double size = 50;
    int frames = 4, time = 60;
    Point at{};                    // relative to the foot point of the launching frame
    std::vector<std::string> hits; // frames that hit
    std::vector<std::string> loop; // first and last frame of a part that repeats, and how often
    std::map<std::string, std::string> columns, first;
};

struct Figure {
    std::string model;
    double scale = 1;
    int outfits = 1;
    std::vector<std::string> layers;
    std::vector<Bone> bones;
    std::vector<Part> parts;
    std::map<std::string, std::vector<std::string>> colours; // one for each outfit, the last one repeats
    std::vector<std::pair<int, Point>> feet;
    std::vector<std::pair<int, double>> soft; // bones that lag behind the others: hair, capes; how far
    int blade = -1;
    Point bladeFrom{}, bladeTo{};
    std::map<std::string, Pose> poses;
    std::vector<Action> actions;
    std::vector<Clip> clips;
    std::vector<std::string> atlases; // one for each outfit; none in files that others include
    bool attacksApart = false;        // in a second atlas for each outfit, which only fights load
    std::vector<std::string> members; // figure files that share these atlases
    std::vector<std::string> skills;  // atlases of the clips, all alike
    std::vector<std::string> files;   // all files that were read
};

Pose blend(const Pose& from, const Pose& to, double share);
double joint(const Pose&, const std::string& name); // 0 when the pose does not say

Figure read(const std::string& path);
/// Splits a list such as "2,3".
std::vector<std::string> split(const std::string& text, char by);

// The foot point lies at the origin, the figure faces right.
void draw(cairo_t*, const Figure&, const Frame&, int outfit);
void drawClip(cairo_t*, const Figure&, const Clip&, double progress);

} // namespace figure
