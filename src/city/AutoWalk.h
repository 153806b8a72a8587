#pragma once

#include "platform/time/Timer.h"

class City;
struct Journey;

namespace city
{

/// The next street of the group; 0 at the end.
int nextStreet();

/// Makes the leader walk through several streets by himself: to a task, or onward through the wild.
class AutoWalk
{
public:
    explicit AutoWalk(City& city) : _city(city) {}

    void findRoad(const Journey& way);
    void resume();           ///< goes on in a new street
    bool isUnderWay() const; ///< whether he walks by himself, or will in the next street
    static void stop();      ///< he stops, whoever sent him
    bool goOn();             ///< to the next street, or to the last enemies; false if nobody is left
    void pause();            ///< until the lesson or the map that stopped him is closed
    void newNpcByMove();     ///< walks to the person of the guide
    void findRoleByGather(); ///< walks to the first herb

    // The auto-battle switch, which town and fights share
    void autoAiMoveNext();
    void changeAiState();
    void closeAi(); ///< switches it off in town

private:
    void leaveGroup(bool isIntoWild);
    void findRoadOrder(const Journey& way, int nextStreet);
    void walkToFirst(int resSortId);

    City& _city;
    Delayed _next; ///< tries again when there is no leader or he can't walk yet
};

} // namespace city
