/*
 * Moves the road, finds what the hero hits and passes the consequences to the model. Road places
 * are fixed, and the ever smaller _distance turns them into screen places; missiles hold screen
 * places from the start. Elements wait in _queue, pass through _shown and leave it with a state
 * that their picture reads later. advance runs the steps in order: collisions need the scrolled
 * road, and push needs the HERO_OBSTRUCT flag that the collisions have just set.
 */
#include "parkour/ParkourRoad.h"

#include "data/Game.h"
#include "parkour/ParkourElementResource.h"
#include "stage/GpuStage.h"

#include <cmath>
#include <numbers>

using std::numbers::pi;

constexpr double kFrames = 60; ///< speeds are in pixels for each sixtieth of a second
constexpr double kJumpHeight = 200, kJumpsASecond = 1.2;

RoadElement::RoadElement(const Value& row)
    : elementData(row), kind(Kind(row["BuildSortId"].toInt())),
      place(ParkourElementResource::getInstance().sizeOf(row["Pic"].toText()))
{
    place.x = row["X"].toReal();
    place.y = row["Y"].toReal();
}

Rect RoadElement::hitBox() const
{
    if (kind != Wall) return place;
    // The solid block is the lower right quarter: a picture of 101 by 80 at 0, 0 gives a box of 50
    // by 40 at 50, 40.
    int half = int(place.width / 2), low = int(place.height / 2);
    return {place.x + half, place.y + low, double(half), double(low)};
}

ParkourRoad::ParkourRoad(ParkourDataModel& model) : _model(model), _roadEnd(Common::screenWidth)
{
    listen(&model, ParkourDataModel::MISSILE_APPEAR, this,
           [this](Event& event) { show(make<RoadElement>(event.data)); });
}

void ParkourRoad::advance(double seconds)
{
    double way = _model.speed() * kFrames * seconds;
    // HERO_RUN is asked anew before each step, because a hit or a push can end the run within this
    // frame. Missiles and the jump go on regardless, so that a hero in the air still lands.
    if (_model.is(HERO_RUN)) scroll(way);
    if (_model.is(HERO_RUN)) hitElements();
    if (_model.is(HERO_RUN)) push(way);
    if (_model.is(HERO_RUN) && _model.is(HERO_MAGNET)) suckMoney(way);
    flyMissiles(seconds);
    if (isJumping()) fly(seconds);
}

// The road -----------------------------------------------------------------------------------------------------------

void ParkourRoad::scroll(double way)
{
    _distance -= way;
    const Rect screen = GpuStage::screen();
    if (_queue.empty()) appendElements(_model.requestNextRound());
    std::erase_if(_queue, [&](const Ref<RoadElement>& element) {
        // The right edge of the screen in road terms: with _distance at -500 and the edge at 1000,
        // elements before 1500 come into view.
        if (element->place.x >= -_distance + screen.right()) return false;
        show(element);
        return true;
    });
    std::erase_if(_shown, [&](const Ref<RoadElement>& element) {
        // Missiles are left to flyMissiles, as their places can't be compared with the road.
        if (element->kind == RoadElement::Missile || element->place.right() >= -_distance + screen.x) return false;
        element->state = RoadElement::Gone;
        return true;
    });
}

void ParkourRoad::appendElements(const Value& rows)
{
    constexpr double kGap = 100;
    constexpr RoadElement::Kind kOnTheRoad[] = {RoadElement::Coin, RoadElement::Bomb, RoadElement::Wall};
    double start = _roadEnd + kGap;
    for (const Value& row : rows) {
        auto element = make<RoadElement>(row);
        // Only these kinds belong to the road; a missile row in a layout is dropped, since
        // missiles come by time through the model.
        if (!std::ranges::count(kOnTheRoad, element->kind)) continue;
        element->place.x += start;
        // The rows are sorted by TimerNum and not by X, so the farthest element has to be searched
        // for.
        _roadEnd = std::max(_roadEnd, element->place.x);
        _queue.push_back(element);
    }
}

void ParkourRoad::show(RoadElement* element)
{
    _shown.push_back(element);
    if (onShown) onShown(element);
}

