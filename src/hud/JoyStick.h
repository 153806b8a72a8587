#pragma once

#include "kit/BaseUI.h"

/// The on-screen stick: turns a finger into two speeds, each a share of the holder's half size.
/// Its own position is the holder's centre.
class JoyStick : public Container, public IGuideComponent
{
public:
    JoyStick(Texture* holder, Texture* stick, Texture* pressed = nullptr, bool activateImmediately = true);

    void setPosition(double x, double y) { move(x - aside().x, y - aside().y); } ///< where it is seen
    void activate();                                                             ///< takes touches on the stick itself
    void deactivate();
    void changeSkin(Texture* holder, Texture* stick); ///< and activates
    /// A touch from elsewhere on the screen drives the stick.
    void move(const Touch& touch);
    using Container::move;
    void reset();

    void guideProcess(const Touch* touch = nullptr) override {}
    void guideClear() override;

    bool touched() const { return _touched && (velocityX || velocityY); }
    /// How far from the left and the bottom edge the whole stick stays on the screen.
    double minOffsetX() const { return (_holder->width() + _stick->width()) / 2; }
    double minOffsetY() const { return (_holder->height() + _stick->height()) / 2; }

    double velocityX = 0, velocityY = 0;
    bool isAllDir = true; ///< moves sideways only; false = every way

private:
    void skin(Texture* holder, Texture* stick);
    void stickTouched(TouchEvent& event);

    Ref<Image> _holder, _stick;
    Ref<Texture> _normal, _pressed;
    Point _anchor; ///< where the finger went down: the stick's zero
    bool _touched = false;
};
