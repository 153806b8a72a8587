#pragma once

#include "platform/time/Timer.h"

class HeroClip;
class Battle;

namespace battle
{

/// Partners step in beside the leader: the button, who is ready, the entry behind the dark, the end.
class Combo
{
public:
    explicit Combo(Battle& battle) : _battle(battle) {}

    void start(); ///< hears the timer of the offer
    void firendSkill();
    void changeFirendButton(bool isEnabled, int roleId);
    int isNeedArmy(int role, int pos) const;
    int isNeedArmySkill(int role, int pos) const;
    void changeParAction(int role, int dist, int action, int side, int pos);
    int getTeamNum() const;
    void partnerMoveEnded(HeroClip& partner);
    void end(); ///< at once: one of them has been killed
    void addBlackBg();
    void removeBlackBg();

private:
    enum Readiness { Ready = 0, Locked = 4, Missing = -1 };
    HeroClip* partner(int role, int pos) const;
    void checkEnd();

    Battle& _battle;
    Delayed _lock;
    bool _isCalling = false; ///< the second partner is still to come
    int _shownRole = 0;      ///< on the button
};

} // namespace battle
