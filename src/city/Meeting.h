#pragma once

#include "platform/display/Clip.h"

class City;
class Hero;

namespace city
{

bool touching(const Hero& a, const Hero& b);

/// What happens where the leader meets somebody: talks, exits, street fights, gathering; and the button for it.
class Meeting
{
public:
    explicit Meeting(City& city) : _city(city) {}

    /// True when the leader leaves the street or a fight begins: touch nothing of it afterwards.
    bool talkEvent(Hero* hero);
    void offerAgain(int npcId, int talkType); ///< a talk that did not come about
    bool autoJumpStreet();                    ///< the exits at the street's edges; true as above
    void talkBtChange();                      ///< each frame: the button for whoever stands near
    void talkToNpc();

    // By kind (city/Kinds.cpp)
    void leaveBy(const Hero& exit);
    bool attack(Hero& monster);
    void showBattleTip(Hero& boss);
    void startGather(Hero& hero);
    void pick(); ///< one frame of gathering
    void stopGather();

private:
    void openStory(Hero& hero);
    int distance(const Hero& hero) const;
    bool isBeside(const Hero& hero) const;
    void fight(Hero& enemy, int battleType);
    void jumpMovie(Hero* leader);

    City& _city;
    Weak<Hero> _gatherTarget;
    double _gatherWidth = 0;
    Ref<Clip> _gatherMovie;
    std::string _buttonState; ///< the talk button's picture
};

} // namespace city
