#pragma once

#include "battle/Outcome.h"
#include "platform/base/Value.h"
#include "platform/time/Timer.h"

class HeroClip;
class Node;
class Battle;

namespace battle
{

/// Handles deaths, bodies, dropped boxes, and the question whether a death decides the fight.
class Deaths
{
public:
    explicit Deaths(Battle& battle);

    void killArmy(HeroClip* attacker, HeroClip* target); ///< called when his HP reach 0
    void delArmy(HeroClip* target);                      ///< called when his body has faded
    void checkBattleOver(int camps, bool isOver);        ///< `isOver`: the body has gone as well
    void judgeAgain();                                   ///< for deaths that came while nothing could be decided
    void drop(HeroClip& army);                           ///< shows his goods, each in a box
    void clear(); ///< hands over all boxes, also those of the dead who still fade, and stops the cheering

private:
    /// A dropped box: hops, waits for the leader, flies to the bag.
    struct Box {
        enum { Hops, Waits, Flies } state = Hops;
        Ref<Node> picture;
        Value goods;
        double ground = 0, time = 0;
    };
    void throwBack(const HeroClip& attacker, HeroClip& target);
    void forgetTarget(const HeroClip& dead);
    void leaveLists(HeroClip& target);
    Outcome outcome(bool ownFell) const;
    void endFight(bool isWon);
    void sendResult(bool isWon);
    void endTrial(bool isWon);
    void cheer();
    void stepBoxes(double seconds);
    void takeBox(Box& box);
    void handOver(const Node* picture);

    Battle& _battle;
    std::vector<Box> _boxes;
    Delayed _cheering;
};

} // namespace battle
