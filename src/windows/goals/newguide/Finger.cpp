#include "windows/goals/newguide/Finger.h"

#include "kit/assets/PlayClip.h"
#include "kit/BaseUI.h"
#include "platform/time/Tween.h"
#include "stage/GpuStage.h"

#include <algorithm>

namespace newguide
{

// Of the hand, from the finger's tip.
constexpr double kAbove = 31, kBelow = 71, kBeside = 31, kMirrored = 45, kWidth = 76;

static bool comesFromAbove(Point place) { return place.y + kBelow > GpuStage::screen().bottom(); }

/// The hand would cover what a button costs, so it rather touches the button a little higher.
Point Finger::fitted(Point place)
{
    constexpr double kLift = 10;
    double lowest = GpuStage::screen().bottom() - kBelow;
    return {place.x, place.y <= lowest + kLift ? std::min(place.y, lowest) : place.y};
}

Rect Finger::covered(Point place) const
{
    return {place.x - (_isMirrored ? kMirrored : kBeside), place.y - (comesFromAbove(place) ? kBelow : kAbove), kWidth,
            kAbove + kBelow};
}

/// Where there is no room below.
void Finger::turn(Point place) { _clip->setScaleY(comesFromAbove(place) ? -1 : 1); }

void Finger::show(const std::string& strip, Point place)
{
    if (!_clip || strip != _strip) {
        Point from = _clip ? Point{_clip->x(), _clip->y()} : place;
        if (_clip) {
            _clip->removeFromParent(true);
            _strip = strip;
        }
        Frames frames = _guide.selectResArrByName(strip);
        _clip = make<Clip>(frames, std::max<double>(frames.size(), 1));
        _clip->setName("guideFinger");
        _clip->setTouchable(false);
        playClip(&_guide, _clip, from, {.fps = 0, .pivot = ClipStyle::Own, .loop = true});
        // The tip of the finger lies above and beside the middle of its picture.
        _isMirrored = strip == "fingerLeft";
        _clip->setPivot(_clip->width() * (_isMirrored ? 0.64 : 0.36), _clip->height() * 0.3);
    }
    _guide.add(_clip);
    turn(place);
    _clip->setVisible(true);
    Tween::stopAll(_clip.get());
    if (_strip.empty())
        move(place);
    else
        tween(_clip.get(), 0.5)->to(Prop::x, place.x)->to(Prop::y, place.y);
}

void Finger::hide()
{
    if (_clip) _clip->setVisible(false);
}

void Finger::move(Point place)
{
    if (_clip) _clip->move(place.x, place.y);
}

void Finger::follow(Point place, bool isSeen)
{
    if (!_clip) return;
    Tween::stopAll(_clip.get());
    move(place);
    turn(place);
    _clip->setVisible(isSeen);
}

} // namespace newguide
