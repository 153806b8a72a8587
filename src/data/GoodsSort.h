#pragma once

namespace GoodsSort
{
enum : int {
    Equip = 1,
    Item = 2,
    Material = 3,
    Money = 4, ///< crystals
    Task = 5,
    GameMoney = 6, ///< gold
    LightStone = 7,
    CardPart = 8,
    Jewel = 9,
    Skill = 13,
    MySteryShop = 14,
    BlackMarket = 15,
};
}

/// The kinds of goods that code names. server/replies/goods.json describes them.
namespace GoodsId
{
enum : int {
    // Added to a balance instead of the bag
    Crystals = 1,
    Gold = 2,
    Exp = 3,
    GuildPoints = 5,
    // In the bag
    LifePotion = 28,
    MagicPotion = 29,
    Herb = 32,
    Lingzhi = 33,
    Iron = 41,
    RefiningStone = 42, ///< for advances and breakthroughs
    PetFood = 43,
    HuntTicket = 55,
    LightStone = 56,
    FirstRecastStone = 180, ///< the ones for higher ranks follow
    CardPage = 301,
    Magnet = 404,
    Shield = 405,
};
}
