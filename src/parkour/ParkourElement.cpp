#include "parkour/ParkourElement.h"

#include "platform/base/Pool.h"
#include "stage/actors/ClipMini.h"

ParkourElementResource& ParkourElementResource::getInstance()
{
    static Ref<ParkourElementResource> instance = make<ParkourElementResource>();
    return *instance;
}

Ref<ParkourElement> ParkourElement::getElement(const Value& row)
{
    Ref<ParkourElement> element = Pool<ParkourElement>::take();
    element->_isIdle = false;
    element->elementData = row;
    element->show(row["Pic"].toText());
    element->move(row["X"].toReal(), row["Y"].toReal());
    return element;
}

void ParkourElement::show(const std::string& picture)
{
    const Frames& frames = ParkourElementResource::getInstance().getMovieByName(picture);
    if (!_clip) {
        _clip = make<ClipMini>(frames);
        add(_clip);
    } else if (picture != _picture) {
        _clip->replaceTextures(frames);
        _clip->refit();
    }
    _picture = picture;
    gameClock().add(_clip);
}

void ParkourElement::recycle()
{
    if (std::exchange(_isIdle, true)) return;
    Ref<ParkourElement> keep(this);
    removeFromParent();
    Pool<ParkourElement>::give(this);
}

void ParkourElement::reset()
{
    gameClock().remove(_clip.get());
    while (count() > 1) childAt(count() - 1)->removeFromParent(true); // an explosion that was cut off
    _clip->setVisible(true);
    isHit = false;
    elementData = {};
}

void ParkourElement::bomMovie()
{
    _clip->setVisible(false);
    playClip(this, ParkourElementResource::getInstance().getMovieByName("flyBang"), {},
             {.pivot = ClipStyle::Own, .onEnd = [this] { recycle(); }});
}

Rect ParkourElement::hitBox() const
{
    double w = _clip->width(), h = _clip->height();
    if (kind() != Wall) return {x(), y(), w, h};
    int half = int(w / 2), low = int(h / 2);
    return {x() + half, y() + low, double(half), double(low)};
}
