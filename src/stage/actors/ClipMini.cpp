/*
 * Guards a frame animation so that it keeps at least one frame and a positive frame rate. Methods
 * that take a frame number check it first and throw before anything changes. Those that insert or
 * remove frames edit _frames and _times together, then call findStarts() to bring the start times
 * in line.
 */
#include "stage/actors/ClipMini.h"

#include <fmt/format.h>
#include <stdexcept>

static std::vector<Ref<Texture>> checked(std::vector<Ref<Texture>> textures, double fps)
{
    if (textures.empty()) throw std::invalid_argument("空的材质数组");
    // Written as a negation so that NaN is refused too; fps <= 0 would let it through.
    if (!(fps > 0)) throw std::invalid_argument(fmt::format("无效的FPS: {}", fps));
    return textures;
}

ClipMini::ClipMini(std::vector<Ref<Texture>> textures, double fps) : Clip(checked(std::move(textures), fps), fps) {}

void ClipMini::replaceTextures(std::vector<Ref<Texture>> textures, double fps)
{
    // The check comes before the first assignment, so a refused call leaves the old animation as
    // it was.
    textures = checked(std::move(textures), fps);
    _fps = fps;
    _loop = _playing = true;
    setFrames(std::move(textures));
}

void ClipMini::checkFrame(int frame) const
{
    if (frame < 0 || frame >= numFrames()) throw std::out_of_range("无效的帧索引");
}

void ClipMini::addFrameAt(int frame, const Ref<Texture>& texture, double seconds)
{
    // The number just past the end is allowed and appends: with 4 frames, 4 is valid and 5 throws.
    if (frame != numFrames()) checkFrame(frame);
    _frames.insert(_frames.begin() + frame, texture);
    _times.insert(_times.begin() + frame, seconds < 0 ? 1 / _fps : seconds);
    findStarts();
}

void ClipMini::removeFrameAt(int frame)
{
    checkFrame(frame);
    if (numFrames() == 1) throw std::logic_error("ClipMini显示对象的材质不能为空");
    _frames.erase(_frames.begin() + frame);
    _times.erase(_times.begin() + frame);
    // If the last frame was showing, the index would point past the end: of 4 frames with number 3
    // shown, number 2 is shown next.
    _current = std::min(_current, numFrames() - 1);
    findStarts();
}

Texture* ClipMini::getFrameTexture(int frame) const
{
    checkFrame(frame);
    return _frames[frame];
}

void ClipMini::setFrameTexture(int frame, const Ref<Texture>& texture)
{
    checkFrame(frame);
    _frames[frame] = texture;
    // The picture on display changes only through showFrame(), so replacing the shown frame has to
    // call it.
    if (frame == currentFrame()) showFrame();
}

double ClipMini::getFrameDuration(int frame) const
{
    checkFrame(frame);
    return frameTime(frame);
}

void ClipMini::setFrameDuration(int frame, double seconds)
{
    checkFrame(frame);
    setFrameTime(frame, seconds);
}

void ClipMini::setCurrentFrame(int frame)
{
    checkFrame(frame);
    Clip::setCurrentFrame(frame);
}

void ClipMini::setFps(double fps)
{
    if (!(fps > 0)) throw std::invalid_argument(fmt::format("无效的FPS: {}", fps));
    Clip::setFps(fps);
}
