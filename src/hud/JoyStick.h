#pragma once

#include "kit/BaseUI.h"

/// The on-screen joystick: turns a finger's movement into two speeds from -1 to 1. Its position is the centre of the
/// holder.
class JoyStick : public Container, public IGuideComponent
{
public:
    JoyStick(Texture* holder, Texture* stick, Texture* pressed = nullptr, bool activateImmediately = true);

    void setPosition(double x, double y) { move(x - offset().x, y - offset().y); } ///< the position on the screen
    void activate();                                                               ///< lets touches move the stick
    void deactivate();
    void changeSkin(Texture* holder, Texture* stick); ///< also activates it
    /// Moves the stick with a touch that began elsewhere on the screen.
    void move(const Touch& touch);
    using Container::move;
    void reset();

    void guideProcess(const Touch* touch = nullptr) override {}
    void guideClear() override;

    bool touched() const { return _touched && (velocityX || velocityY); }
    /// The least distance from the left and the bottom edge at which the whole joystick is on the screen.
    double minOffsetX() const { return (_holder->width() + _stick->width()) / 2; }
    double minOffsetY() const { return (_holder->height() + _stick->height()) / 2; }

    double velocityX = 0, velocityY = 0;
    bool isAllDir = true; ///< true: moves only sideways; false: in all directions

private:
    void skin(Texture* holder, Texture* stick);
    void stickTouched(TouchEvent& event);

    Ref<Image> _holder, _stick;
    Ref<Texture> _normal, _pressed;
    Point _anchor; ///< where the finger went down; the stick's movement is measured from here
    bool _touched = false;
};
