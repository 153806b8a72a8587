#pragma once

#include "platform/display/Container.h"

class ClipMini;
struct RoadElement;

/// The picture of a coin, bomb, wall or missile on its way past the hero.
class ParkourElement : public Container
{
public:
    static Ref<ParkourElement> getElement(RoadElement* element);
    /// Moves to its element's place on the road. False if the element has gone or exploded.
    bool follow();
    void recycle(); ///< takes it off the screen, for later use
    void reset();

private:
    void show(const std::string& picture);
    void bomMovie(); ///< explodes, then is recycled

    Ref<RoadElement> _element;
    Ref<ClipMini> _clip;
    std::string _picture;
    bool _isIdle = false;
};
