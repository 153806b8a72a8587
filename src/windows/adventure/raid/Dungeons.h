#pragma once

#include "data/Common.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"

namespace raid
{

/// In the order in which the server numbers them.
enum : int { GoldRun, Trial, Exp, Material };

struct Dungeon {
    int info, start, price; ///< the requests
    const int* attempts;    ///< that the VIP level lets one buy
    const char* question;   ///< before one is bought
    int fight;              ///< its kind, 0 = none that this window opens
    int guide;
};
constexpr Dungeon kDungeons[] = {
    {11902, 0, 11921, &Common::vipRefreshSpeedFBNum, Inter::Raid_ConfirmRefreshMoneyNum, 0, NewGuideSort::MoneyRaid},
    {11926, 11925, 11927, &Common::vipSkillRaidNum, Inter::Raid_ConfirmRefreshSkillNum, 0, NewGuideSort::SkillRaid},
    {11910, 11911, 11920, &Common::vipRefreshExpFBNum, Inter::Raid_ConfirmRefreshExpNum, BattleKind::ExpRaid,
     NewGuideSort::ExpRaid},
    {11912, 11913, 11922, &Common::vipRefreshMaterialFBNum, Inter::Raid_ConfirmRefreshMaterialNum,
     BattleKind::MaterialRaid, NewGuideSort::EquipRaid},
};

} // namespace raid
