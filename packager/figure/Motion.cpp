/*
 * Works out where bones stand and how soft ones lag. pose turns joint values into one matrix for
 * each bone, with a joint that is not named counting as 0, and blend mixes two poses. swing calls
 * pose for the frames of an action, then adds its angles to their joints.
 */
#include "Motion.h"

#include <algorithm>
#include <cmath>

namespace figure
{

Matrices pose(const Figure& figure, const Pose& pose)
{
    Matrices result;
    // A parent must come before its children in the list, because its finished matrix is
    // multiplied in here.
    for (auto& bone : figure.bones) {
        cairo_matrix_t own;
        cairo_matrix_init_translate(&own, bone.x + joint(pose, bone.name + ".x"),
                                    bone.y + joint(pose, bone.name + ".y"));
        cairo_matrix_rotate(&own, bone.turn * joint(pose, bone.name) * M_PI / 180);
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
    // y grows downwards, so the largest y is the lowest foot. With that at 80 and up at 10, the
    // shift is -90 and the foot ends 10 units above the ground, before scaling.
    cairo_matrix_translate(&place, joint(pose, "x"), -joint(pose, "up") - (figure.feet.empty() ? 0 : lowest));
    for (auto& matrix : result) cairo_matrix_multiply(&matrix, &matrix, &place);
    return result;
}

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
    // Any value but 0 mirrors the figure, so flip can't be blended and switches at the halfway
    // point.
    if (joint(to, "flip") != joint(from, "flip")) pose.joints["flip"] = joint(t < 0.5 ? from : to, "flip");
    return pose;
}

double joint(const Pose& pose, const std::string& name)
{
    auto found = pose.joints.find(name);
    return found == pose.joints.end() ? 0 : found->second;
}

// Hair and cloth follow late, swing past and come to rest: a weak spring that is pulled when its root moves.
void swing(const Figure& figure, Action& action)
{
    constexpr double kPull = 2.2, kSpring = 0.55, kLoss = 0.5, kWidest = 50;
    constexpr double kStep = 5; // degrees: smaller differences are not worth a picture
    std::vector<Matrices> places;
    // Taken before any angle is added, so one soft bone's swing does not pull another.
    for (const Frame& frame : action.frames) places.push_back(pose(figure, frame.pose));
    for (auto [bone, reach] : figure.soft) {
        double angle = 0, speed = 0;
        for (int turn = action.even ? 0 : 1; turn < 2; turn++) // a loop begins as it ends, so it needs a second pass
            for (size_t i = 0; i < action.frames.size(); i++) {
                Frame& frame = action.frames[i];
                const auto &here = places[i][bone], &last = places[i ? i - 1 : turn ? 0 : places.size() - 1][bone];
                auto way = frame.columns.find("MoveX");
                double across = here.x0 - last.x0 + (way == frame.columns.end() ? 0 : std::stod(way->second));
                // Moving 5 units across in a 60 ms frame pulls by 11, which from rest gives speed
                // and angle 6.05, and with reach 1 a turn of 5 degrees. Upward movement does not
                // count.
                double pull = (across + std::max(here.y0 - last.y0, 0.)) * kPull * 60 / std::max(frame.time, 30);
                speed = speed * kLoss + (std::clamp(pull, -kWidest, kWidest) - angle) * kSpring;
                angle += speed;
                // The first pass of a loop only builds up angle and speed.
                if (turn) frame.pose.joints[figure.bones[bone].name] += std::round(angle * reach / kStep) * kStep;
            }
    }
}

} // namespace figure
