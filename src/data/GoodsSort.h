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
