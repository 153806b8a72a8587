#include "hud/TouchInput.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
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
#include "platform/display/Screen.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Hero.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/Team.h"

#include <algorithm>

using namespace hud;

/// px from the left: a touch up to here moves the joystick to the finger.
constexpr int kTownReach = 627, kBattleReach = 427;
constexpr int kTop = 150;     ///< px from the top: a touch above doesn't
constexpr double kIdle = 0.2; ///< share of the stick's range that doesn't change the direction

TouchInput::TouchInput(MainUIWin& hud, Portraits& portraits) : _hud(hud), _portraits(portraits)
{
    _bgImg = make<Quad>(kTownReach, Common::screenHeight);
    _bgImg->setAlpha(0);
    _hud.addAt(_bgImg, 0);
    listen(&_hud, TouchEvent::kType, &_hud, [this](TouchEvent& event) { touch(event); });
    listen(&Screen::instance(), TouchEvent::kType, &_hud, [this](TouchEvent& event) { touchEarly(event); });
}

/// Whether the guide shows and moves the stick itself.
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
    placeStick(event, event.touch(&_hud, TouchPhase::Began));
    drive(event);
    if (city && city->_myHero) return inTown(event);
    if (city && !Common::gameMain->_mask && event.touch(&_hud, TouchPhase::Began))
        city->jobs->actors.sendGetRoleAgain();
    Battle* battle = Common::battleWin.get();
    if (battle && battle->_myHero) inBattle(*battle, *battle->_myHero.get(), event);
}

// The stick --------------------------------------------------------------------------------------------------

/// Whether a finger at this place of the HUD is in the stick's area.
static bool isInStickArea(Point at) { return at.x < (Common::cityWin ? kTownReach : kBattleReach) && at.y > kTop; }

/// While a scene loads, the mask gets all touches, and in the second after a stall the stage does. A finger that goes
/// down in the stick's area then also drives the stick, so that the leader walks as soon as he may. With a window open
/// it is meant for that window.
void TouchInput::touchEarly(const TouchEvent& event)
{
    const Node* taker = Common::gameMain->_mask;
    if (!Common::gameMain->root()->touchable()) taker = Screen::instance().gameStage();
    bool isFree = _hud.touchable() && !isWindowOpen();
    for (const Touch& touch : event.touches)
        if (isFree && touch.target == taker && touch.phase == TouchPhase::Began && isInStickArea(touch.in(&_hud)))
            placeStick(event, &touch);
    auto drivesStick = [this](const Touch& touch) { return touch.id == _finger; };
    if (std::ranges::any_of(event.touches, drivesStick)) drive(event); // other touches don't end what a key steers
}

/// Lets a new finger drive the stick, even while nobody may walk. A second finger is ignored while the first one is
/// down, unless only the second one is in the stick's area.
void TouchInput::placeStick(const TouchEvent& event, const Touch* touch)
{
    if (!touch || isGuideSteering()) return;
    Point at = touch->in(&_hud);
    bool isInReach = isInStickArea(at);
    auto holdsIt = [&](const Touch& other) { return other.id == _finger && other.id != touch->id; };
    if (std::ranges::any_of(event.touches, holdsIt) && (_isInReach || !isInReach)) return;
    _finger = touch->id;
    _isEarly = !Common::gameMain->root()->touchable();
    _isInReach = isInReach;
    if (_isInReach) _hud._joystick->setPosition(at.x, at.y);
    if (Common::cityWin) _hud._joystick->setVisible(true);
}

void TouchInput::drive(const TouchEvent& event)
{
    for (const Touch& touch : event.touches) {
        if (touch.id != _finger) continue;
        bool isUp = touch.phase == TouchPhase::Ended;
        if (isUp || !isGuideSteering()) _hud._joystick->move(touch);
        if (isUp) _finger = Touch::kNoFinger;
    }
    follow();
}

