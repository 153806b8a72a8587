/*
 * Plays a list of textures by time: advance() spends the elapsed seconds in passes, and
 * advancePass() moves _time and _current on. _starts holds the running sum of _times, so
 * findStarts() must follow a change of durations before _starts or totalTime() is read again.
 * showFrame() hands the current texture to the image.
 */
#include "platform/display/Clip.h"

static const EventType kComplete("complete");

Clip::Clip(std::vector<Ref<Texture>> frames, double fps) : Image(frames.empty() ? nullptr : frames[0].get()), _fps(fps)
{
    setFrames(std::move(frames));
}

void Clip::setFrames(std::vector<Ref<Texture>> frames, std::vector<double> times)
{
    _frames = std::move(frames);
    _times = std::move(times);
    _times.resize(_frames.size(), 1 / _fps);
    _time = 0;
    _current = 0;
    findStarts();
    showFrame();
}

void Clip::findStarts()
{
    _starts.resize(_times.size());
    double start = 0;
    for (size_t i = 0; i < _times.size(); ++i) {
        _starts[i] = start;
        start += _times[i];
    }
}

void Clip::showFrame() { setTexture(_frames.empty() ? nullptr : _frames[_current].get()); }

void Clip::stop()
{
    _playing = false;
    if (!_frames.empty()) setCurrentFrame(0);
}

void Clip::setCurrentFrame(int frame)
{
    _time = _starts.at(frame);
    _current = frame;
    showFrame();
}

void Clip::setFrameTime(int frame, double seconds)
{
    _times.at(frame) = seconds;
    findStarts();
}

void Clip::setFps(double fps)
{
    // Going from 12 to 24 fps gives a factor of 0.5. _time is scaled as well, so the clip stays at
    // the same point of the same frame.
    double factor = _fps / fps;
    _fps = fps;
    for (double& time : _times) time *= factor;
    _time *= factor;
    findStarts();
}

void Clip::advance(double seconds)
{
    // A handler of the event may drop the last reference to the clip while the loop still needs
    // it.
    Ref<Clip> keep(this);
    while (seconds > 0 && _playing && !disposed()) seconds = advancePass(seconds);
}

double Clip::advancePass(double seconds)
{
    double total = totalTime(), rest = 0;
    if (total <= 0) { // nothing to show: over at once
        _playing = _loop && !_frames.empty();
        dispatch(kComplete);
        return 0;
    }
    // A looping clip stops at the end of each pass only if somebody listens for it.
    bool heard = hasListener(kComplete), complete = false;
    int shown = _current, last = frameCount() - 1;
    if (_loop && _time >= total) _time = 0, _current = 0;
    if (_time < total) {
        _time += seconds;
        // Example: two looping frames of 0.5 s, advanced by 1.2 s from 0. Unheard, _time wraps to
        // 0.2 and frame 0 shows. With a listener the pass ends at 1.0 on frame 1, and the
        // remaining 0.2 s go to the next pass, which first rewinds.
        while (_time > _starts[_current] + _times[_current]) {
            if (_current < last) {
                ++_current;
            } else if (_loop && !heard) {
                _time -= total;
                _current = 0;
            } else {
                rest = _time - total;
                _time = total;
                break;
            }
        }
        if (_time == total) { // also when the last frame has no time of its own
            _current = last;
            complete = true;
        }
    }
    if (_current != shown) showFrame();
    if (complete && heard) dispatch(kComplete);
    return _loop ? rest : 0;
}
