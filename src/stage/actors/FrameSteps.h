#pragma once

#include "stage/actors/ActionRows.h"

/// Steps through the rows of an action or effect. Each row lasts for its time; marked ranges are repeated.
struct FrameSteps {
    int _currentFrame = 0;
    int _preFrame = -1; ///< equals the current frame once the last one has lasted its time
    int _passTime = 0;  ///< ms gathered towards the end of the current frame
    int _repeatStartFrame = 0, _repeatEndFrame = 0, _repeatNum = 0;

    bool atRest() const { return _preFrame == _currentFrame; }
    bool repeating() const { return _repeatStartFrame > 0; }

    void clearRepeat() { _repeatStartFrame = _repeatEndFrame = _repeatNum = 0; }

    /// Begins a range that is repeated, if this row marks one.
    void findRepeat(const ActionRow& row)
    {
        if (row.loopBegin <= 0 || _repeatStartFrame == _currentFrame) return;
        _repeatStartFrame = _currentFrame;
        _repeatEndFrame = row.loopEnd;
        _repeatNum = row.loopNum;
    }

    /// Goes on by one frame at most, however much time has passed. The rest of the time counts for the next call.
    bool next(const ActionRows& rows)
    {
        int time = rows[_currentFrame].time;
        if (_passTime <= time) return false;
        _preFrame = _currentFrame;
        _passTime -= time;
        if (_currentFrame + 1 < int(rows.size())) ++_currentFrame;
        return true;
    }

    /// At the end of a range: goes back to its first frame if repetitions are left. True if it went back.
    bool repeat(int endedFrame)
    {
        if (!repeating() || _repeatEndFrame != endedFrame) return false;
        if (_repeatNum <= 0) {
            clearRepeat();
            return false;
        }
        --_repeatNum;
        _currentFrame = _repeatStartFrame;
        _preFrame = -1; // a range may have only one frame
        return true;
    }
};
