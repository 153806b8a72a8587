#pragma once

#include "platform/display/Container.h"

class ClipMini;
struct RoadElement;

/// The picture of a coin, bomb, wall or missile on its way past the hero.
class ParkourElement : public Container
{
public:
    static Ref<ParkourElement> getElement(RoadElement* element);
    /// Goes where the road has its element; false once that has gone or exploded.
    bool follow();
    void recycle(); ///< off the screen, for a later one
    void reset();

private:
    void show(const std::string& picture);
    void bomMovie(); ///< explodes, then goes

    Ref<RoadElement> _element;
    Ref<ClipMini> _clip;
    std::string _picture;
    bool _isIdle = false;
};
