/*
 * Shows the VIP progress and, apart from it, the privileges of one level at a time. The progress
 * comes from the figures in Common, which refreshData() reads once 12205 is answered; the
 * privileges come from the local table and need no answer. The level being browsed is separate
 * from the player's own.
 */
#include "windows/goods/Vip.h"

#include "data/Common.h"
#include "data/SQLite.h"
#include "kit/Ask.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Numbers.h"
#include "kit/Texts.h"
#include "windows/goals/First.h"

#include <fmt/format.h>

static WindowMaker maker({.layout = "Vip", .slot = &Common::vipWin, .codes = {12200, 12298}, .closeOrder = 15},
                         [](const Value&) { return make<Vip>(); });
// Players still at level 0 get the other window, unless the caller passes false.
void openVipWindow(bool isOpenFristWin) { isOpenFristWin && !Common::vipLv ? openFirstWindow() : openWindow("Vip"); }

void Vip::initialize()
{
    constexpr Point kGlowShift{10, -7};
    _glow = make<Clip>(selectResArrByName("res_vipIconeffect"), 12);
    _glow->setTouchable(false);
    _glow->setVisible(false);
    playClip(this, _glow, {_img_vipIcon->x() + kGlowShift.x, _img_vipIcon->y() + kGlowShift.y},
             {.pivot = ClipStyle::Own, .loop = true});
    // The progress parts start hidden, since the figures aren't up to date before the answer.
    showOnly({},
             {_container_fullVipBox, _container_needMoneyBox, _container_vipGiftBox, _img_vipIcon, _progress_vipexp});
    ask(this, 12205, {}, [this](const Value&) { refreshData(); });
    // Level 0 has to be raised to 1 here, because setNowVIPInfoLv() would turn it into 13.
    setNowVIPInfoLv(std::max(Common::vipLv, 1));
}

void Vip::refreshData()
{
    constexpr double kFullBar = 307;
    int level = Common::vipLv, now = Common::nowVipExp, next = Common::maxVipExp;
    bool isHighest = level >= MAX_VIP_LV;
    _lbl_vipExp->setText(fmt::format("{}/{}", now, next));
    showBar(_progress_vipexp, kFullBar, now, next);
    _container_fullVipBox->setVisible(isHighest);
    _container_needMoneyBox->setVisible(!isHighest);
    _img_vipIcon->setTexture(selectResByName(fmt::format("res_vip{}", level)));
    _img_vipIcon->setVisible(true);
    _glow->setVisible(level > 0);
    // The highest level has no next one, so there is neither a remaining sum nor a next icon to
    // show.
    if (isHighest) return;
    _lbl_vipNeedMoney->setText(next - now);
    _img_nextVipIcon->setTexture(commonPicture(fmt::format("vipIcon{}", level + 1)));
}

void Vip::openVipGiftBox()
{
    _container_vipGiftBox->setVisible(true);
    _btn_lookVipPowerBt->setVisible(false);
}

void Vip::setNowVIPInfoLv(int level)
{
    // Wraps around at both ends: 14 becomes 1, and 0 becomes 13.
    _nowVIPInfoLv = level > MAX_VIP_LV ? 1 : level < 1 ? MAX_VIP_LV : level;
    _img_VipLvPowerIcon->setTexture(selectResByName(fmt::format("res_privilegefont{}", _nowVIPInfoLv)));
    showLongText(_txa_vipGiftList, vipPrivileges(_nowVIPInfoLv), {.size = 20, .leading = 8});
}

std::string vipPrivileges(int level)
{
    return SQLite::rowById("SELECT Info FROM vipfunction WHERE VipLv = :id", level)["Info"].toText();
}