/// Turns the stick's position into a direction, if the player may walk. The direction lasts until the stick is back in
/// the middle.
void TouchInput::follow()
{
    const Battle* battle = Common::cityWin ? nullptr : Common::battleWin.get();
    _isEarly &= !Common::gameMain->root()->touchable();
    bool counts = !_isEarly && !Common::hasAiOnMyHero && !Common::gameMain->_mask && (!battle || battle->isOn());
    double way = counts ? _hud._joystick->velocityX : 0;
    if (way == 0 || std::abs(way) > kIdle) {
        _hud._leftBt->isTouch = way < 0;
        _hud._rightBt->isTouch = way > 0;
    }
    _hud._joystick->setAlpha(counts && _finger != Touch::kNoFinger && _isInReach);
}

int TouchInput::heading() const { return _hud._rightBt->isTouch - _hud._leftBt->isTouch; }

void TouchInput::stop()
{
    _hud._joystick->velocityX = 0;
    _hud._leftBt->isTouch = _hud._rightBt->isTouch = false;
}

bool TouchInput::lead(HeroClip& leader, bool isOnWay)
{
    if (_finger != Touch::kNoFinger) follow();
    bool isSent = _hud._leftBt->isTouch || _hud._rightBt->isTouch;
    bool isLetGo = std::exchange(_isSent, isSent) && !isSent;
    if (isLetGo && !isOnWay && !Common::hasAiOnMyHero) leader._order = Order::Wait; // else he is walking by himself
    if (!heading() || !leader.mayAct()) return false;
    leader._order = heading() < 0 ? Order::RunLeft : Order::RunRight;
    return true;
}

// The portraits ----------------------------------------------------------------------------------------------

void TouchInput::inTown(const TouchEvent& event)
{
    if (Common::gameMain->_mask || !event.touch(_hud._bigHeadPic, TouchPhase::Began)) return;
    if (Common::series != Series::None)
        Common::gameMain->alertMessage(Inter::Team_Nochange);
    else
        openTeamWindow();
}

void TouchInput::inBattle(Battle& battle, HeroClip& leader, TouchEvent& event)
{
    if (!battle.isOn()) return;
    if (Common::gameMain->isSceneLoading()) return leader.changeAction(ActionType::Wait);
    if (__isChangeLeader)
        choose(battle, event);
    else if (!touchPortraits(battle, event))
        return;
    if (heading() && leader.mayAct()) battle.jobs->casting.chooseTarget(heading() < 0);
}

/// Handles a touch on the portraits. False if it was refused.
bool TouchInput::touchPortraits(Battle& battle, TouchEvent& event)
{
    for (Partner* partner : {&_portraits.center, &_portraits.right})
        if (partner->isDeadTouched(event)) {
            if (Common::fight->hasFloors) {
                Common::gameMain->alertMessage(Inter::Tower_NoRevive);
                return false;
            }
            battle.jobs->revive.sendreliveOneHero(battle.itemReviveNum > 0 ? 0 : 1, 0, partner->reviveBg->data.toInt());
            return true;
        }
    for (Partner* partner : {&_portraits.center, &_portraits.right})
        if (event.touch(partner->headPic, TouchPhase::Began)) {
            battle.jobs->potions.useItemHpByPar(partner->headPic->data.toInt());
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
    // A touch anywhere else ends the choice.
    _bgImg->resize(on ? Common::screenWidth : kTownReach, Common::screenHeight);
    if (Battle* battle = Common::battleWin.get(); battle && battle->_jumpBox) battle->_jumpBox->setTouchable(!on);
}

void TouchInput::choose(Battle& battle, TouchEvent& event)
{
    if (!event.touch(&_hud, TouchPhase::Began)) return;
    setChangeLeader(false);
    for (Partner* partner : {&_portraits.center, &_portraits.right}) {
        if (!event.touch(partner->headPic, TouchPhase::Began) && !partner->isDeadTouched(event)) continue;
        int roleId = partner->headPic->data.toInt();
        const RoleObj* hero = heroOf(roleId);
        if (hero && hero->NowHp() > 0) return battle.jobs->partners.changeLeader(roleId);
        Common::gameMain->alertMessage(Inter::Battle_RoleDead);
    }
}
