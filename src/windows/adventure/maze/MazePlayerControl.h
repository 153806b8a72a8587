#pragma once

#include "platform/display/Image.h"

class BaseUI;

/// The player's head on the board, with an arrow for each direction in which he can go.
class MazePlayerControl : public Container
{
public:
    enum Way { Left, Right, Up, Down };
    using Go = std::function<void(Way way)>;

    MazePlayerControl(const BaseUI* window, double cell, Go go);

    /// Moves to another place, at once if `travels` is false. The arrows disappear and come back for the directions in
    /// `ways` (one bit each).
    void moveTo(Point place, bool travels, unsigned ways, std::function<void()> arrived);
    bool isMoving() const { return !touchable(); }

private:
    void arrive(unsigned ways, const std::function<void()>& arrived);
    void pulse(double seconds);

    const double _cell;
    Ref<Image> _head;
    Ref<Image> _arrows[4];
    int _journey = 0; ///< number of the current move; a new move replaces the one before
    double _phase = 0;
};
