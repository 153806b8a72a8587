#include "windows/goals/newguide/Finger.h"

#include "kit/assets/PlayClip.h"
#include "kit/BaseUI.h"
#include "platform/time/Tween.h"
#include "stage/GpuStage.h"

#include <array>
#include <cmath>

namespace newguide
{

double hidden(const Rect& place, const std::vector<Rect>& taken)
{
    double area = 0;
    for (const Rect& other : taken) {
        Rect part = place.intersection(other);
        area += part.width * part.height;
    }
    return area;
}

/// Places the hand so that its tip touches the edge of the target. Takes the side where the hand covers least; the
/// lower side, where most controls have their name, only if it is better than all others. Without a target rectangle
/// the hand lies on the point itself.
void Finger::stand(const Aim& aim)
{
    constexpr double kOnto = 1, kOutside = 10;
    // The hand relative to its tip when it points upwards, without the part that lies on the target.
    constexpr Rect kHand{-14, kOnto, 46, 65}, kMirrored{-32, kOnto, 46, 65};
    const Rect& target = aim.target;
    const Point middle{target.x + target.width / 2, target.y + target.height / 2};
    const Point edges[] = {{middle.x, target.bottom() - kOnto},
                           {target.x + kOnto, middle.y},
                           {middle.x, target.y + kOnto},
                           {target.right() - kOnto, middle.y}};
    double least = -1;
    for (int side : target.empty() ? std::array{0, 3, 2, 1} : std::array{3, 1, 2, 0}) {
        Point tip = target.empty() ? aim.at : edges[side];
        Rect hand = _isMirrored ? kMirrored : kHand;
        for (int quarter = 0; quarter < side; ++quarter) hand = {-hand.bottom(), hand.x, hand.height, hand.width};
        hand = {hand.x + tip.x, hand.y + tip.y, hand.width, hand.height};
        double outside = hand.width * hand.height - hidden(hand, {GpuStage::screen()});
        double cost = kOutside * outside + hidden(hand, aim.taken) + hidden(hand, aim.names);
        if (least >= 0 && cost >= least) continue;
        least = cost;
        _tip = tip;
        _covered = hand;
        _clip->setRotation(side * M_PI / 2);
    }
    constexpr double kWholeButton = 2500, kSeeThrough = 0.7;
    _clip->setAlpha(hidden(_covered, aim.taken) > kWholeButton ? kSeeThrough : 1);
}

void Finger::show(const std::string& strip, const Aim& aim)
{
    if (!_clip || strip != _strip) {
        Point from = _clip ? Point{_clip->x(), _clip->y()} : aim.at;
        if (_clip) {
            _clip->removeFromParent(true);
            _strip = strip;
        }
        Frames frames = _guide.selectResArrByName(strip);
        _clip = make<Clip>(frames, std::max<double>(frames.size(), 1));
        _clip->setName("guideFinger");
        _clip->setTouchable(false);
        playClip(&_guide, _clip, from, {.fps = 0, .pivot = ClipStyle::Own, .loop = true});
        // The tip of the finger is above and beside the middle of its picture.
        _isMirrored = strip == "fingerLeft";
        _clip->setPivot(_clip->width() * (_isMirrored ? 0.64 : 0.36), _clip->height() * 0.3);
    }
    _guide.add(_clip);
    stand(aim);
    _clip->setVisible(true);
    Tween::stopAll(_clip.get());
    if (_strip.empty())
        _clip->move(_tip.x, _tip.y);
    else
        tween(_clip.get(), 0.5)->to(Prop::x, _tip.x)->to(Prop::y, _tip.y);
}

void Finger::move(const Aim& aim)
{
    if (!_clip) return;
    Tween::stopAll(_clip.get());
    stand(aim);
    _clip->move(_tip.x, _tip.y);
}

void Finger::shift(double x, double y)
{
    if (!_clip) return;
    Tween::stopAll(_clip.get());
    _covered.x += x, _covered.y += y;
    _tip = {_tip.x + x, _tip.y + y};
    _clip->move(_tip.x, _tip.y);
}

/// Moves back and taps again.
void Finger::beckon()
{
    constexpr double kBack = 24, kSeconds = 0.4;
    if (!_clip || !_clip->visible()) return;
    Tween::stopAll(_clip.get());
    double turned = _clip->rotation();
    _clip->move(_tip.x - std::sin(turned) * kBack, _tip.y + std::cos(turned) * kBack);
    tween(_clip.get(), kSeconds, easeOutBounce)->to(Prop::x, _tip.x)->to(Prop::y, _tip.y);
}

void Finger::setSeen(bool isSeen)
{
    if (_clip) _clip->setVisible(isSeen);
}

} // namespace newguide
