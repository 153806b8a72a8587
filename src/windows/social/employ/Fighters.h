#pragma once

#include "kit/Heroes.h"

/// Who is picked for a fight: own heroes, and one for hire. Knows no screen.
class Fighters
{
public:
    explicit Fighters(int places) : _slots(places) {}

    /// {RoleId, Id, Lv, Power}, with `IsEmploy` for one who is hired. Into the next place; when all are taken, instead
    /// of the last one.
    void put(const Value& hero);
    void takeOut(int place) { _slots.take(place, true); }
    /// Why somebody can't be hired now; none: he can.
    const char* whyNotHire(const Value& offer) const;

    const Value& operator[](int place) const { return _slots[place]; }
    int size() const { return _slots.size(); }
    bool empty() const { return _slots.count() == 0; }
    bool has(int roleId) const { return _slots.placeOf(roleId) >= 0; }
    int placeOfHire(int id) const; ///< -1 = he isn't hired
    Value hired() const;           ///< absent without one

    int power() const;
    int price() const; ///< in gold; who was paid before is free
    std::vector<int> classes() const;
    // How the start of a dungeon names them
    std::string roleStr() const;   ///< ",57,": the hired one in his place
    std::string myRoleStr() const; ///< "11,13"; begins with "," when the captain is hired

private:
    HeroSlots _slots;
};
