#include "kit/MyButton.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/SoundAction.h"
#include "stage/actors/HeroClip.h"

#include <fmt/format.h>

constexpr unsigned kNormal = 0xFFFFFF, kGrey = 0x777777;

void RedDot::show(Control* button)
{
    if (!_image && Common::cityWin && Common::cityWin->_bigTexture) {
        _image = make<Image>(Common::cityWin->selectResByName("redDot"));
        _image->setPivot(int(_image->width()) / 2, int(_image->height()) / 2);
        double half = button->width() / 2;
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
    for (const std::string& effect : std::exchange(_effects, {})) EffectTexture::clearRes(effect);
    for (const auto& [key, coolDown] : _coolDowns) coolDown.clip->dispose();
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
    if (event.type == kUp) {
        isTouch = false;
        return;
    }
    if (Common::gameMain && Common::gameMain->isSceneLoading()) return;
    JoyStick* stick = Common::mainUIWin ? Common::mainUIWin->_joystick.get() : nullptr;
    if (Common::isAllowAction || (stick && stick->touchable())) isTouch = true;
}

void MyButton::loop(Clip* clip, bool behind)
{
    _loopMovie = clip;
    clip->setTouchable(false);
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
    EffectMovie::buildEffectByName(this, effectName, [this, request = _loopRequest](Ref<EffectMovie> movie) {
        // It comes and goes with every offer: read once, it stays as long as the button.
        if (_effects.insert(movie->effectName).second) EffectTexture::getTextureMovie(movie->effectName);
        if (request == _loopRequest)
            loop(movie, true);
        else
            movie->dispose();
    });
}

void MyButton::clearLoopMovie()
{
    ++_loopRequest; // what still loads comes too late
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
    if (_shownCd || enabled == isEnabled()) return;
    Button::setEnabled(enabled);
    if (Common::cityWin) {
        // The pressed look stands for disabled, unless there is a picture for that.
        if (!Common::cityWin->_myHero || (!enabled && disabledSkin()) || (enabled && !_isSwapped)) return;
        _isSwapped = !enabled;
        return swapSkins();
    }
    HeroClip* leader = Common::battleWin ? Common::battleWin->_myHero.get() : nullptr;
    if (!leader) return;
    if (name().find("skillBt") == std::string::npos) return swapSkins();
    bool isCovered =
        !enabled && name() != "skillBt1" && (name() != "skillBt5" || leader->_roleId == HeroClass::Warrior);
    if (!_blackImg && isCovered) {
        _blackImg = make<Image>(Common::battleWin->selectResByName("blackSkillImg"));
        _blackImg->setName(name() + "black");
        _blackImg->setTouchable(false);
        add(_blackImg);
    }
    if (_blackImg) _blackImg->setVisible(isCovered);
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
        setDisabledSkin(defaultSkin());
        setDefaultSkin(downSkin());
    } else {
        setDefaultSkin(disabledSkin());
    }
}

static std::string cdKey(int roleId, int action) { return fmt::format("{}_{}", roleId, action); }

void MyButton::showCd(Clip* clip)
{
    _shownCd = clip;
    clip->move(width() / 2, height() / 2);
    add(clip);
}

Clip* MyButton::startCd(const std::string& strip, const BaseUI* window, int roleId, int action, double coolTime)
{
    std::string key = cdKey(roleId, action);
    Frames frames = window->selectResArrByName(strip);
    auto clip = make<Clip>(frames, std::max<double>(frames.size(), 1));
    clip->setPivot(clip->width() / 2, clip->height() / 2);
    clip->setName(key);
    clip->setLoop(false);
    clip->setTouchable(false);
    for (int frame = 0; frame < clip->frameCount(); ++frame)
        clip->setFrameTime(frame, coolTime / 1000 / clip->frameCount());
    _coolDowns[key] = {clip, roleId, action};
    listen(clip.get(), "complete", this, &MyButton::endCd);
    gameClock().add(clip);
    return clip;
}

void MyButton::setCdMovie(const std::string& strip, const BaseUI* window, int roleId, double coolTime,
                          double currentCoolTime, bool touchable)
{
    if (Common::newGuideSortId > 0 || !_isAllowCD || !window || strip.empty() || _shownCd || _coolTime <= 0) return;
    setEnabled(true);
    setTouchable(touchable);
    auto running = _coolDowns.find(cdKey(roleId, _actionType));
    showCd(running != _coolDowns.end() ? running->second.clip.get()
                                       : startCd(strip, window, roleId, _actionType, coolTime));
}

void MyButton::addCdMovie(const std::string& strip, const BaseUI* window, int roleId, int action, double coolTime)
{
    if (_isAllowCD && !_coolDowns.count(cdKey(roleId, action))) startCd(strip, window, roleId, action, coolTime);
}

void MyButton::endCd(Event& event)
{
    Ref<Clip> clip = dynamic_cast<Clip*>(event.target.get());
    CoolDown ended = _coolDowns.extract(clip->name()).mapped();
    if (clip == _shownCd) {
        _shownCd = nullptr;
        setTouchable(true);
    }
    clip->dispose();
    if (!Common::battleWin) return;
    for (HeroClip* army : Common::battleWin->_myArmyArr) // the lead may have passed to another one
        if (army->_roleId == ended.roleId) army->setUse(ended.action);
}

void MyButton::showOnlyCd(int roleId, int action)
{
    if (!_shownCd || _shownCd->name() == cdKey(roleId, action)) return;
    std::exchange(_shownCd, nullptr)->removeFromParent();
    setTouchable(true);
}

void MyButton::clearAllCd()
{
    for (const auto& [key, coolDown] : _coolDowns) coolDown.clip->dispose();
    _coolDowns.clear();
    _shownCd = nullptr;
    setTouchable(true);
    _coolTime = _currCoolTime = 0;
    _isAllowCD = false;
}

void MyButton::guideProcess(const Touch* touch)
{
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
