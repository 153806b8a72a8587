/*
 * Gives buttons and tabs their skins, looped animation, red dot, sound and key presses. An
 * animation from a window's strip starts at once, a named effect in a callback; both go through
 * clearLoopMovie() first, so a button has one loop at a time. setEnabled() and the two setDef
 * methods change the skins separately: the first remembers its swap in `_isSwapped`, the others
 * share `_isDefColor`.
 */
#include "kit/MyButton.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "data/Common.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/SoundAction.h"

constexpr unsigned kNormal = 0xFFFFFF, kGrey = 0x777777;

void RedDot::show(Control* button)
{
    // The picture is made by the first call that finds the town's atlas. Before that a call shows
    // nothing, and a later one tries again.
    if (!_image && Common::cityWin && Common::cityWin->_bigTexture) {
        _image = make<Image>(Common::cityWin->selectResByName("redDot"));
        _image->setPivot(int(_image->width()) / 2, int(_image->height()) / 2);
        double half = button->width() / 2;
        // On a button 100 wide, x is 50 + 0.8 * 50 = 90.
        _image->move(half + 0.8 * half, 0.8 * _image->pivotY());
        button->add(_image);
    }
    if (_image) _image->setVisible(true);
}

void RedDot::hide()
{
    if (_image) _image->setVisible(false);
}

MyButton::MyButton(std::string sound) : _sound(std::move(sound))
{
    listen(this, "keyDown", this, &MyButton::keyPressed);
    listen(this, "keyUp", this, &MyButton::keyPressed);
}

void MyButton::onDispose()
{
    clearLoopMovie();
    // A name is loaded once, when it enters the set, so it is released once here.
    for (const std::string& effect : std::exchange(_effects, {})) EffectTexture::clearRes(effect);
    Button::onDispose();
}

void MyButton::handle(Event& event)
{
    static const EventType kTouch(TouchEvent::kType);
    Button::handle(event);
    if (event.type == kTouch && !_sound.empty() && static_cast<TouchEvent&>(event).touch(this, TouchPhase::Began))
        SoundAction::playSound(_sound);
}

void MyButton::keyPressed(KeyEvent& event)
{
    static const EventType kUp("keyUp");
    if (!keyCode || event.code != keyCode) return;
    // The release comes before the checks below, so a key let go while a scene loads doesn't stay
    // pressed.
    if (event.type == kUp) {
        isTouch = false;
        return;
    }
    if (Common::gameMain && Common::gameMain->isSceneLoading()) return;
    JoyStick* stick = Common::mainUIWin ? Common::mainUIWin->_joystick.get() : nullptr;
    // Outside a battle this is true. In a battle, either the battle itself or a touchable joystick
    // must allow the press.
    bool mayAct = !Common::battleWin || Common::battleWin->isAllowAction();
    if (mayAct || (stick && stick->touchable())) isTouch = true;
}

void MyButton::loop(Clip* clip, bool behind)
{
    _loopMovie = clip;
    clip->setTouchable(false);
    // One round takes a second whatever the length: 12 frames run at 12 fps. An empty clip still
    // gets 1.
    clip->setFps(std::max(clip->frameCount(), 1));
    playClip(this, clip, {double(int(width() / 2)), double(int(height() / 2))}, {.loop = true});
    if (behind) setIndex(clip, 0);
}

void MyButton::setLoopMovie(const std::string& strip, const BaseUI* window)
{
    if (!window || strip.empty()) return;
    clearLoopMovie();
    loop(make<Clip>(window->selectResArrByName(strip)), false);
}

void MyButton::setMovCommon(const std::string& effectName)
{
    if (effectName.empty()) return;
    clearLoopMovie();
    // The counter is captured after clearLoopMovie() has raised it. A later change of the loop
    // raises it again, and this effect is then disposed on arrival instead of replacing the newer
    // one.
    EffectMovie::buildEffectByName(this, effectName, [this, request = _loopRequest](Ref<EffectMovie> movie) {
        // The effect is shown again and again, so it stays loaded as long as the button exists.
        if (_effects.insert(movie->effectName).second) EffectTexture::getTextureMovie(movie->effectName);
        if (request == _loopRequest)
            loop(movie, true);
        else
            movie->dispose();
    });
}

void MyButton::clearLoopMovie()
{
    ++_loopRequest; // ignores an effect that is still loading
    if (_loopMovie) std::exchange(_loopMovie, nullptr)->dispose();
}

void MyButton::showTip()
{
    _dot.show(this);
    _tipIsHide = true;
}

void MyButton::hideTip()
{
    _dot.hide();
    _tipIsHide = false;
}

void MyButton::swapSkins()
{
    Ref<Node> normal = defaultSkin(), down = downSkin();
    if (!down) return;
    setDefaultSkin(down);
    setDownSkin(normal);
}

void MyButton::setEnabled(bool enabled)
{
    // Without this, a second setEnabled(false) would swap the skins back.
    if (enabled == isEnabled()) return;
    Button::setEnabled(enabled);
    // Enabling swaps back only what was swapped. The flag is needed because a disabled skin may be
    // set between the two calls.
    if (enabled ? !_isSwapped : disabledSkin() != nullptr) return;
    _isSwapped = !enabled;
    swapSkins();
}

void MyButton::setDefColor(bool normal)
{
    if (normal == _isDefColor) return;
    _isDefColor = normal;
    if (auto* picture = dynamic_cast<Image*>(defaultSkin())) picture->setColor(normal ? kNormal : kGrey);
}

void MyButton::setDefFlag(bool normal)
{
    if (normal == _isDefColor) return;
    _isDefColor = normal;
    if (!normal) {
        // The normal skin waits in the disabled slot until the button is unlocked.
        setDisabledSkin(defaultSkin());
        setDefaultSkin(downSkin());
    } else {
        setDefaultSkin(disabledSkin());
    }
}

void MyButton::guideProcess(const Touch* touch)
{
    // A touch outside the button is ignored; otherwise the nearest window above it in the tree is
    // told.
    if (!touch || !parent() || !bounds(nullptr).contains(touch->point)) return;
    for (Node* node = parent(); node; node = node->parent())
        if (auto* window = dynamic_cast<BaseUI*>(node)) return window->guideTouched(*this, *touch);
}

void MyToggleButton::setSelected(bool selected)
{
    setTouchable(!selected || _isSelectAble);
    ToggleButton::setSelected(selected);
}

void MyToggleButton::handle(Event& event)
{
    static const EventType kTouch(TouchEvent::kType);
    ToggleButton::handle(event);
    if (event.type == kTouch && static_cast<TouchEvent&>(event).touch(this, TouchPhase::Ended))
        SoundAction::playSound("button");
}
