#pragma once

#include "platform/display/Clip.h"

class City;
class Hero;

namespace city
{

/// What happens where the leader meets somebody: talks, exits, street fights, gathering.
class Meeting
{
public:
    explicit Meeting(City& city) : _city(city) {}

    /// True when the leader leaves the street or a fight begins: touch nothing of it afterwards.
    bool talkEvent(Hero* hero);
    bool autoJumpStreet(); ///< the exits at the street's edges
    void pick();           ///< one frame of gathering
    void stopGather();

private:
    void startGather(Hero* hero);
    void leaveBy(Hero* exit);
    void fight(Hero* enemy, int battleType);
    void showBattleTip(Hero* boss);

    [[maybe_unused]] City& _city;
    Weak<Hero> _gatherTarget;
    double _gatherWidth = 0;
    Ref<Clip> _gatherMovie;
};

} // namespace city
