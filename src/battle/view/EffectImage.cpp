/*
 * Slides a picture in from the left, shakes it and slides it out again. Each phase starts the next
 * when it ends, and isComplete turns true only after the last. The pool holds the pictures by name
 * until it is emptied.
 */
#include "battle/view/EffectImage.h"

#include "platform/time/Timer.h"
#include "stage/GpuStage.h"

constexpr double kShown = -10;
constexpr int kShakes = 20;

static double outOfSight() { return GpuStage::screen().x - 500; }

void EffectImage::goInit()
{
    setX(outOfSight());
    isComplete = false;
    bool sideways = int(chance() * 3) == 0;
    tween(this, 0.2)->to(Prop::x, kShown)->onComplete([=, this] { shake(0, sideways); });
}

void EffectImage::shake(int step, bool sideways)
{
    // Even steps add and odd steps subtract the same amount, so the 20 steps cancel out and the
    // picture ends where it began.
    int sign = step % 2 == 0 ? 1 : -1;
    setY(y() + 2 * sign);
    if (sideways) setX(x() + 3 * sign);
    if (step + 1 < kShakes)
        after(this, 20ms, [=, this] { shake(step + 1, sideways); });
    else
        after(this, 10ms, [this] { leave(); });
}

void EffectImage::leave()
{
    tween(this, 0.2)->to(Prop::x, outOfSight())->onComplete([this] {
        isComplete = true;
        setVisible(false);
    });
}

ImagePool& ImagePool::getInstance()
{
    static ImagePool pool;
    return pool;
}

void ImagePool::setReusable(EffectImage* picture)
{
    // The first picture of a name stays; a later one is ignored.
    if (hasReusable(picture->name())) return;
    // With the earlier ones at rest the heights are 100, 150, 200 and so on.
    picture->setY(_pictures.empty() ? 100 : _pictures.back()->y() + 50);
    _pictures.push_back(picture);
}

EffectImage* ImagePool::getReusable(const std::string& name) const
{
    for (const auto& picture : _pictures)
        if (picture->name() == name) return picture;
    return nullptr;
}
