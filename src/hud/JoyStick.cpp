/*
 * Moves a stick inside a holder and derives two speeds from where the stick ends up. Touches reach
 * move() either from the stick's own listener, once activate() has been called, or directly from
 * outside. The end of a touch and guideClear() both lead to reset(), which centres the stick and
 * sets the speeds to 0.
 */
#include "hud/JoyStick.h"

#include "battle/Battle.h"
#include "data/Game.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "stage/actors/HeroClip.h"

JoyStick::JoyStick(Texture* holder, Texture* stick, Texture* pressed, bool activateImmediately) : _pressed(pressed)
{
    if (!holder || !stick) throw std::invalid_argument("a joystick needs a holder and a stick");
    skin(holder, stick);
    if (activateImmediately) activate();
}

void JoyStick::skin(Texture* holder, Texture* stick)
{
    removeAll(true);
    _normal = stick;
    _holder = make<Image>(holder);
    _holder->setTouchable(false);
    _stick = make<Image>(stick);
    _stick->setPivot(_stick->width() / 2, _stick->height() / 2);
    add(_holder);
    add(_stick);
    setPivot(_holder->width() / 2, _holder->height() / 2);
    reset();
}

void JoyStick::changeSkin(Texture* holder, Texture* stick)
{
    skin(holder, stick);
    activate();
}

// The listener hangs on the stick image, which skin() replaces, so changeSkin() has to activate
// anew.
void JoyStick::activate() { listen(_stick.get(), TouchEvent::kType, this, &JoyStick::stickTouched); }

void JoyStick::deactivate()
{
    unlisten(_stick.get(), TouchEvent::kType, this);
    reset();
}

void JoyStick::reset()
{
    _stick->move(pivotX(), pivotY());
    _stick->setTexture(_normal);
    _touched = false;
    velocityX = velocityY = 0;
}

void JoyStick::stickTouched(TouchEvent& event)
{
    const Touch* touch = event.touch(_stick);
    if (!touch) return;
    // Listeners of the joystick get the touch before the stick moves.
    TouchEvent forwarded(event.touches);
    dispatch(forwarded);
    event.stop();
    move(*touch);
}

void JoyStick::move(const Touch& touch)
{
    _touched = true;
    if (touch.phase == TouchPhase::Ended) return reset();
    if (touch.phase == TouchPhase::Began) {
        _anchor = touch.point;
        // Without a pressed picture the normal one stays; reset() puts it back in either case.
        if (_pressed) _stick->setTexture(_pressed);
    }
    if (touch.phase != TouchPhase::Stationary) {
        double dx = touch.point.x - _anchor.x, dy = isAllDir ? 0 : touch.point.y - _anchor.y;
        double distance = std::hypot(dx, dy), reach = _holder->width() / 2;
        // Beyond the holder's radius the way is shortened but keeps its direction: 80 with a reach
        // of 40 is halved.
        double share = distance > reach ? reach / distance : 1;
        _stick->move(pivotX() + dx * share, pivotY() + dy * share);
    }
    // Measured from the stick and not from the finger, so the limit above applies here too: 20 of
    // 40 gives 0.5.
    velocityX = (_stick->x() - pivotX()) / (_holder->width() / 2);
    velocityY = (_stick->y() - pivotY()) / (_holder->height() / 2);
}

void JoyStick::guideClear()
{
    reset();
    if (Common::mainUIWin) Common::mainUIWin->jobs->input.stop();
    // The hero's current order is replaced as well, because centring the stick doesn't change it.
    if (Common::battleWin && Common::battleWin->_myHero) Common::battleWin->_myHero->_order = Order::Wait;
}
