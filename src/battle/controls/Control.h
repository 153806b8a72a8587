#pragma once

#include "platform/time/Tween.h"

#include <map>
#include <string>

class HeroClip;
class Image;
class KeyEvent;
class Battle;

namespace battle
{

/// Steers the leader: keys and stick, the way to the next area, and the warnings for low HP and MP.
class Control
{
public:
    explicit Control(Battle& battle) : _battle(battle) {}

    void start(); ///< connects the keys
    void releaseKeys();
    void myAction(double seconds);
    void checkMyHeroHpMp();
    void skillNote(int action);
    void clearWarnings();
    std::string notes() const; ///< the skills that the leader has used, as text for the result
    bool _isGoOnAtk = false;   ///< the attack key is held down

private:
    struct Note {
        std::string roleName, skillName;
        int count;
    };
    void keydown(KeyEvent& event);
    void keyup(KeyEvent& event);
    void takeOrder(HeroClip& leader);
    void goOnWay(HeroClip& leader);
    void arrive(HeroClip& leader, bool isNear);
    void myMoveAction(HeroClip& leader, double seconds);
    void keepInside(HeroClip& leader);
    double moveCamera(HeroClip& leader, double seconds);
    void showAim(HeroClip& leader, double scroll);

    Battle& _battle;
    Ref<Image> _redFrame;            ///< shown while HP are low
    std::map<int, Note> _skillNotes; ///< by action
};

} // namespace battle
