#pragma once

#include "platform/display/Clip.h"

#include <vector>

class BaseUI;

namespace newguide
{

/// What the hand points at.
struct Aim {
    Point at;
    Rect target;             ///< of a control that says what it is; else the finger lies on the point itself
    std::vector<Rect> taken; ///< buttons and words around it
    std::vector<Rect> names; ///< over people in the street; the note lies on them rather than far away
};

/// How much of them lies under the place.
double hidden(const Rect& place, const std::vector<Rect>& taken);

/// The hand that shows what to touch.
class Finger
{
public:
    explicit Finger(BaseUI& guide) : _guide(guide) {}

    void show(const std::string& strip, const Aim& aim);
    void move(const Aim& aim);      ///< at once
    void shift(double x, double y); ///< along with the target
    void beckon();                  ///< to somebody who touches something else
    void setSeen(bool isSeen);
    const Rect& covered() const { return _covered; }

private:
    void stand(const Aim& aim);

    BaseUI& _guide;
    Ref<Clip> _clip;
    std::string _strip; ///< of one that took another's place; only such a one glides
    bool _isMirrored = false;
    Point _tip; ///< where it points, or glides to
    Rect _covered;
};

} // namespace newguide
