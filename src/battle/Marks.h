#pragma once

#include "platform/display/Clip.h"

#include <vector>

class HeroClip;
class Battle;

namespace battle
{

enum class Mark { Icon, Aura, Stars, Ice, Shield, Quake, Chain, Rage };

/// What shows on a fighter and follows him: his point on the small map, aura, stars, ice, shield, chain.
class Marks
{
public:
    explicit Marks(Battle& battle) : _battle(battle) {}

    bool has(const HeroClip* army, Mark kind) const;
    void put(HeroClip* army, Mark kind, Node* picture);                    ///< unless he has one
    void put(HeroClip* army, Mark kind, std::vector<Ref<Texture>> frames); ///< loops once a second
    bool remove(const HeroClip* army, Mark kind);
    void removeAll(Mark kind);
    void follow(const HeroClip& army);
    void handOver(Mark kind, const HeroClip& to);

    void addIcon(HeroClip* army);
    void addNotBreakEffect(int id);
    void removeNotBreakEffect(int id);
    void forget(const HeroClip* army); ///< he leaves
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
