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

/// What an item does when it is used. Other items are potions and food.
namespace ItemSort
{
enum : int {
    SkillPoints = 2,
    LightStone = 7,
    Stamina = 9,
    Exp = 11, ///< for all heroes, like the levels
    Gold = 12,
    Levels = 13,
    DungeonTicket = 14, ///< another attempt
    HuntTicket = 15,
    VipCard = 16,
};
}

/// The ids of the goods that the code refers to. server/replies/goods.json describes them.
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
