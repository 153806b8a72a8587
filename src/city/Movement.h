#pragma once

#include "platform/event/Event.h"

class City;
class Hero;

namespace city
{

/// Moves everybody in the street, and the camera; called every frame.
class Movement
{
public:
    explicit Movement(City& city) : _city(city) {}

    void start(); ///< may be called again
    void stop();
    void jumpMap();
    void patrolAction(Hero* hero); ///< walks up and down near his place

private:
    void mainLogicFrameHandler(double seconds);
    void myAction(double seconds);
    void steer(Hero& leader);
    void otherAction(double seconds);
    void followOwner(Hero& pet);
    bool hunt(Hero& monster, Hero* leader);
    bool catchLeader(Hero& monster);
    void mapMove(const Hero* target, double seconds);

    City& _city;
    std::shared_ptr<Listener> _frames;
    int _frameNum = 0;
};

} // namespace city
