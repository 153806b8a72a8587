#pragma once

#include "platform/display/Clip.h"

class City;
class Hero;

namespace city
{

bool touching(const Hero& a, const Hero& b);

/// What happens where the leader meets somebody: talks, exits, street fights, gathering.
class Meeting
{
public:
    explicit Meeting(City& city) : _city(city) {}

    /// True when the leader leaves the street or a fight begins: touch nothing of it afterwards.
    bool talkEvent(Hero* hero);
    void offerAgain(int npcId, int talkType); ///< a talk that did not come about
    bool autoJumpStreet();                    ///< the exits at the street's edges; true as above
    void pick();                              ///< one frame of gathering
    void stopGather();

private:
    void startGather(Hero* hero);
    void openStory(Hero& hero);
    void leaveBy(const Hero& exit);
    void showBattleTip(Hero* boss);
    void fight(Hero& enemy, int battleType);
    void jumpMovie(Hero* leader);

    City& _city;
    Weak<Hero> _gatherTarget;
    double _gatherWidth = 0;
    Ref<Clip> _gatherMovie;
};

} // namespace city
