#pragma once

#include <utility>

struct Touch;
class HeroClip;
class MyButton;
class Battle;

namespace battle
{

/// What the new-player guide does in a fight: placing fighters, touches on the buttons that it points at, walks, and
/// new skills.
class Lessons
{
public:
    explicit Lessons(Battle& battle) : _battle(battle) {}

    void hold(); ///< pauses the fight and the enemies while the player reads
    void resume();
    void touched(const MyButton& button, const Touch& touch);
    void place(HeroClip& army, int& number); ///< `number` counts the fighters placed so far
    void jumpMapNew(const Touch& touch);
    void newguideMove();
    void myHeroMoveTo(int x);
    void moveFinish();
    void newguideMoveFin();
    void taskAction();
    void removeNpc();

private:
    void attack(bool began);
    void combo();
    void setAi();
    void walk(int x);
    void startNewGuide();

    Battle& _battle;
    std::pair<int, int> _cast; ///< the row of the guide in which a skill button was last pressed
    bool _isWalking = false;   ///< touches are disabled until the leader has arrived
};

} // namespace battle
