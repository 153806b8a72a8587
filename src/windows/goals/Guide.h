#pragma once

#include "childclass/GuideClass.h"
#include "data/Windows.h"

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
