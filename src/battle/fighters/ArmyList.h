#pragma once

#include "platform/base/Object.h"

#include <cstddef>
#include <vector>

class HeroClip;

/// A list of fighters. Fighters that leave the scene disappear from every list. They may leave or join while somebody
/// iterates over it: the loop skips those who left and doesn't reach those who joined.
class ArmyList
{
public:
    void add(HeroClip* army);
    void remove(const HeroClip* army);
    void clear() { _armies.clear(); }
    void append(const ArmyList& others);

    bool has(const HeroClip* army) const;
    int size() const;
    bool empty() const { return !first(); }
    HeroClip* first() const;
    HeroClip* last() const;
    HeroClip* byId(int id) const;
    template <class F> int count(F holds) const
    {
        int number = 0;
        for (HeroClip* army : *this) number += bool(holds(*army));
        return number;
    }
    template <class F> bool any(F holds) const
    {
        for (HeroClip* army : *this)
            if (holds(*army)) return true;
        return false;
    }

    struct End {
    };
    class Walk
    {
    public:
        explicit Walk(std::vector<Weak<HeroClip>> armies) : _armies(std::move(armies)) { skipGone(); }
        HeroClip* operator*() const { return _armies[_place].get(); }
        Walk& operator++()
        {
            ++_place;
            skipGone();
            return *this;
        }
        bool operator!=(End) const { return _place < _armies.size(); }

    private:
        void skipGone();
        std::vector<Weak<HeroClip>> _armies;
        size_t _place = 0;
    };
    Walk begin() const { return Walk(_armies); }
    End end() const { return {}; }

private:
    std::vector<Weak<HeroClip>> _armies;
};
