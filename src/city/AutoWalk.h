#pragma once

#include "platform/time/Timer.h"

class City;
struct Journey;

namespace city
{

/// The street behind this one in its group; 0 at the end.
int nextStreet();

/// Leads the leader through several streets: to a task's place, or onward through the wild by itself.
class AutoWalk
{
public:
    explicit AutoWalk(City& city) : _city(city) {}

    void findRoad(const Journey& way);
    void resume();           ///< in the street that has just come
    bool isUnderWay() const; ///< by himself, here or in the next street
    static void stop();      ///< he stands where he is, whoever sent him
    bool goOn();             ///< to the next street, or to the last foes; false when there is nobody left
    void pause();            ///< until the lesson or the map that holds him is over
    void newNpcByMove();     ///< to the guide
    void findRoleByGather(); ///< to the first herb

    // The switch that the fights share
    void autoAiMoveNext();
    void changeAiState();
    void closeAi(); ///< for the stay in town

private:
    void leaveGroup(bool isIntoWild);
    void findRoadOrder(const Journey& way, int nextStreet);
    void walkToFirst(int resSortId);

    City& _city;
    Delayed _next; ///< way onward, while there is no leader or something holds him
};

} // namespace city
