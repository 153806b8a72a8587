// What the guide does with the touches that it catches.
#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kit/GuideRows.h"
#include "platform/display/Screen.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/Feed.h"
#include "windows/bonus/Force.h"
#include "windows/bonus/Magic.h"
#include "windows/bonus/Pet.h"
#include "windows/bonus/PetStore.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/Guide.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/newguide/Areas.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Treasure.h"
#include "windows/heroes/HeroHeadItem.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/skill/SkillItem_Skill.h"
#include "windows/heroes/Team.h"

#include <algorithm>

// Areas --------------------------------------------------------------------------------------------------------

/// Indexed by the number of the area.
static const WindowSlot* const kOwners[] = {
    nullptr,           &Common::cityWin,    &Common::battleWin,    &Common::cityWin,
    &Common::skillWin, &Common::teamWin,    &Common::roleWin,      &Common::bigMapWin,
    &Common::raidWin,  &Common::achieveWin, &Common::moneyTreeWin, &Common::cardWin,
    &Common::towerWin, &Common::feedWin,    &Common::forceWin,     &Common::petStoreWin,
    &Common::petWin,   &Common::magicWin,   &Common::treasureWin,
};
static bool isArea(int number) { return number >= HudArea && number < int(std::size(kOwners)); }

BaseUI* guideOwner(int area)
{
    if ((area == TownArea || area == TownButtonArea) && isWindowOpen()) return nullptr;
    if (Common::guideWin) return nullptr; // it covers the window in which the player has pressed
    return isArea(area) && area != HudArea && kOwners[area]->isReady() ? kOwners[area]->window() : nullptr;
}

Node* guideTarget(const Value& row)
{
    std::string name = row["ControlName"].toText();
    int area = row["ControlArea"].toInt();
    if (name.empty()) return nullptr;
    if (BaseUI* owner = guideOwner(area)) return owner->getUiButton(name);
    if (area != HudArea) return nullptr;
    MainUIWin& hud = *Common::mainUIWin.get();
    bool isInTown = Common::cityWin.isReady() && !Common::isCityOut; // it shows the portrait itself
    if (isInTown && name == "_" + hud._bigHeadPic->name()) return Common::cityWin->_headPic;
    for (Node* control : std::initializer_list<Node*>{hud._joystick.get(), hud._bigHeadPic})
        if (name == "_" + control->name()) return control;
    return nullptr;
}

// Routes -------------------------------------------------------------------------------------------------------

static constexpr unsigned all = ~0u;
static constexpr unsigned areas(std::initializer_list<int> list)
{
    unsigned set = 0;
    for (int area : list) set |= 1u << area;
    return set;
}

template <class T> static bool is(const Node& target) { return dynamic_cast<const T*>(&target); }
static bool any(const Node&) { return true; }
static bool isStick(const Node& target) { return target.name().find("joystick") != std::string::npos; }
static bool isSkillButton(const Node& target) { return target.name().find("skillBt") != std::string::npos; }
static bool isSkillRow(const Node& target) { return is<SkillItem_Skill>(target) || is<HeroHeadItem>(target); }
static bool isJumpBox(const Node& target) { return target.name() == "jumpBox"; }

/// The first matching row gets the touch.
static const struct {
    bool (*fits)(const Node& target);
    unsigned areas;
    TouchTaker taker;
} kRoutes[] = {
    {isStick, all, TouchTaker::Stick},
    {isSkillButton, all, TouchTaker::Target},
    {is<MyButton>, areas({HudArea, TownArea, BattleArea, TownButtonArea}), TouchTaker::Target},
    {isSkillRow, all, TouchTaker::Skills},
    {any, areas({SkillArea}), TouchTaker::Skills},
    {is<Image>, areas({HudArea}), TouchTaker::Hud},
    {any, ~areas({HudArea, TownArea, BattleArea, TownButtonArea, DungeonArea}), TouchTaker::Owner},
    {isJumpBox, areas({BattleArea}), TouchTaker::JumpArea},
    {is<List>, areas({TownArea}), TouchTaker::TaskList},
};

TouchTaker takerOf(const Node* target, int area, int sort)
{
    if (!target || target->name().empty() || !isArea(area)) return TouchTaker::Nobody;
    if (sort == NewGuideSort::BattlePart3 && !isStick(*target)) return TouchTaker::Target;
    for (const auto& route : kRoutes)
        if (route.areas >> area & 1 && route.fits(*target)) return route.taker;
    return TouchTaker::Nobody;
}

/// The area in which a finger moves the stick during the lesson.
static Rect stickReach()
{
    Rect screen = GpuStage::screen();
    return {screen.x, 200, Common::mainUIWin->_joystick->width() + 200 - screen.x, screen.bottom() - 200};
}

