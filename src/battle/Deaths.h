#pragma once

#include "battle/Outcome.h"
#include "platform/base/Value.h"
#include "platform/time/Timer.h"

class HeroClip;
class Node;
class Battle;

namespace battle
{

/// Who dies, who leaves, what falls, and whether that decides the fight.
class Deaths
{
public:
    explicit Deaths(Battle& battle);

    void killArmy(HeroClip* attacker, HeroClip* target); ///< his HP have run out
    void delArmy(HeroClip* target);                      ///< his body has faded
    void checkBattleOver(int camps, bool isOver);        ///< `isOver`: the body has gone, too
    void judgeAgain();                                   ///< what fell while nothing could be decided
    void showBox(double x, double y, const Value& goods);
    void clear(); ///< boxes that nobody has hand over their goods, and nobody cheers any more

private:
    /// What has fallen: hops, waits for the leader, flies to the corner.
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
