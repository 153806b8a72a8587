/*
 * Looks up the rows of `vipfunctioneff` for the player's VIP level and writes each known effect
 * through a table of pointers to members of Common. Common::vipLv has to be set before, as
 * Session::takePlayer() does.
 */
#include "kestor/Vip.h"

#include "data/Common.h"
#include "data/Members.h"
#include "data/SQLite.h"

#include <algorithm>

namespace C = Common;

// By `vipfunctioneff`.VipEffId. Numbers get the value of `Num`; flags are true if it is 1.
static const std::pair<int, Member> kEffects[] = {
    {1, &C::vipRefreshSpeedFBNum},
    {2, &C::vipRefreshExpFBNum},
    {3, &C::vipRefreshMaterialFBNum},
    {7, &C::vipIsOpenStrengthenTen},
    {8, &C::vipIsAllowBuyAlchemy},
    {9, &C::vipIsAllowBuySkillPoint},
    {11, &C::vipIsOpenRefreshShop},
    {12, &C::vipIsAllowBuyArenaNum},
    {13, &C::vipBuyDoubleRewardNum},
    {14, &C::vipBuyMoneyNum},
    {15, &C::vipDailyGift},
    {16, &C::vipGiftByOnce},
    {17, &C::vipSpMaxNum},
    {18, &C::vipIsStrengthenNoTime},
    {19, &C::vipFreeGoldRaid},
    {20, &C::vipFeedNum},
    {21, &C::vipForceNum},
    {22, &C::vipIsOpenMySteryShop},
    {23, &C::vipIsOpenBlackMarket},
    {24, &C::vipUseStoneMaxNum},
    {25, &C::vipSkillRaidNum},
    {32, &C::vipSweepByOneStar},
    {33, &C::vipRepeateSweep},
    {36, &C::vipCardNum},
};

void kestor::selectVipEffect()
{
    Value rows = SQLite::queryById("SELECT * FROM vipfunctioneff WHERE VipLv = :id", Common::vipLv);
    for (const Value& row : rows) {
        int id = row["VipEffId"].toInt(), number = row["Num"].toInt();
        auto effect = std::find_if(std::begin(kEffects), std::end(kEffects), [&](auto& e) { return e.first == id; });
        // An id that the table doesn't list, such as 4, is skipped.
        if (effect == std::end(kEffects)) continue;
        // The type of the pointer chooses the conversion: with a Num of 5, a counter becomes 5 and
        // a flag false. An effect without a row at this level keeps its earlier value.
        if (auto* counter = std::get_if<int*>(&effect->second)) **counter = number;
        if (auto* flag = std::get_if<bool*>(&effect->second)) **flag = number == 1;
    }
}
