/*
 * Shows the old and the new VIP level side by side, with the new level's privileges taken from
 * vipPrivileges(). Both levels are passed through openWindow() as a list and read back by index,
 * so their order matters.
 */
#include "windows/goods/VipUpGrade.h"

#include "data/Common.h"
#include "kit/Texts.h"
#include "windows/goods/Vip.h"

#include <fmt/format.h>

static WindowMaker maker({.layout = "VipUpGrade", .slot = &Common::vipUpGradeWin},
                         [](const Value& arg) { return make<VipUpGrade>(arg[0].toInt(), arg[1].toInt()); });
void openVipUpGradeWindow(int beforeLv, int afterLv) { openWindow("VipUpGrade", {beforeLv, afterLv}); }

void VipUpGrade::putOff()
{
    // Puts the old level back, so that the rise still counts as not yet shown.
    Common::vipLvBefore = _beforeLv;
    closeWin();
}

void VipUpGrade::initialize()
{
    _originalVipLv->setTexture(selectResByName(fmt::format("res_vip{}", _beforeLv)));
    _upVipLv->setTexture(selectResByName(fmt::format("res_vip{}", _afterLv)));
    showLongText(_vipGift, vipPrivileges(_afterLv), {.size = 18, .leading = 8});
}
