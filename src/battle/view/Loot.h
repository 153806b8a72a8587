#pragma once

#include "platform/base/Value.h"

class HeroClip;
class Node;
class Battle;

namespace battle
{

/// The boxes that enemies leave behind. Each hops, waits for the leader, and flies to the bag.
class Loot
{
public:
    explicit Loot(Battle& battle);

    void drop(HeroClip& army); ///< shows his goods, each in a box
    void clear();              ///< hands over all boxes, also those of the dead who still fade

private:
    struct Box {
        enum { Hops, Waits, Flies } state = Hops;
        Ref<Node> picture;
        Value goods;
        double ground = 0, time = 0;
    };
    void step(double seconds);
    void take(Box& box);
    void handOver(const Node* picture);

    Battle& _battle;
    std::vector<Box> _boxes;
};

} // namespace battle
