/*
 * Holds fighters by weak references, so one who is gone leaves an empty entry and not a dangling
 * pointer. The queries skip such entries, and remove() clears them out along with the fighter it
 * is given.
 */
#include "battle/fighters/ArmyList.h"

#include "stage/actors/HeroClip.h"

// Duplicates aren't checked: a fighter added twice is counted twice, and remove() takes out both
// entries.
void ArmyList::add(HeroClip* army) { _armies.emplace_back(army); }

void ArmyList::remove(const HeroClip* army)
{
    std::erase_if(_armies, [=](const Weak<HeroClip>& other) { return !other || other == army; });
}

void ArmyList::append(const ArmyList& others)
{
    // The loop walks over a copy, so a list can even be appended to itself.
    for (HeroClip* army : others) add(army);
}

bool ArmyList::has(const HeroClip* army) const
{
    return any([=](const HeroClip& other) { return &other == army; });
}

int ArmyList::size() const
{
    return count([](const HeroClip&) { return true; });
}

HeroClip* ArmyList::first() const
{
    for (const auto& army : _armies)
        if (army) return army.get();
    return nullptr;
}

HeroClip* ArmyList::last() const
{
    for (auto army = _armies.rbegin(); army != _armies.rend(); ++army)
        if (*army) return army->get();
    return nullptr;
}

HeroClip* ArmyList::byId(int id) const
{
    for (const auto& army : _armies)
        if (army && army->_id == id) return army.get();
    return nullptr;
}

void ArmyList::Walk::skipGone()
{
    while (_place < _armies.size() && !_armies[_place]) ++_place;
}
