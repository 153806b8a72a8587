#include "battle/BattleFun.h"

#include "data/Windows.h"

void BattleFun::changeButton(int, int) { notBuilt("BattleFun::changeButton"); }
void BattleFun::hideButton(bool) { notBuilt("BattleFun::hideButton"); }
Point BattleFun::getButtonPos(int)
{
    notBuilt("BattleFun::getButtonPos");
    return {};
}

static bool isHeroClass(int roleId) { return roleId >= 1 && roleId <= 5; }

int BattleFun::autoStartHitNum(int roleId, bool isJump)
{
    if (!isHeroClass(roleId)) return 0;
    return isJump ? 12 : 3;
}

int BattleFun::autoGoOnHitNum(int roleId, bool isJump)
{
    if (!isHeroClass(roleId)) return 0;
    if (isJump) return 14;
    return roleId == 2 || roleId == 5 ? 7 : 6;
}
