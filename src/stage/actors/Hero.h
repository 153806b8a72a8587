#pragma once

#include "platform/text/TextNode.h"
#include "stage/actors/HeroClip.h"

/// An actor of the town: a pooled clip, and above it a name or a road sign, a task marker and a mood. Can walk to a
/// goal. Its node name is its key in the actor layer.
class Hero : public Container
{
public:
    void addName(const std::string& text);
    /// The sign of an exit: 1 to 4 up, down, left, right; 5 only a white text; 0 none.
    void addArrow(const std::string& name, int dir, Texture* sign);
    void addSign(Node* sign, double x, double y);  ///< above all actors; x is measured from the actor's left edge
    void changeMovie(int talkType);                ///< shows the task marker
    void changeMood(const std::string& face = {}); ///< "" removes it
    void changeAction(int action, int startFrame = 0) { _hero->changeAction(action, startFrame); }

    /// px from a pet to its owner, and how near it has to come to that place.
    static constexpr int PetGap = 30, PetReach = 10;

    void walkTo(int mapX);                ///< the town stops it there
    void moveToTargetOrder(int mapX = 0); ///< for the leader and monsters; 0: to its target
    bool checkMove();                     ///< true once it has arrived
    void jump();
    void jumpIng(double seconds);
    void setPhantom(bool on); ///< draws a fading trail

    int _centerX() const { return _hero ? int(x() + _hero->foot().x) : 0; } ///< map x of the foot
    void placeSigns(); ///< call it after a turn: a clip that faces left lies on the other side of x

    // The name moves out of the way of others (stage/Names)
    static constexpr int NoRoom = -1;
    Rect namePlace(int line) const; ///< of the text in the street, when moved up by so many lines
    void glideName(double seconds); ///< moves the name to its line
    void drawSigns(Painter& painter);
    int _nameLine = 0;

    Ref<HeroClip> _hero;
    int _id = 0;        ///< `citylayout`; 0 for heroes and pets
    int _resId = 0;     ///< `res`
    int _resSortId = 0; ///< ResSort
    int _streetId = 0;  ///< where an exit leads
    int _taskId = 0, _talkType = 0;
    Ref<TextNode> _name;
    Ref<Image> _nameBg;
    Ref<Clip> _movie, _mood;
    int _dir = 0;
    int _initX = 0, _moveX = 0;
    Weak<Hero> _target;
    bool _isAutoMoving = false;
    bool _isPatrol = false;
    int _patrolLeft = 0, _patrolRight = 0, _patrolX = 0, _patrolWaitTime = 0;
    bool _isPet = false;

protected:
    void onDispose() override;
    void draw(Painter& painter) override; ///< without the signs, which are drawn above all actors

private:
    void changeOnWay(int action, int startFrame = 0);
    void showStrip(Ref<Clip>& place, const std::string& name);
    void trail();

    Ref<Container> _signs;
    double _speedJy = -0.4; ///< px for each ms
    int _startX = -1, _distanceAllX = 0;
};
