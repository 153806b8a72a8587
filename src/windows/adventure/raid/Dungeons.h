#pragma once

#include "data/Common.h"
#include "data/Identifiers.h"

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
    {11902, 0, 11921, &Common::vipRefreshSpeedFBNum,
     "是否花费<font color='#F600FF'>{0}晶石</font>刷新<font color='#FF0000'>[金币副本]</font>副本挑战次数？", 0,
     NewGuideSort::MoneyRaid},
    {11926, 11925, 11927, &Common::vipSkillRaidNum,
     "是否花费<font color='#F600FF'>{0}晶石</font>刷新<font color='#FF0000'>[技能副本]</font>副本挑战次数？", 0,
     NewGuideSort::SkillRaid},
    {11910, 11911, 11920, &Common::vipRefreshExpFBNum,
     "是否花费<font color='#F600FF'>{0}晶石</font>刷新<font color='#FF0000'>[经验副本]</font>副本挑战次数？",
     BattleKind::ExpRaid, NewGuideSort::ExpRaid},
    {11912, 11913, 11922, &Common::vipRefreshMaterialFBNum,
     "是否花费<font color='#F600FF'>{0}晶石</font>刷新<font color='#FF0000'>[装备副本]</font>副本挑战次数？",
     BattleKind::MaterialRaid, NewGuideSort::EquipRaid},
};

} // namespace raid
