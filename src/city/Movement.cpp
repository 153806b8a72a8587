#include "city/Movement.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "city/Kinds.h"
#include "city/TalkTip.h"
#include "data/Common.h"
#include "data/Rules.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "platform/display/Screen.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"

namespace city
{

constexpr int kLoadingFrames = 60; ///< how long the loading mask stays after the leader has arrived
constexpr double kFadingMask = 0.1;
constexpr int kNear = 10;

// Partners and pets
constexpr int kFollowFrames = 15, kFollowGap = 80, kFollowReach = 20;
constexpr int kPetRush = 100, kPetSpeed = 3;

// Monsters
constexpr int kAlertFrames = 10, kAlertRange = 150, kChaseRange = 300;
constexpr double kChaseSpeed = 2, kRetreatSpeed = 1;
constexpr int kPatrolWaitMin = 30, kPatrolWaitMax = 150; ///< frames between two walks

void Movement::start()
{
    if (_frames && !_frames->removed()) return;
    _frames =
        listen(&_city, "enterFrame", &_city, [this](Event& event) { mainLogicFrameHandler(event.data.toReal()); });
}

void Movement::stop()
{
    if (_frames) _frames->remove();
}

void Movement::mainLogicFrameHandler(double seconds)
{
    if (_city._isLoading && _city._myHero && _city._loadingNum++ > kLoadingFrames &&
        !Common::gpuStage->mapRender->isLoading()) {
        _city._isLoading = false;
        return _city.jobs->streets.cityloadFinish();
    }
    const Hero* leader = _city._myHero.get();
    if (!_city.jobs->streets._plotVos.empty() && leader && leader->_hero->_actionType == ActionType::Run &&
        _city.jobs->story.checkIsTriggerStory())
        return;
    _city.jobs->meeting.pick();
    _city.jobs->tasks.showSigns();
    _city.jobs->meeting.talkBtChange();
    _city.jobs->guide.showNew();
    if (_city.jobs->meeting.autoJumpStreet()) return;
    myAction(seconds);
    if (!Common::gameMain->_mask && !Common::loginWin) otherAction(seconds);
}

/// Turns and moves him for one frame, as his order says.
static void walk(Hero& hero, double seconds)
{
    HeroClip& clip = *hero._hero;
    if (clip._order == Order::Wait && clip._actionType != ActionType::Wait) clip.changeAction(ActionType::Wait);
    int side = clip.heading();
    if (!side) return;
    clip.run(side);
    hero.setX(hero.x() + side * clip._roleSpeed * 60 * seconds);
}

/// In the air he can only turn and drift.
static void drift(Hero& hero, double seconds)
{
    HeroClip& clip = *hero._hero;
    int side = clip.heading();
    if (!side) return;
    clip.face(side);
    hero.setX(hero.x() + side * clip._roleSpeed * 60 * seconds);
}

// The leader --------------------------------------------------------------------------------------

/// The stick ends every walk that the leader makes by himself.
void Movement::steer(Hero& leader)
{
    hud::TouchInput& input = Common::mainUIWin->jobs->input;
    if (!input.lead(*leader._hero, leader._isAutoMoving)) return;
    if (TalkTip* talk = _city._myPetTalk) {
        if (!Common::isFirstMove) talk->show(talk->petSortId(), TalkTip::Greeting);
        talk->setIsLeft(input.heading() < 0);
    }
    Common::isFirstMove = true;
    if (_city.jobs->autoWalk.isUnderWay()) AutoWalk::stop(); // from the next frame on he follows the stick
    _city.jobs->meeting.stopGather();
}

void Movement::myAction(double seconds)
{
    Ref<Hero> leader = _city._myHero.get();
    if (_city._isStorying || !leader) return;
    HeroClip& clip = *leader->_hero;
    _city.jobs->actors.leaderToTop();
    steer(*leader);
    if (clip._isJumping) leader->jumpIng(seconds);

    const Quad* mask = Common::gameMain->_mask;
    if (mask && mask->alpha() > 0 && mask->alpha() < kFadingMask) _city.jobs->autoWalk.resume();
    if (Ref<Hero> target = leader->_target.get(); target && leader->checkMove()) {
        leader->_target = nullptr;
        if (_city.jobs->meeting.talkEvent(target)) {
            if (_city._myHero) clip._order = Order::Wait;
            return;
        }
    }
    if (!mask && (clip._actionType == ActionType::Wait || clip._actionType == ActionType::Run)) walk(*leader, seconds);
    if (!mask && clip._actionType == ActionType::Jump) drift(*leader, seconds);

    // The way ends at the same place for his foot whichever way he faces, or he would leap when he turns.
    leader->setX(std::max(leader->x(), _city._minWidth - 10.0 - (clip._scaleX > 0 ? 2 * clip._px : 0)));
    if (clip._scaleX > 0) leader->setX(std::min(leader->x(), _city._maxWidth - clip._px / 2.0));
    mapMove(leader, seconds);
}

void Movement::jumpMap()
{
    Hero* leader = _city._myHero.get();
    if (!Common::gameMain->_mask && leader && !leader->_hero->_isJumping) leader->jump();
}

void Movement::mapMove(const Hero* target, double seconds)
{
    int half = Common::screenWidth / 2, least = Common::screenWidth - _city._mapWidth;
    int goal = int(half - target->x());
    goal = goal > 0 ? 0 : std::max(goal, least);

    int x = int(Common::gpuStage->roleRender->x()), distance = std::abs(goal - x);
    if (distance > 6) {
        double step = std::min(std::clamp(distance * 0.15, 6.0, 25.0) * seconds * 60, double(distance));
        x = int(x + (goal > x ? step : -step));
    } else {
        x = goal;
    }
    Common::gpuStage->mainRender->setMapRoleX(x);
}

// All others --------------------------------------------------------------------------------------

/// Moves it just below the leader, who is on top.
static void under(Hero& pet)
{
    Container& layer = *actorLayer();
    layer.setIndex(&pet, std::max(layer.count() - 2, 0));
}

static void goToPlace(Hero& hero, double place, int reach)
{
    if (std::abs(place - hero.x()) > reach) return hero.walkTo(int(place));
    hero._moveX = 0;
    hero._hero->_order = Order::Wait;
}

static void followAsPet(Hero& pet, const Hero& leader)
{
    const HeroClip& head = *leader._hero;
    under(pet);
    goToPlace(pet, leader.x() - head.side() * (head._px + Hero::PetGap), Hero::PetReach);
    pet._hero->_roleSpeed = std::abs(pet._centerX() - pet._moveX) < kPetRush ? kPetSpeed : head._roleSpeed;
}

/// Only outside the towns.
static void followAsPartner(Hero& partner, const Hero& leader)
{
    const RoleObj* slot = heroOf(partner._hero->_roleId);
    if (!Common::isCityOut || !slot) return;
    goToPlace(partner, leader.x() - leader._hero->_scaleX * kFollowGap * (slot->Index - 1), kFollowReach);
}

/// The goal of another player's pet comes from the server.
void Movement::followOwner(Hero& pet)
{
    if (pet._moveX <= 0) return;
    pet.setX(std::clamp(pet.x(), 0.0, double(_city._maxWidth)));
    if (std::abs(pet._moveX - pet.x()) > kFollowReach) pet.walkTo(pet._moveX);
    under(pet);
}

void Movement::patrolAction(Hero* hero)
{
    HeroClip& clip = *hero->_hero;
    if (clip.heading() * (hero->_patrolX - hero->x()) < kNear) clip._order = Order::Wait; // also past his goal
    if (clip._order != Order::Wait || --hero->_patrolWaitTime > 0) return;
    hero->_patrolX = int(randomNumber(hero->_patrolLeft, hero->_patrolRight));
    hero->_patrolWaitTime = int(randomNumber(kPatrolWaitMin, kPatrolWaitMax));
    clip._order = hero->x() > hero->_patrolX ? Order::RunLeft : Order::RunRight;
}

static void giveUp(Hero& monster)
{
    monster._target = nullptr;
    monster._hero->_roleSpeed = kRetreatSpeed;
    monster.changeMood("face_6");
    monster._patrolX = monster._initX;
    monster.moveToTargetOrder(monster._initX);
}

/// Returns true if a fight begins.
bool Movement::catchLeader(Hero& monster)
{
    if (monster._target->_hero->_isJumping || !monster.checkMove()) return false;
    monster._target = nullptr;
    return _city.jobs->meeting.talkEvent(&monster);
}

/// Chases the leader once he is near, until he is caught or too far away. Returns true if a fight begins.
bool Movement::hunt(Hero& monster, Hero* leader)
{
    if (Ref<Hero> target = monster._target.get()) {
        if (catchLeader(monster)) return true;
        if (std::abs(monster.x() - target->x()) > kChaseRange) giveUp(monster);
    }
    if (!leader || _frameNum % kAlertFrames != 0 || std::abs(monster.x() - leader->x()) >= kAlertRange) return false;
    monster._target = leader;
    monster._hero->_roleSpeed = kChaseSpeed;
    monster.moveToTargetOrder();
    return false;
}

/// Moves him for one frame, but not past his goal.
static void walkToGoal(Hero& hero, double seconds)
{
    double from = hero.x(), goal = hero._moveX;
    walk(hero, seconds);
    if (hero._hero->_actionType != ActionType::Run) return;
    if ((from < goal) != (hero.x() < goal)) hero.setX(goal); // or a long frame would overshoot
    if (std::abs(goal - hero.x()) < kNear) hero._hero->_order = Order::Wait;
}

/// Each kind decides in its own way where to go; then all walk alike.
void Movement::otherAction(double seconds)
{
    if (Screen::instance().frameRate() < 5) return; // the game is in the background
    ++_frameNum;
    Ref<Hero> leader = _city._myHero.get();
    for (Hero* hero : City::Heroes(_city._otherHeroArr)) {
        if (hero->disposed() || !hero->visible()) continue;
        if (hero->_hero->isOwn()) {
            if (leader && _frameNum % kFollowFrames == 0)
                hero->_isPet ? followAsPet(*hero, *leader) : followAsPartner(*hero, *leader);
        } else if (hero->_isPet) {
            followOwner(*hero);
        } else if (hero->_isPatrol && !hero->_target) {
            patrolAction(hero);
        }
        if (hero->_resSortId == ResSort::Monster && hunt(*hero, leader)) return; // the street closes for the fight
        walkToGoal(*hero, seconds);
    }
}

} // namespace city
