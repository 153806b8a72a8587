#pragma once

#include <string>

struct Touch;
class HeroClip;
class Battle;

namespace battle
{

/// What the guide does with a fight: touches on the button that it points at, walks, the show of new skills.
class Lessons
{
public:
    explicit Lessons(Battle& battle) : _battle(battle) {}

    void touchSkill(const std::string& route, const Touch& touch);
    void jumpMapNew(const Touch& touch);
    void newguideMove();
    void myHeroMoveTo(int x);
    void moveFinish();
    void newguideMoveFin();
    void taskAction();
    void removeNpc();

private:
    bool cast(HeroClip& leader, int button, int action);
    void castNewSkill(HeroClip& leader, bool began);
    void attack(bool began);
    void combo();
    void setAi();
    void resume();
    void walk(int x);
    void startNewGuide();

    Battle& _battle;
    int _currstep = 0; ///< at which the fourth button was pressed last
    bool _hasCastNewSkill = false;
    bool _isWalking = false; ///< the screen takes no touches until the leader is there
};

} // namespace battle
