#pragma once

#include "platform/base/Numbers.h"
#include "platform/base/Value.h"

#include <optional>
#include <vector>

class NewGuide;

namespace newguide
{

/// The note that says what to do.
class Tip
{
public:
    explicit Tip(NewGuide& guide) : _guide(guide) {}

    void write(const std::string& text); ///< nothing hides it
    void setSeen(bool isSeen);

    /// What belongs to the place of a row's note.
    struct Around {
        Point aside;                 ///< how far the target stands from the stage, towards the edge of the screen
        std::optional<Point> finger; ///< a narrow note slides to it
        Rect pointed;                ///< hand and target, which it never hides
        std::vector<Rect> taken;     ///< what else it leaves free, as far as there is room
    };
    void place(const Value& row, const Around& around);

private:
    NewGuide& _guide;
};

} // namespace newguide
