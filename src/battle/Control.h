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

/// Steers the leader: keys and stick, the way to the next area, the warnings of low HP and MP.
class Control
{
public:
    explicit Control(Battle& battle) : _battle(battle) {}

    void start(); ///< the keys
    void releaseKeys();
    void myAction(double seconds);
    void checkMyHeroHpMp();
    void skillNote(int action);
    void clearWarnings();
    std::string notes() const; ///< what the leader used, as the result tells it
    bool _isGoOnAtk = false;   ///< the attack key is held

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
    Ref<Image> _redFrame;            ///< of low HP
    std::map<int, Note> _skillNotes; ///< by action
};

} // namespace battle
