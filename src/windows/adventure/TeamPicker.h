#pragma once

#include "kit/Heroes.h"

/// Three places for a fight, filled from the player's heroes by touching them.
class TeamPicker
{
public:
    /// The controls of a hero class, and of a place.
    struct Hero {
        Image* picture;
        Label* level;
        Node* chosen;
    };
    struct Place {
        Image* picture;
        Label* level;
    };
    /// `heroes` by class from 1 on. The controls stand as long as the window.
    void start(const BaseUI* window, std::vector<Hero> heroes, std::vector<Place> places, std::string emptyPlace);

    /// Opens the choice; only some may be picked. Who stands in a place stays there if he still may.
    void offer(const std::function<bool(int roleId)>& isFree);
    void clear();
    void pick(int roleId);
    void takeOut(int place); ///< from 1

    bool empty() const { return _team.count() == 0; }
    Image* nextFree() const; ///< the first who may still be picked; null without one
    std::vector<int> classes() const;
    /// "1,3,": a value of each hero of the team.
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
