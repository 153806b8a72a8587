#pragma once

#include "childclass/GuideClass.h"
#include "data/Windows.h"

/// The places where the player can get something.
namespace GuideType
{
enum : int {
    TYPE_1_NORMAL_MAP = 1,
    TYPE_2_ELITE_MAP = 2,
    TYPE_3_RAID_SKILL = 3,
    TYPE_4_RAID_MATERIAL = 4,
    TYPE_5_RAID_GOLD = 5,
    TYPE_6_BABLE = 6,
    TYPE_7_RAID_TEAM = 7,
    TYPE_8_ARENA = 8,
    TYPE_9_MAZE = 9,
    TYPE_10_GOLD_TREE = 10,
    TYPE_11_GUILD_DARE = 11,
    TYPE_12_TASK = 12,
    TYPE_13_ACHIEVEMENT = 13,
    TYPE_14_ACTIVITY = 14,
    TYPE_15_STORE = 15,
    TYPE_16_GAME_SHOP = 16,
};
}

/// Lists the places where the player can get what he lacks. Each row has a button that opens the place.
class Guide : public GuideClass
{
public:
    static constexpr const char *TIP_TYPE_GOLD = "tipTypeGold", *TIP_TYPE_MONEY = "tipTypeMoney",
                                *TIP_TYPE_MATERIAL = "tipTypeMaterial", *TIP_TYPE_CARD = "tipTypeCard",
                                *TIP_TYPE_GEM = "tipTypeGem";

    /// `guideData` has the `GoodsId` and `GoodsSortId` of a material, or the `CardId` of a card. `callBack` gets the
    /// GuideType of the chosen row.
    Guide(std::string tipType, Value guideData, Value callBack);

private:
    void initialize() override;
    void showWays(const Value& ways);
    void go(const Value& way);

    std::string _tipType;
    Value _guideData, _callBack;
};

namespace Common
{
inline Slot<Guide> guideWin;
}
/// `callBack` gets the GuideType of the place that the player has chosen.
void openGuideWindow(const std::string& tipType, const Value& guideData = {},
                     std::function<void(int way)> callBack = {});
