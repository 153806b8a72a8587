#pragma once

#include "platform/time/Clock.h"

/// The place in a list where a reward was claimed last. The next row slides there, and players often tap on before they
/// have seen that its button leads to another window.
class ClaimedPlace
{
public:
    /// Called when the claimed row is removed.
    void free(int row) { _row = row, _time = Clock::real(); }
    /// Whether a tap on the button of this row was probably meant for the claimed one.
    bool isTapOn(int row) const { return row == _row && Clock::real() - _time < kUnseen; }

private:
    static constexpr double kUnseen = 1500; // milliseconds

    int _row = -1;
    double _time = -kUnseen;
};
