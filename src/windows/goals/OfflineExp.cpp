/*
 * Lets the player claim the experience and gold gathered offline, each either free or in a larger
 * paid form for crystals. Both kinds are described by a Side, which names the request, the keys of
 * the amounts and price in the server's record, and the shared time in Common. Choosing or
 * claiming changes the Side or the record, and refreshWindowByData() then redraws everything from
 * them.
 */
#include "windows/goals/OfflineExp.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"

#include <algorithm>
#include <fmt/format.h>

static WindowMaker
    maker({.layout = "OfflineExp", .slot = &Common::offlineExpWin, .codes = {13500, 13598}, .closeOrder = 35},
          [](const Value&) { return make<OfflineExp>(); });
void openOfflineExpWindow() { openWindow("OfflineExp"); }

constexpr int kVipForGold = 3, kHighestLv = 100;
constexpr double kNumberWidth = 151;

void OfflineExp::initialize()
{
    // The order is request, key of the free amount, key of the paid amount, key of the price, and
    // the time that is cleared when nothing is left.
    _exp = {13501, "GetExp", "GetExp_Money", "NeedMoney_Exp", &Common::offlineExpTime};
    _gold = {13502, "GetGameMoney", "GetGameMoney_Money", "NeedMoney_GameMoney", &Common::offlineGoldTime};
    for (MyToggleButton* toggle : {_tbtn_selectExpGem.get(), _tbtn_selectGoldGem.get()}) toggle->setIsSelectAble(true);
    showButtons();
    askView(this, 13500, {}, [this](const Value& info) {
        _data_offlineInfo = info;
        refreshWindowByData();
    });
}

void OfflineExp::choose(Side& side)
{
    side.isPaid = !side.isPaid;
    refreshWindowByData();
}

bool OfflineExp::isWaiting()
{
    // Gold counts only from VIP level 3, since below that showButtons() hides its claim buttons.
    return Common::offlineExpTime || (Common::offlineGoldTime && Common::vipLv >= kVipForGold);
}

// Claiming -----------------------------------------------------------------------------------------------------

bool OfflineExp::isEmpty(const Side& side) const
{
    // Both amounts must be 0, whichever form is chosen at the moment.
    return !_data_offlineInfo[side.free].toInt64() && !_data_offlineInfo[side.paid].toInt64();
}

int OfflineExp::amount(const Side& side) const
{
    return std::max(0, _data_offlineInfo[side.isPaid ? side.paid : side.free].toInt());
}

void OfflineExp::claim(Node* pressed, Side& side, bool forCrystals)
{
    if (!_data_offlineInfo.isRecord()) return;
    // For an empty side refreshWindowByData() has already set the price to 0, so this check asks
    // for no crystals there.
    if (forCrystals && !canPay({.crystals = _data_offlineInfo[side.price].toInt()})) return;
    if (isEmpty(side)) return Common::gameMain->alertMessage(Inter::Offline_NoRewards);
    askOnce(this, pressed, side.request, {int(forCrystals)}, [&side, this](const Value& status) {
        if (refused(side.request, status)) return;
        // Clears the local copy instead of asking the server again. The refresh then finds the
        // side empty and sets its time to 0, and another press ends at the message that there are
        // no rewards.
        for (const char* key : {side.free, side.paid, side.price}) _data_offlineInfo.set(key, 0);
        refreshWindowByData();
        Common::gameMain->alertMessage(Inter::Offline_GetRewardsSuccess);
    });
}

// Showing ------------------------------------------------------------------------------------------------------

void OfflineExp::showButtons()
{
    bool isGoldOpen = Common::vipLv >= kVipForGold;
    const std::pair<Node*, bool> parts[] = {
        {_btn_expFreeRewarBt, !_exp.isPaid},
        {_btn_expGemRewardBt, _exp.isPaid},
        {_qb_expGemRewardNum, _exp.isPaid},
        {_btn_goldFreeRewarBt, isGoldOpen && !_gold.isPaid},
        {_btn_goldGemRewarBt, isGoldOpen && _gold.isPaid},
        {_qb_goldGemRewardNum, isGoldOpen && _gold.isPaid},
        {_img_vip3openfont, !isGoldOpen},
    };
    for (const auto& [part, isShown] : parts) part->setVisible(isShown);
    _tbtn_selectExpGem->setSelected(_exp.isPaid);
    _tbtn_selectGoldGem->setSelected(_gold.isPaid);
}

void OfflineExp::refreshWindowByData()
{
    // Until the reply arrives there is nothing to draw. A choice made before that is kept in
    // isPaid and shows up with the first refresh.
    if (!_data_offlineInfo.isRecord()) return;
    for (const Side* side : {&_exp, &_gold}) {
        if (isEmpty(*side)) *side->time = 0;
        if (!_data_offlineInfo[side->paid].toInt64()) _data_offlineInfo.set(side->price, 0);
    }
    showButtons();
    showNumber(_qb_expFont, amount(_exp), {"res_expfont", this, Align::Center, kNumberWidth});
    showNumber(_qb_goldFont, amount(_gold), {"res_goldfont", this, Align::Center, kNumberWidth});
    for (auto [batch, price] : {std::pair{_qb_expGemRewardNum, _exp.price}, {_qb_goldGemRewardNum, _gold.price}})
        showDigits(batch, "(" + _data_offlineInfo[price].toText(), {"res_gemfont", this}); // "(" shows a crystal
    // One of five pictures, a step for every 288 minutes: 0 gives 1, 600 gives 2, and 1440 or more
    // gives 5.
    auto stage = [](int minutes) { return std::clamp(minutes / 288, 1, 5); };
    _img_expLayIn->setTexture(selectResByName(fmt::format("res_expball{}", stage(*_exp.time))));
    _img_goldLayIn->setTexture(selectResByName(fmt::format("res_goldball{}", stage(*_gold.time))));
    showLevels();
    Common::gameMain->jobs->progress.refreshGifts();
}

int OfflineExp::getRoleAddExpAfterLv(int roleId, int lv, int64_t exp)
{
    // Spends exp level by level. From level 10 with 220, if level 11 needs 100 and level 12 needs
    // 150, 120 remain after the first step and the result is 11.
    for (; lv < kHighestLv; ++lv) {
        int64_t needed = expFor(roleId, lv + 1);
        if (needed <= 0 || exp < needed) break; // a level that needs no experience doesn't exist
        exp -= needed;
    }
    return lv;
}

/// Shows the captain's level and the one that he would reach.
void OfflineExp::showLevels()
{
    const RoleObj* captain = getLeaderRole();
    bool isShown = _exp.isPaid && captain;
    setShown({_img_teamlvfont, _qb_lvUp}, isShown);
    if (!isShown) return;
    // The levels are shown only while the paid form is chosen, so amount() gives the paid
    // experience here. The cast makes the sum 64 bits wide.
    int reached = getRoleAddExpAfterLv(captain->RoleId, captain->Lv, int64_t(captain->NowExp()) + amount(_exp));
    showDigits(_qb_lvUp, fmt::format("{}){}", captain->Lv, reached), {"res_lvfont", this});
}
