#pragma once

#include "platform/display/Clip.h"

#include <vector>

class BaseUI;

namespace newguide
{

/// What the hand points at.
struct Aim {
    Point at;
    Rect target;             ///< the control; empty if the finger should lie on the point itself
    std::vector<Rect> taken; ///< buttons and texts around it
    std::vector<Rect> names; ///< names of people in the street, which the tip may cover
};

/// How much of the `taken` rectangles `place` covers, in square px.
double hidden(const Rect& place, const std::vector<Rect>& taken);

/// The hand that shows what to touch.
class Finger
{
public:
    explicit Finger(BaseUI& guide) : _guide(guide) {}

    void show(const std::string& strip, const Aim& aim);
    void move(const Aim& aim);      ///< at once
    void shift(double x, double y); ///< along with the target
    void beckon();                  ///< called when the player touches something else
    void setSeen(bool isSeen);
    const Rect& covered() const { return _covered; }

private:
    void stand(const Aim& aim);

    BaseUI& _guide;
    Ref<Clip> _clip;
    std::string _strip; ///< only set when it has replaced another one; then the hand glides to its place
    bool _isMirrored = false;
    Point _tip; ///< where it points, or where it glides to
    Rect _covered;
};

} // namespace newguide
