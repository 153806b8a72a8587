#pragma once

#include "platform/display/Image.h"
#include "platform/time/FrameClock.h"

/// A frame animation; runs only while it is on a frame clock.
/// Event: "complete" at the end of a single pass, or of each pass when looping.
class Clip : public Image, public Animated
{
public:
    /// The list may be empty: then the clip has no size and completes at its first advance.
    explicit Clip(std::vector<Ref<Texture>> frames, double fps = 12);

    void play() { _playing = true; }
    void pause() { _playing = false; }
    void stop(); ///< rewinds
    /// Also false when a clip that doesn't loop has ended.
    bool playing() const { return _playing && (_loop || _time < totalTime()); }
    bool loop() const { return _loop; }
    void setLoop(bool loop) { _loop = loop; }
    int frameCount() const { return int(_frames.size()); }
    int currentFrame() const { return _current; } ///< from 0
    virtual void setCurrentFrame(int frame);
    double frameTime(int frame) const { return _times.at(frame); } ///< seconds
    void setFrameTime(int frame, double seconds);
    double currentTime() const { return _time; } ///< seconds of the running pass
    double totalTime() const { return _starts.empty() ? 0 : _starts.back() + _times.back(); }
    double fps() const { return _fps; }
    virtual void setFps(double fps); ///< scales all durations
    /// Starts again with other frames; the clip keeps its size.
    /// `times` are the durations of the frames in seconds; missing ones follow from the frame rate.
    void setFrames(std::vector<Ref<Texture>> frames, std::vector<double> times = {});

    void advance(double seconds) override;

protected:
    void findStarts();
    void showFrame();

    std::vector<Ref<Texture>> _frames;
    std::vector<double> _times;
    double _fps, _time = 0;
    int _current = 0;
    bool _playing = true, _loop = true;

private:
    /// Advances by one pass at most; returns the seconds that are left.
    double advancePass(double seconds);

    std::vector<double> _starts;
};
