#include "hud/TouchInput.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/Team.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "hud/Portraits.h"
#include "kestor/Kestor.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Hero.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/Team.h"

#include <algorithm>

using namespace hud;

constexpr int kTownReach = 627, kBattleReach = 427; ///< the stick comes to fingers left of these
constexpr int kTop = 150;                           ///< and below this
constexpr double kIdle = 0.2;                       ///< of the stick's way

TouchInput::TouchInput(MainUIWin& hud, Portraits& portraits) : _hud(hud), _portraits(portraits)
{
    _bgImg = make<Quad>(kTownReach, Common::screenHeight);
    _bgImg->setAlpha(0);
    _hud.addAt(_bgImg, 0);
    listen(&_hud, TouchEvent::kType, &_hud, [this](TouchEvent& event) { touch(event); });
}

/// The guide shows and drives the stick.
static bool isGuideSteering()
{
    if (Common::newGuideSortId != NewGuideSort::Battle) return false;
    return Common::cityWin || (Common::newGuideWin && Common::newGuideWin->isLocked());
}

void TouchInput::touch(TouchEvent& event)
{
    const Touch* touch = event.touch(&_hud);
    if (!touch) return;
    City* city = Common::cityWin.get();
    letGo(event);
    if (!isGuideSteering()) {
        placeStick(event, city ? kTownReach : kBattleReach);
        if (!Common::hasAiOnMyHero) drive(event);
    }
    if (city && city->_myHero) return inTown(*city, event, *touch);
    if (city && !Common::gameMain->_mask && event.touch(&_hud, TouchPhase::Began))
        city->jobs->actors.sendGetRoleAgain();
    Battle* battle = Common::battleWin.get();
    if (battle && battle->_myHero) inBattle(*battle, *battle->_myHero.get(), event, *touch);
}

// The stick --------------------------------------------------------------------------------------------------

/// From now on this finger drives it, also while nobody may walk. One that comes while it is down never does, unless
/// that one is out of the stick's reach, as on a portrait.
void TouchInput::placeStick(const TouchEvent& event, int reach)
{
    const Touch* touch = event.touch(&_hud, TouchPhase::Began);
    if (!touch) return;
    Point at = touch->in(&_hud);
    bool isInReach = at.x < reach && at.y > kTop;
    auto holdsIt = [&](const Touch& other) { return other.id == _finger && other.id != touch->id; };
    if (std::ranges::any_of(event.touches, holdsIt) && (_isInReach || !isInReach)) return;
    _finger = touch->id;
    _isInReach = isInReach;
    if (_isInReach) _hud._joystick->setPosition(at.x, at.y);
}

void TouchInput::drive(const TouchEvent& event)
{
    for (const Touch& touch : event.touches) {
        if (touch.id != _finger) continue;
        _hud._joystick->move(touch);
        showStick();
    }
}

void TouchInput::steer()
{
    if (_finger == Touch::kNobody || !side()) return;
    hold(side());
    showStick();
}

void TouchInput::showStick() { _hud._joystick->setAlpha(_isInReach); }
void TouchInput::hideStick() { _hud._joystick->setAlpha(0); }

TouchInput::Side TouchInput::side() const
{
    double velocity = _hud._joystick->velocityX;
    return velocity < -kIdle ? Left : velocity > kIdle ? Right : None;
}

int TouchInput::heading() const { return _hud._rightBt->isTouch - _hud._leftBt->isTouch; }

void TouchInput::hold(Side side)
{
    _hud._leftBt->isTouch = side == Left;
    _hud._rightBt->isTouch = side == Right;
}

bool TouchInput::released(TouchEvent& event) const
{
    return _hud._joystick->velocityX == 0 || event.touch(_hud._joystick, TouchPhase::Ended);
}

/// Whatever refuses touches just now: the leader stops when the finger that drives him goes up.
void TouchInput::letGo(const TouchEvent& event)
{
    for (const Touch& touch : event.touches) {
        if (touch.id != _finger || touch.phase != TouchPhase::Ended) continue;
        _finger = Touch::kNobody;
        bool wasHeld = side() || _hud._leftBt->isTouch || _hud._rightBt->isTouch;
        hold(None);
        _hud._joystick->reset();
        hideStick();
        Hero* walker = Common::cityWin ? Common::cityWin->_myHero.get() : nullptr;
        HeroClip* fighter = Common::battleWin ? Common::battleWin->_myHero.get() : nullptr;
        if (HeroClip* leader = walker ? walker->_hero.get() : fighter; leader && wasHeld) leader->_order = Order::Wait;
    }
}

