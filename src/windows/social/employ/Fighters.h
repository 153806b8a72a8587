#pragma once

#include "kit/Heroes.h"

/// The heroes chosen for a fight: the player's own, and one hired. Contains no UI.
class Fighters
{
public:
    explicit Fighters(int places) : _slots(places) {}

    /// Puts a hero into the next free place, or replaces the last hero if there is none. `hero` is {RoleId, Id, Lv,
    /// Power}, with `IsEmploy` if he is hired.
    void put(const Value& hero);
    void takeOut(int place) { _slots.take(place, true); }
    /// Why a hero can't be hired now; null if he can.
    const char* whyNotHire(const Value& offer) const;

    const Value& operator[](int place) const { return _slots[place]; }
    int size() const { return _slots.size(); }
    bool empty() const { return _slots.count() == 0; }
    bool has(int roleId) const { return _slots.placeOf(roleId) >= 0; }
    int placeOfHire(int id) const; ///< -1 if he isn't hired
    Value hired() const;           ///< absent if nobody is hired

    int power() const;
    int price() const; ///< in gold; 0 if he was paid before
    std::vector<int> classes() const;
    // Fields of the request that starts a dungeon
    std::string roleStr() const;   ///< ",57,": id of the hired hero, in his place
    std::string myRoleStr() const; ///< "11,13": ids of the player's own; begins with "," when the captain is hired

private:
    HeroSlots _slots;
};