/// The touch that matters: the one at the stick, or the finger that has done something. Others may rest on the screen.
static const Touch* touchOn(const NewGuide& guide, const TouchEvent& event)
{
    const Node* target = guide.curActivedObj();
    bool isSteering = target && isStick(*target);
    auto counts = [&](const Touch& touch) {
        bool acts = isSteering ? stickReach().contains(touch.point) : touch.phase != TouchPhase::Stationary;
        return acts && touch.belongsTo(&guide);
    };
    auto found = std::ranges::find_if(event.touches, counts);
    return found == event.touches.end() ? event.touch(&guide) : &*found;
}

void NewGuide::touched(TouchEvent& event)
{
    const Touch* first = touchOn(*this, event);
    if (!first) return;
    Touch touch = *first; // a copy, because the guide may close during the call
    if (touch.phase == TouchPhase::Began) _lesson.pressedAt = _currStep;
    if (_target) return hand(touch);
    bool isTap = touch.phase == TouchPhase::Ended && _lesson.pressedAt == _currStep; // not the press that led here
    if (isTap && tellGuide("tap") && _lesson.sort == NewGuideSort::Battle) freeStick();
}

/// Turns the leader to the side where most enemies are in reach, so that the attack that the player learns hits
/// somebody.
static void faceFoes()
{
    constexpr int kReach = 250;
    Battle* battle = Common::battleWin.get();
    HeroClip* leader = battle ? battle->_myHero.get() : nullptr;
    if (!leader) return;
    int nearest = 0, inFront = 0;
    for (const HeroClip* foe : battle->_enemyArmyArr) {
        int way = foe->_centerX() - leader->_centerX();
        if (foe->_isDead || !way) continue;
        if (std::abs(way) < kReach) inFront += way > 0 ? 1 : -1;
        if (!nearest || std::abs(way) < std::abs(nearest)) nearest = way;
    }
    if (int way = inFront ? inFront : nearest) leader->face(way > 0 ? 1 : -1);
}

/// Whether a press beside the control ends the lesson. That is only possible while the guide points at the portrait in
/// the HUD, which opens the team's window: after three seconds the player may go on without arranging his team.
bool NewGuide::skipsLineup(const Touch& press) const
{
    constexpr double kSeen = 3000;
    return _row["ControlArea"].toInt() == HudArea && !_finger.covered().contains(press.point) &&
           Clock::now() - _shownAt > kSeen;
}

void NewGuide::hand(const Touch& touch)
{
    int area = _row["ControlArea"].toInt();
    Ref<Node> target = _target.get();
    bool isPress = touch.phase == TouchPhase::Began;
    if (isPress && Screen::instance().isNew(target)) return; // not meant yet
    TouchTaker taker = takerOf(target, area, _lesson.sort);
    if (isPress && taker != TouchTaker::Stick && !_place.contains(touch.point)) {
        if (skipsLineup(touch)) return finish();
        _finger.beckon();
    }
    switch (taker) {
    case TouchTaker::Stick:
        return driveStick(touch);
    case TouchTaker::Target:
        if (isPress && isSkillButton(*target)) faceFoes();
        if (auto* button = dynamic_cast<MyButton*>(target.get())) button->guideProcess(&touch);
        return;
    case TouchTaker::Skills:
        if (Common::skillWin) Common::skillWin.window()->guideProcess(&touch);
        return;
    case TouchTaker::Hud:
        return Common::mainUIWin->guideProcess(&touch);
    case TouchTaker::Owner:
        if (BaseUI* owner = guideOwner(area)) owner->guideProcess(&touch);
        return;
    case TouchTaker::JumpArea:
        return Common::battleWin->jobs->lessons.jumpMapNew(touch);
    case TouchTaker::TaskList:
        return Common::cityWin->jobs->guide.taskNew(&touch);
    case TouchTaker::Nobody:
        return;
    }
}

/// The HUD moves the leader only by touches that began on it, so this touch is passed on as if it had.
void NewGuide::driveStick(const Touch& touch)
{
    JoyStick& stick = *Common::mainUIWin->_joystick.get();
    if (!stickReach().contains(touch.point)) {
        stick.reset();
    } else {
        if (touch.phase == TouchPhase::Began) stick.setPosition(touch.point.x, touch.point.y);
        stick.move(touch);
    }
    if (touch.phase == TouchPhase::Ended) stick.setPosition(fingerPlace().x, fingerPlace().y);
    Touch handed = touch;
    handed.target = &stick;
    handed.chain.clear();
    for (Node* node = &stick; node; node = node->parent()) handed.chain.push_back(node);
    TouchEvent event({handed});
    Common::mainUIWin->dispatch(event);
    stick.setAlpha(1); // it stays visible during the lesson
}
