#pragma once

#include "platform/display/Clip.h"

/// A frame animation whose frames may be exchanged one by one. There is always at least one.
class ClipMini : public Clip
{
public:
    explicit ClipMini(std::vector<Ref<Texture>> textures, double fps = 12);

    /// Starts again with other frames: playing, in a loop, and each frame as long as the frame rate says.
    void replaceTextures(std::vector<Ref<Texture>> textures, double fps = 12);

    /// A duration below 0 stands for that of the frame rate.
    void addFrame(const Ref<Texture>& texture, double seconds = -1) { addFrameAt(numFrames(), texture, seconds); }
    void addFrameAt(int frame, const Ref<Texture>& texture, double seconds = -1);
    /// The number of the shown frame stays.
    void removeFrameAt(int frame);
    Texture* getFrameTexture(int frame) const;
    void setFrameTexture(int frame, const Ref<Texture>& texture);
    double getFrameDuration(int frame) const;
    void setFrameDuration(int frame, double seconds);

    int numFrames() const { return frameCount(); }
    bool isComplete() const { return !loop() && currentTime() >= totalTime(); }
    void setCurrentFrame(int frame) override;
    void setFps(double fps) override;

private:
    void checkFrame(int frame) const;
};
