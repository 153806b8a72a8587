#pragma once

#include "childclass/GuideClass.h"
#include "data/Windows.h"

/// Where something can be had, and so which window opens.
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

/// Where to get what the player lacks: a list of ways, each leads to its place.
class Guide : public GuideClass
{
public:
    static constexpr const char *TIP_TYPE_GOLD = "tipTypeGold", *TIP_TYPE_MONEY = "tipTypeMoney",
                                *TIP_TYPE_MATERIAL = "tipTypeMaterial", *TIP_TYPE_CARD = "tipTypeCard",
                                *TIP_TYPE_GEM = "tipTypeGem";

    /// A material is known by its `GoodsId` and `GoodsSortId`, a card by its `CardId`. The callback gets the way.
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
/// The callback gets the GuideType of the place that the player has gone to.
void openGuideWindow(const std::string& tipType, const Value& guideData = {},
                     std::function<void(int way)> callBack = {});
