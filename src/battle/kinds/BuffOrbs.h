#pragma once

#include "kit/MaskSprite.h"

#include <map>
#include <vector>

class HeroClip;
class TouchEvent;
class Battle;

namespace battle
{

/// The orbs of the exp raid. They float over the field until the leader jumps into one or the player taps it. Then all
/// enemies freeze, or the player's side hits harder, until the icon's time is up.
class BuffOrbs
{
public:
    explicit BuffOrbs(Battle& battle) : _battle(battle) {}

    void nextRound(int round); ///< ends the current effects; every second round brings an orb
    void hitBuff(const HeroClip& leader);
    void clearAllBuff();

private:
    struct Kind;
    struct Orb {
        Ref<Container> picture;
        const Kind* kind;
        int way; ///< 1 = to the right, -1 = to the left
    };
    static const Kind kKinds[];
    void changeBuffEffect();
    void clearGetBuff();
    void add(const Kind& kind);
    void step();
    template <class F> void takeIf(F isTaken);
    void getBuffEffect(const Kind& kind, Point at);
    void begin(const Kind& kind);
    void end(const Kind& kind);

    Battle& _battle;
    std::vector<Orb> _orbs;
    std::map<const Kind*, Ref<MaskSprite>> _icons; ///< of each kind that was taken, until its time is up
    bool _listens = false;
};

} // namespace battle