// In town ----------------------------------------------------------------------------------------------------

void TouchInput::inTown(City& city, TouchEvent& event, const Touch& touch)
{
    if (Common::gameMain->_mask) return;
    if (event.touch(_hud._bigHeadPic, TouchPhase::Began)) {
        if (Common::series != Series::None)
            Common::gameMain->alertMessage(Inter::Team_Nochange);
        else
            openTeamWindow();
    }
    if (Common::hasAiOnMyHero) return hideStick();

    JoyStick& stick = *_hud._joystick.get();
    if (touch.phase == TouchPhase::Began) {
        if (!isGuideSteering()) stick.setVisible(true);
        stick.velocityX = 0;
    }
    HeroClip& leader = *city._myHero->_hero;
    if (side()) city.jobs->meeting.stopGather();
    if (Common::gameMain->isSceneLoading()) {
        hold(None);
        stick.velocityX = 0;
        return leader.changeAction(ActionType::Wait);
    }
    if (side() && !isGuideSteering()) hold(side());
    if (!released(event)) return;
    hold(None);
    if (leader._actionType != ActionType::Wait && !city._myHero->_isAutoMoving) leader._order = Order::Wait;
}

// In battle --------------------------------------------------------------------------------------------------

void TouchInput::inBattle(Battle& battle, HeroClip& leader, TouchEvent& event, const Touch& touch)
{
    if (!battle.isOn()) {
        hold(None);
        return hideStick();
    }
    if (Common::gameMain->isSceneLoading()) {
        hold(None);
        return leader.changeAction(ActionType::Wait);
    }
    if (__isChangeLeader)
        choose(battle, event);
    else if (!touchPortraits(battle, event))
        return;
    if (Common::hasAiOnMyHero) return hideStick();

    if (side()) {
        hold(side()); // who is held now walks as soon as he can
        if (!leader.mayAct()) return;
        battle.chooseTarget(side() == Left);
    }
    if (!released(event)) return;
    hold(None);
    bool stands = leader._actionType == ActionType::Wait || leader._actionType == ActionType::Wait2;
    if (!stands && leader._autoMoveX == 0) leader._order = Order::Wait;
}

/// False when the touch has been refused.
bool TouchInput::touchPortraits(Battle& battle, TouchEvent& event)
{
    for (Partner* partner : {&_portraits.center, &_portraits.right})
        if (event.touch(partner->reviveBox, TouchPhase::Began)) {
            if (Common::fight->hasFloors) {
                Common::gameMain->alertMessage(Inter::Tower_NoRevive);
                return false;
            }
            battle.sendreliveOneHero(battle.itemReviveNum > 0 ? 0 : 1, 0, partner->reviveBg->data.toInt());
            return true;
        }
    for (Partner* partner : {&_portraits.center, &_portraits.right})
        if (event.touch(partner->headPic, TouchPhase::Began)) {
            battle.useItemHpByPar(partner->headPic->data.toInt());
            return true;
        }
    return !event.touch(_hud._bigHeadPic, TouchPhase::Began) || _hud.inBattleNum() < 2 || startChoice();
}

bool TouchInput::startChoice()
{
    const RoleObj* leader = getLeaderRole();
    if (!leader || leader->NowHp() == 0) return false;
    if (Common::fight->keepsLeader || Common::series == Series::Elite) {
        Common::gameMain->alertMessage(Inter::Tower_NoChangeLeader);
        return false;
    }
    setChangeLeader(true);
    return true;
}

void TouchInput::setChangeLeader(bool on)
{
    __isChangeLeader = on;
    for (Partner* partner : {&_portraits.center, &_portraits.right}) partner->showArrow(on && partner->box->visible());
    _bgImg->resize(on ? Common::screenWidth : kTownReach, Common::screenHeight); // anywhere else ends the choice
    if (Battle* battle = Common::battleWin.get(); battle && battle->_jumpBox) battle->_jumpBox->setTouchable(!on);
}

void TouchInput::choose(Battle& battle, TouchEvent& event)
{
    if (!event.touch(&_hud, TouchPhase::Began)) return;
    setChangeLeader(false);
    for (Partner* partner : {&_portraits.center, &_portraits.right}) {
        if (event.touch(partner->reviveBox, TouchPhase::Began))
            Common::gameMain->alertMessage(Inter::Battle_RoleDead);
        else if (event.touch(partner->headPic, TouchPhase::Began))
            return battle.changeLeader(partner->headPic->data.toInt());
    }
}
