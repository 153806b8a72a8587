#pragma once

#include "parkour/ParkourDataModel.h"
#include "platform/base/Numbers.h"

/// A coin, bomb, wall or missile: one row of a layout.
struct RoadElement : Object {
    enum Kind { Coin = 1, Bomb = 2, Missile = 6, Wall = 7 };
    enum State { Shown, Exploded, Gone };

    explicit RoadElement(const Value& row);
    /// Of a wall only the solid block is in the way.
    Rect hitBox() const;

    Value elementData;
    Kind kind;
    Rect place; ///< of its picture: on the road, a missile's on the screen
    State state = Shown;
};

/// The road that goes by, the hero who keeps his place on it and leaps, and what he meets. Draws nothing, so that
/// whole runs can be calculated.
class ParkourRoad : public Object
{
public:
    explicit ParkourRoad(ParkourDataModel& model);

    /// One picture further.
    void advance(double seconds);
    /// A layout begins a little behind the one before.
    void appendElements(const Value& rows);
    /// False while he is in the air.
    bool jump();

    bool isJumping() const { return _angle >= 0; }
    double angle() const { return _angle; }       ///< of the jump, from 0 to pi
    double height() const;                        ///< of his feet above the ground
    double distance() const { return _distance; } ///< that the road has gone; below 0
    double pushed() const { return _pushed; }     ///< how far a wall has taken him along; below 0
    Rect heroBounds() const;
    Rect boxOf(const RoadElement& element) const; ///< on the screen
    const std::vector<Ref<RoadElement>>& displayElements() const { return _shown; }

    Rect heroPicture;                          ///< around his foot; changes with his frames
    std::function<void(RoadElement*)> onShown; ///< it has come to the edge of the screen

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
    Elements _queue, _shown; ///< still beyond the screen's edge, on the screen
    double _distance = 0, _pushed = 0, _angle = -1;
    double _roadEnd; ///< the last element's place; the frames' length doesn't shift the beat
    bool _returns = false;
};
