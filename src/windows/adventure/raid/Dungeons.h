#pragma once

#include "data/Common.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"

namespace raid
{

/// In the server's order.
enum : int { GoldRun, Trial, Exp, Material };

struct Dungeon {
    int info, start, price; ///< codes of the requests
    const int* attempts;    ///< how many attempts the player can buy, depending on his VIP level
    const char* question;   ///< asked before an attempt is bought
    int fight;              ///< kind of the fight; 0 = not started by this window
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
