#pragma once

#include "platform/display/Clip.h"

class City;
class Hero;

namespace city
{

bool touching(const Hero& a, const Hero& b);

/// What happens when the leader meets somebody: talks, exits, fights, gathering; and the button for it.
class Meeting
{
public:
    explicit Meeting(City& city) : _city(city) {}

    /// Returns true if the leader leaves the street or a fight begins. The street's objects must not be used
    /// afterwards.
    bool talkEvent(Hero* hero);
    void offerAgain(int npcId, int talkType); ///< repeats a talk that couldn't begin
    /// For the exits at the ends of the street; returns the same as talkEvent().
    bool autoJumpStreet();
    void talkBtChange(); ///< called every frame: shows the button for whoever stands near
    void talkToNpc();

    // Called by city/Kinds.cpp
    void leaveBy(const Hero& exit);
    bool attack(Hero& monster);
    void showBattleTip(Hero& boss);
    void startGather(Hero& hero);
    void pick(); ///< called every frame while gathering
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
    std::string _buttonState; ///< name of the talk button's current picture
};

} // namespace city
