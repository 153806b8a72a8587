#include "stage/Lanes.h"

#include "city/Kinds.h"
#include "platform/display/Painter.h"
#include "stage/actors/Hero.h"

#include <algorithm>

constexpr double kBehind[] = {0, -8, 7};          ///< px down
constexpr double kPartners[] = {-26, 24};         ///< px, so that three partners in one place can be told apart
constexpr double kBeside[] = {-11, 5, 12, -4, 0}; ///< px, for the enemies of a wave
constexpr double kLooker = 18;                    ///< px down, for those who watch a duel

Point Lanes::shift(const Node& actor)
{
    if (auto* hero = dynamic_cast<const Hero*>(&actor)) {
        bool isWalker = hero->_resSortId == 0 || hero->_resSortId == ResSort::Npc;
        if (!hero->_hero || hero->_hero->isOwn() || !isWalker) return {};
        return {0, kBehind[std::hash<std::string>()(hero->name()) % std::size(kBehind)]};
    }
    auto* clip = dynamic_cast<const HeroClip*>(&actor);
    if (!clip || clip->_id <= 0) return {};
    if (clip->_isLooker) return {0, kLooker};
    if (clip->_isLeader || clip->_isBoss || clip->isTown()) return {};
    return {clip->isHero() ? kPartners[clip->_roleId % 2] : kBeside[clip->_id % std::size(kBeside)],
            kBehind[clip->_id % std::size(kBehind)]};
}

static bool isPet(const Node& actor)
{
    if (auto* hero = dynamic_cast<const Hero*>(&actor)) return hero->_isPet;
    auto* clip = dynamic_cast<const HeroClip*>(&actor);
    return clip && clip->_isPet;
}

/// Fighters who stand further down cover the others. Skills and hits keep their place in the order.
void Lanes::draw(Painter& painter)
{
    _all.clear();
    _fighters.clear();
    for (int i = 0; i < count(); ++i) {
        Node* node = childAt(i);
        auto* fighter = dynamic_cast<const HeroClip*>(node);
        if (!fighter && !node->visible()) continue; // most are pooled effects; hidden fighters keep their place
        Point by = shift(*node);
        double lane = fighter && fighter->_isLooker ? -by.y : by.y; // behind those who fight
        if (isPet(*node)) by.y += kPetDown;
        _all.push_back({node, by, lane, fighter != nullptr});
        if (_all.back().isFighter) _fighters.push_back(_all.back());
    }
    std::ranges::stable_sort(_fighters, {}, [](const Standing& fighter) { return fighter.lane; });
    const Matrix street = painter.matrix();
    auto next = _fighters.begin();
    for (const Standing& place : _all) {
        const Standing& drawn = place.isFighter ? *next++ : place;
        painter.transform(street, {1, 0, 0, 1, drawn.by.x, drawn.by.y});
        painter.draw(drawn.node);
    }
    painter.transform(street, {});
}
