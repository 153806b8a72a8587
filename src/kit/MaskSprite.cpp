/*
 * Runs a countdown in whole seconds and shrinks the mask picture with each tick of its timer.
 * timedown() starts it, hold() stops and resumes it, and the end calls back and may remove the
 * sprite.
 */
#include "kit/MaskSprite.h"

#include "kit/assets/SharedAtlases.h"
#include "platform/time/Timer.h"

// Fractions are dropped: 2.9 seconds give two ticks, and 0.5 is raised to one. Nothing runs until
// timedown() or setCount().
MaskSprite::MaskSprite(const std::string& background, const std::string& mask, double seconds, bool disposeAtEnd,
                       Call callBack)
    : _mask(make<Image>(commonPicture(mask))), _timer(make<Timer>(1s, std::max(1, int(seconds)))),
      _callBack(std::move(callBack)), _disposeAtEnd(disposeAtEnd)
{
    if (!background.empty()) add(make<Image>(commonPicture(background)));
    add(_mask);
    listen(_timer.get(), "timer", this, &MaskSprite::tick);
    listen(_timer.get(), "timerComplete", this, &MaskSprite::end);
}

void MaskSprite::timedown()
{
    // Without the reset a restart would go on from the ticks already counted.
    _timer->reset();
    _timer->start();
}

void MaskSprite::hold(bool isHeld) { isHeld ? _timer->stop() : _timer->start(); }

int MaskSprite::secondsLeft() const { return _timer->repeatCount() - _timer->count(); }

// The number is only kept for count(); it doesn't change the duration, but setting it restarts the
// countdown.
void MaskSprite::setCount(int count)
{
    _count = count;
    timedown();
}

void MaskSprite::tick()
{
    if (!_mask->texture()) return;
    double height = _mask->texture()->height();
    double cut = height * _timer->count() / _timer->repeatCount();
    // Cuts from the top and moves down by as much, so the rest stays in place: after 3 of 10 ticks
    // a mask of 50 px shows its lower 35 px at y = 15.
    _mask->show({0, cut, _mask->texture()->width(), height - cut});
    _mask->setY(cut);
}

void MaskSprite::end()
{
    // Called before the removal, so the callback still finds the sprite in its parent.
    if (auto call = _callBack) call(this);
    if (_disposeAtEnd) removeFromParent(true);
}
