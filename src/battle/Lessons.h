#pragma once

#include <utility>

struct Touch;
class HeroClip;
class MyButton;
class Battle;

namespace battle
{

/// What the guide does with a fight: places, touches on the button that it points at, walks, the show of new skills.
class Lessons
{
public:
    explicit Lessons(Battle& battle) : _battle(battle) {}

    void hold(); ///< the fight stands still and the enemies with it, while somebody listens
    void resume();
    void touched(const MyButton& button, const Touch& touch);
    void place(HeroClip& army, int& number); ///< the number of those who have been placed with him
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
    std::pair<int, int> _cast; ///< the row at which a button was pressed last
    bool _isWalking = false;   ///< the screen takes no touches until the leader is there
};

} // namespace battle