/// Moves the missiles until they have left the screen, also after the end of the run.
void ParkourRoad::flyMissiles(double time)
{
    std::erase_if(_shown, [&](const Ref<RoadElement>& element) {
        if (element->kind != RoadElement::Missile) return false;
        // Each missile keeps the speed it got at its launch: 7.5 moves it 450 px in a second,
        // however fast the road becomes.
        element->place.x -= element->elementData["speed"].toReal() * time * kFrames;
        if (element->place.x >= GpuStage::screen().x) return false;
        element->state = RoadElement::Gone;
        return true;
    });
}

// Collisions ---------------------------------------------------------------------------------------------------------

Rect ParkourRoad::heroBounds() const
{
    return {Common::screenWidth / 3.0 + _pushed + heroPicture.x, Common::BaseMapY - height() + heroPicture.y,
            heroPicture.width, heroPicture.height};
}

Rect ParkourRoad::boxOf(const RoadElement& element) const
{
    Rect box = element.hitBox();
    // From the road to the screen: a place of 1500 with _distance at -1200 is 300 on the screen.
    if (element.kind != RoadElement::Missile) box.x += _distance;
    return box;
}

void ParkourRoad::hitElements()
{
    Rect hero = heroBounds();
    // Only the middle three fifths of his width count: a picture from 200 to 300 is hit between
    // 220 and 280.
    hero = {hero.x + hero.width / 5, hero.y, hero.width * 3 / 5, hero.height};
    // Collected first, because hit removes elements from _shown, which would break a loop over it.
    // The references also keep the removed elements alive until hit returns.
    Elements hits;
    for (const auto& element : _shown)
        if (boxOf(*element).intersects(hero)) hits.push_back(element);
    _model.heroStatus &= ~HERO_OBSTRUCT;
    for (const auto& element : hits) hit(*element);
}

void ParkourRoad::hit(RoadElement& element)
{
    if (element.kind == RoadElement::Wall) {
        _model.heroStatus |= HERO_OBSTRUCT;
        return;
    }
    bool isCoin = element.kind == RoadElement::Coin;
    element.state = isCoin ? RoadElement::Gone : RoadElement::Exploded;
    std::erase(_shown, &element);
    // A shielded hero still sets off the bomb or missile; the model just ignores the harm.
    isCoin ? _model.requestAddMoney() : _model.requestSubHeroHP(element.elementData["Res_Harm"].toInt());
}

/// A wall pushes the hero along. Without one he returns to his place at half the speed.
void ParkourRoad::push(double way)
{
    if (_model.is(HERO_OBSTRUCT) && !_model.is(HERO_INVINCIBLE)) {
        // He moves left as fast as the road, so he stays in front of the wall until he is off the
        // screen, which ends the run.
        _pushed -= way;
        if (heroBounds().right() < GpuStage::screen().x) return _model.requestGameOver();
    } else {
        _returns = true;
    }
    if (!_returns) return;
    // 10 px of road bring him 5 px back, and 0 is his own place, which he can't overshoot.
    _pushed = std::min(0.0, _pushed + way / 2);
    _returns = _pushed < 0;
}

void ParkourRoad::suckMoney(double way)
{
    constexpr double kReach = 300, kPull = 50;
    Rect hero = heroBounds();
    for (const auto& element : _shown) {
        Rect& coin = element->place;
        double dx = hero.x - _distance - coin.x, dy = hero.y - coin.y, distance = std::hypot(dx, dy);
        if (element->kind != RoadElement::Coin || distance > kReach || distance == 0) continue;
        // The pull grows as the coin comes nearer: at a distance of 250 it moves by one way, at
        // 200 by two, and at 300 not at all.
        double step = std::min((kReach - distance) / kPull * way, distance); // not past him
        coin.x += dx / distance * step;
        coin.y += dy / distance * step;
    }
}

// The jump -----------------------------------------------------------------------------------------------------------

bool ParkourRoad::jump()
{
    if (isJumping() || !_model.is(HERO_RUN)) return false;
    _angle = 0;
    return true;
}

void ParkourRoad::fly(double time)
{
    _angle += pi * time * kJumpsASecond;
    // -1 means on the ground. A jump lasts 1 / 1.2 = 0.83 s and reaches its 200 px halfway, where
    // the sine is 1.
    if (_angle > pi) _angle = -1;
}

double ParkourRoad::height() const { return isJumping() ? std::sin(_angle) * kJumpHeight : 0; }
