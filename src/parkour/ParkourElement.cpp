/*
 * Shows one road element as a pooled picture. getElement takes a picture from the pool and binds
 * it to the element, follow copies the element's place in each frame, and an element that is gone
 * or exploded ends the binding. An explosion plays inside the same container before that returns
 * to the pool.
 */
#include "parkour/ParkourElement.h"

#include "parkour/ParkourElementResource.h"
#include "parkour/ParkourRoad.h"
#include "platform/base/Pool.h"
#include "stage/actors/ClipMini.h"

Ref<ParkourElement> ParkourElement::getElement(RoadElement* element)
{
    Ref<ParkourElement> picture = Pool<ParkourElement>::take();
    picture->_isIdle = false;
    picture->_element = element;
    picture->show(element->elementData["Pic"].toText());
    picture->follow();
    return picture;
}

bool ParkourElement::follow()
{
    if (_element->state == RoadElement::Gone) return recycle(), false;
    if (_element->state == RoadElement::Exploded) return bomMovie(), false;
    move(_element->place.x, _element->place.y);
    return true;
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
    // The flag lets only the first call through: closing the view can recycle a picture whose
    // explosion would recycle it again at its end. A second entry in the pool would hand one
    // picture to two elements.
    if (std::exchange(_isIdle, true)) return;
    Ref<ParkourElement> keep(this);
    removeFromParent();
    Pool<ParkourElement>::give(this);
}

void ParkourElement::reset()
{
    // Undoes what show and bomMovie did. Child 0 is the element's own clip, so only the children
    // above it are removed.
    gameClock().remove(_clip.get());
    while (count() > 1) childAt(count() - 1)->removeFromParent(true); // an explosion that hasn't ended
    _clip->setVisible(true);
    _element = nullptr;
}

void ParkourElement::bomMovie()
{
    _clip->setVisible(false);
    playClip(this, ParkourElementResource::getInstance().getMovieByName("flyBang"), {},
             {.pivot = ClipStyle::Own, .onEnd = [this] { recycle(); }});
}
