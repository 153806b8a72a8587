#pragma once

#include "kit/Heroes.h"

/// Lets the player pick up to three heroes for a fight by touching their portraits.
class TeamPicker
{
public:
    /// The controls for a hero class, and for a place of the team.
    struct Hero {
        Image* picture;
        Label* level;
        Node* chosen;
    };
    struct Place {
        Image* picture;
        Label* level;
    };
    /// `heroes` is ordered by class, from class 1 on. The controls must exist as long as the window.
    void start(const BaseUI* window, std::vector<Hero> heroes, std::vector<Place> places, std::string emptyPlace);

    /// Sets which hero classes can be picked. Removes heroes from the team if they aren't allowed any more.
    void setAllowed(const std::function<bool(int roleId)>& isFree);
    void clear();
    void pick(int roleId);
    void takeOut(int place); ///< counted from 1

    bool empty() const { return _team.count() == 0; }
    Image* nextFree() const; ///< the first hero who can still be picked; null if there is none
    std::vector<int> classes() const;
    /// The value `key` of each hero in the team, such as "1,3,".
    std::string text(const char* key) const;

private:
    void show();

    const BaseUI* _window = nullptr;
    std::vector<Hero> _heroes;
    std::vector<Place> _places;
    std::string _emptyPlace;
    std::vector<bool> _free;
    HeroSlots _team{3};
};
