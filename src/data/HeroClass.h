#pragma once

/// The player's five heroes, one of each class. Higher ids are monsters.
namespace HeroClass
{
enum : int {
    Warrior = 1,
    Mage = 2,
    Archer = 3,
    Alchemist = 4,
    Assassin = 5,
};
inline constexpr int kCount = 5;
constexpr bool isHero(int roleId) { return roleId >= Warrior && roleId <= Assassin; }
constexpr bool isCaster(int roleId) { return roleId == Mage || roleId == Alchemist; } ///< attacks with `MAtk`
} // namespace HeroClass
