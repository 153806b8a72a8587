#pragma once

#include "platform/event/Event.h"

class City;
class Hero;

namespace city
{

/// The street's life frame by frame: who walks where, and the camera.
class Movement
{
public:
    explicit Movement(City& city) : _city(city) {}

    void start(); ///< again is harmless
    void stop();
    void jumpMap();
    void patrolAction(Hero* hero); ///< to and fro about the place where it was put

private:
    void mainLogicFrameHandler(double seconds);
    void myAction(double seconds);
    void steer(Hero& leader);
    void otherAction(double seconds);
    void follow(Hero& hero, const Hero& leader);
    bool chase(Hero& monster);
    void mapMove(const Hero* target, double seconds);

    City& _city;
    std::shared_ptr<Listener> _frames;
    int _frameNum = 0;
};

} // namespace city
