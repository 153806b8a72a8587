#pragma once

#include "platform/display/Clip.h"

class BaseUI;

namespace newguide
{

/// The hand that shows what to touch.
class Finger
{
public:
    explicit Finger(BaseUI& guide) : _guide(guide) {}

    void show(const std::string& strip, Point place);
    void hide();
    static Point fitted(Point place);      ///< where it has room below, if that is near
    void move(Point place);                ///< at once
    void follow(Point place, bool isSeen); ///< the target has moved
    Rect covered(Point place) const;       ///< by the hand there

private:
    void turn(Point place);

    BaseUI& _guide;
    Ref<Clip> _clip;
    std::string _strip; ///< of one that took another's place; only such a one glides
    bool _isMirrored = false;
};

} // namespace newguide
