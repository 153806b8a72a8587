#pragma once

#include "platform/display/Clip.h"

#include <vector>

class HeroClip;
class Battle;

namespace battle
{

enum class Mark { Icon, Aura, Stars, Ice, Shield, Quake, Chain, Rage };

/// Pictures that are shown on a fighter and follow him: his dot on the small map, auras, stars, ice, shields, chains.
class Marks
{
public:
    explicit Marks(Battle& battle) : _battle(battle) {}

    bool has(const HeroClip* army, Mark kind) const;
    void put(HeroClip* army, Mark kind, Node* picture);                    ///< does nothing if he has one
    void put(HeroClip* army, Mark kind, std::vector<Ref<Texture>> frames); ///< loops once per second
    bool remove(const HeroClip* army, Mark kind);
    void removeAll(Mark kind);
    void follow(const HeroClip& army);
    void handOver(Mark kind, const HeroClip& to);

    void addIcon(HeroClip* army);
    void addNotBreakEffect(int id);
    void removeNotBreakEffect(int id);
    void forget(const HeroClip* army); ///< called when he leaves
    void clear();

private:
    struct Entry {
        int armyId;
        Mark kind;
        Ref<Node> picture;
    };
    template <class F> bool removeIf(F goes);

    Battle& _battle;
    std::vector<Entry> _marks;
};

} // namespace battle
