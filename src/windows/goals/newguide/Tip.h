#pragma once

#include "platform/base/Numbers.h"
#include "platform/base/Value.h"

#include <optional>
#include <vector>

class NewGuide;

namespace newguide
{

/// The tip that says what to do.
class Tip
{
public:
    explicit Tip(NewGuide& guide) : _guide(guide) {}

    void write(const std::string& text); ///< an empty text hides it
    void setSeen(bool isSeen);

    /// What the place of the tip depends on.
    struct Around {
        Point offset;                ///< how far the target is moved towards the edge of the screen
        std::optional<Point> finger; ///< place of the finger; a narrow tip moves towards it
        Rect pointed;                ///< finger and target, which the tip never covers
        std::vector<Rect> taken;     ///< what else it avoids if there is room
    };
    void place(const Value& row, const Around& around);

private:
    NewGuide& _guide;
};

} // namespace newguide
