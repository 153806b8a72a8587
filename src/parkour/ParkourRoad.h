#pragma once

#include "parkour/ParkourDataModel.h"
#include "platform/base/Numbers.h"

/// A coin, bomb, wall or missile: one row of a layout.
struct RoadElement : Object {
    enum Kind { Coin = 1, Bomb = 2, Missile = 6, Wall = 7 };
    enum State { Shown, Exploded, Gone };

    explicit RoadElement(const Value& row);
    /// The part that the hero can hit; for a wall only the solid block.
    Rect hitBox() const;

    Value elementData;
    Kind kind;
    Rect place; ///< of its picture: on the road; for missiles on the screen
    State state = Shown;
};

/// The moving road with what lies on it, the hero's jumps, and the collisions. Draws nothing, so that tests can
/// calculate whole runs.
class ParkourRoad : public Object
{
public:
    explicit ParkourRoad(ParkourDataModel& model);

    /// Calculates one frame.
    void advance(double seconds);
    /// Adds a layout a little behind the last one.
    void appendElements(const Value& rows);
    /// False if he is in the air or the run has ended.
    bool jump();

    bool isJumping() const { return _angle >= 0; }
    double angle() const { return _angle; }       ///< of the jump, from 0 to pi
    double height() const;                        ///< how high his feet are above the ground
    double distance() const { return _distance; } ///< how far the road has moved, as a negative number
    double pushed() const { return _pushed; }     ///< how far a wall has pushed him, as a negative number
    Rect heroBounds() const;
    Rect boxOf(const RoadElement& element) const; ///< the hit box on the screen
    const std::vector<Ref<RoadElement>>& displayElements() const { return _shown; }

    Rect heroPicture;                          ///< relative to his foot; changes with his frames
    std::function<void(RoadElement*)> onShown; ///< called when an element comes onto the screen

private:
    using Elements = std::vector<Ref<RoadElement>>;

    void scroll(double way);
    void show(RoadElement* element);
    void hitElements();
    void hit(RoadElement& element);
    void push(double way);
    void suckMoney(double way);
    void flyMissiles(double time);
    void fly(double time);

    ParkourDataModel& _model;
    Elements _queue, _shown; ///< the elements that are still to come, and those on the screen
    double _distance = 0, _pushed = 0, _angle = -1;
    double _roadEnd; ///< where the last element is: the next layout begins behind it
    bool _returns = false;
};
