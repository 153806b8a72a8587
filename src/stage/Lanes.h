#pragma once

#include "platform/display/Container.h"

/// The layer of the actors. By the rules all of them stand on one line; they are drawn a little before or behind it.
class Lanes : public Container
{
public:
    static constexpr double kPetDown = 64; ///< px that pets are drawn lower, so that they hover at shoulder height
    static Point shift(const Node& actor); ///< the distance from where an actor stands to where it is drawn

protected:
    void draw(Painter& painter) override;

private:
    struct Standing {
        Node* node;
        Point by;
        double lane;
        bool isFighter;
    };
    std::vector<Standing> _all, _fighters; ///< for the current frame, so that each lane is calculated only once
};
