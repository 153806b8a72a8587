#pragma once

#include "platform/display/Image.h"

/// A picture with several frames that its owner steps by hand.
class MyClip : public Image
{
public:
    explicit MyClip(Texture* texture) : Image(texture) { setTouchable(false); }

    void addFrame(const Ref<Texture>& texture) { movieArr.push_back(texture); }
    void removeFrameAt(int frame) { movieArr.erase(movieArr.begin() + frame); }
    int numFrames() const { return int(movieArr.size()); }
    int currentFrame() const { return _shownFrame; }
    /// The size changes with the frame.
    void setCurrentFrame(int frame)
    {
        if (frame == _shownFrame) return;
        setTexture(movieArr.at(frame));
        _shownFrame = frame;
        refit();
    }

    std::vector<Ref<Texture>> movieArr;

private:
    int _shownFrame = 0;
};
