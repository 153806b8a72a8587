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
    void patrolAction(Hero* hero);

private:
    void mainLogicFrameHandler(double seconds);
    void myAction(double seconds);
    void otherAction(double seconds);
    int mapMove(const Hero* target, double seconds);

    [[maybe_unused]] City& _city;
    std::shared_ptr<Listener> _frames;
    int _patrolNum = 0, _followNum = 0;
};

} // namespace city
