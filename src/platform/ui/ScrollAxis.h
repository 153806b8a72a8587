#pragma once

/// One direction of a scroller: follows the finger, glides on, and springs back from the ends. It depends only on time,
/// so it moves the same at every frame rate.
class ScrollAxis
{
public:
    double position = 0;
    double max = 0;  ///< the largest position at rest
    double view = 0; ///< the visible length

    void grab(); ///< a finger stops the movement and holds the content
    void drag(double byFinger);
    void release(double velocity);
    void throwTo(double target, double seconds);

    bool moving() const { return _mode != Mode::Rest; }
    bool thrown() const { return _mode == Mode::Throw; }
    double target() const { return _to; }
    void advance(double seconds);

private:
    enum class Mode { Rest, Glide, Throw };
    void stop() { _mode = Mode::Rest; }
    void spring(double seconds);

    Mode _mode = Mode::Rest;
    double _velocity = 0; ///< pixels a second
    double _pulled = 0;   ///< where the finger has dragged it to, without the resistance at the ends
    double _from = 0, _to = 0, _time = 0, _duration = 0;
};
