#pragma once

#include "platform/display/Container.h"

/// All actors stand on one line, and so do the rules. They are drawn a little before and behind it.
class Lanes : public Container
{
public:
    static constexpr double kPetDown = 64; ///< px: pets hover at the shoulders, not on the heads of others
    static Point shift(const Node& actor); ///< from where it stands to where it is drawn

protected:
    void draw(Painter& painter) override;

private:
    struct Standing {
        Node* node;
        Point by;
        double lane;
        bool isFighter;
    };
    std::vector<Standing> _all, _fighters; ///< of the picture that is drawn: each is asked once for its lane
};
