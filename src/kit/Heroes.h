#pragma once

#include "kit/BaseUI.h"

/// The controls that show one hero; each may be missing.
struct HeroTile {
    Image* portrait = nullptr;
    Label *name = nullptr, *level = nullptr, *price = nullptr;
    QuadBatch* power = nullptr;
};
/// How a window draws its heroes.
struct HeroLook {
    const BaseUI* window;
    std::string portrait; ///< its pictures are named so and the hero class: "res_bigrole" and 3
    std::string digits;   ///< of the power
};
/// Fills a tile from `RoleId`, `HeroName` or `Name`, `Lv`, `Power`, `NeedGameMoney`. Names are plain text. Who can't be
/// picked is grey.
void showHero(const HeroTile& tile, const Value& hero, const HeroLook& look, bool isFree = true);

/// Who stands in which place, for teams that are picked from a strip of heroes. Knows no screen.
class HeroSlots
{
public:
    explicit HeroSlots(int places) : _heroes(size_t(places)) {}

    /// Into the first free place. -1 when none is free, or one of the class (`RoleId`) stands already.
    int put(const Value& hero);
    /// Out of its place; those behind close up when asked. Gives the hero, absent for an empty place.
    Value take(int place, bool closeUp = false);
    void clear() { _heroes.assign(_heroes.size(), Value()); }

    const Value& operator[](int place) const { return _heroes[size_t(place)]; }
    int size() const { return int(_heroes.size()); }
    int count() const;
    int placeOf(int roleId) const; ///< -1 = stands nowhere

private:
    std::vector<Value> _heroes;
};

/// The atlas of all outfits, or of the pets, held once for a window until it closes. `ready` comes when its pictures
/// can be had.
void holdOutfits(BaseUI* window, std::function<void()> ready);
void holdPets(BaseUI* window, std::function<void()> ready);

/// A hero of a class in an outfit, his feet at the place. Takes the place of the one that the box showed before. While
/// the window holds the outfits.
void showOutfit(Container* box, int roleId, int outfitId, Point feet, double scale = 1);
