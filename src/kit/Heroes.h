#pragma once

#include "kit/BaseUI.h"

/// The controls that show one hero; each may be null.
struct HeroTile {
    Image* portrait = nullptr;
    Label *name = nullptr, *level = nullptr, *price = nullptr;
    QuadBatch* power = nullptr;
};
/// How a window draws its heroes.
struct HeroLook {
    const BaseUI* window;
    std::string portrait; ///< prefix of the portraits' names: "res_bigrole" + hero class
    std::string digits;   ///< pictures of the power's digits
};
/// Fills a tile from the keys `RoleId`, `HeroName` or `Name`, `Lv`, `Power` and `NeedGameMoney`. Heroes that can't be
/// chosen are grey.
void showHero(const HeroTile& tile, const Value& hero, const HeroLook& look, bool isFree = true);

/// A team whose members the player picks from a list of heroes. Pure data, without controls.
class HeroSlots
{
public:
    explicit HeroSlots(int places) : _heroes(size_t(places)) {}

    /// Puts the hero into the first free place. Returns -1 if there is none, or if the team already has a hero of this
    /// class (`RoleId`).
    int put(const Value& hero);
    /// Removes and returns the hero at a place, or an absent value. With `closeUp` the heroes behind him move up.
    Value take(int place, bool closeUp = false);
    void clear() { _heroes.assign(_heroes.size(), Value()); }

    const Value& operator[](int place) const { return _heroes[size_t(place)]; }
    int size() const { return int(_heroes.size()); }
    int count() const;
    int placeOf(int roleId) const; ///< -1 = not in the team

private:
    std::vector<Value> _heroes;
};

/// Keeps the atlas of all outfits, or of all pets, loaded until the window closes. `ready` is called when it can be
/// used.
void keepOutfitsLoaded(BaseUI* window, std::function<void()> ready);
void keepPetsLoaded(BaseUI* window, std::function<void()> ready);

/// Shows a hero in an outfit, in place of the one that the box showed before. Call keepOutfitsLoaded() first.
void showOutfit(Container* box, int roleId, int outfitId, Point feet, double scale = 1);
