/*
 * Runs the fund window. initialize() requests the fund, keeps it in _fund and fills the prices and
 * the list of level steps, whose rewards go through claim(). Buying passes its checks in turn:
 * fund loaded, VIP level, the player's consent, enough crystals, and then the request.
 */
#include "windows/events/GrowthFund.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Rows.h"
#include "windows/events/Activities.h"
#include "windows/events/ActivityGrowthFundItem.h"
#include "windows/events/Claim.h"

static WindowMaker maker("GrowthFund", [](const Value&) { return make<GrowthFund>(); });

void GrowthFund::initialize()
{
    // NeedUserLv identifies a step, so it is sent with the claim and expected back: answer 30 sets
    // IsRec in the row for level 30. Static, because the row handler uses it after initialize()
    // has returned.
    static const Claim kStep{12633, "NeedUserLv", "IsRec"};
    _list_growthFundList->setRow<ActivityGrowthFundItem>();
    _list_growthFundList->setLayout(ListLayout::vertical(10));
    onRow(_list_growthFundList, this, [this](const Value& step) {
        claim(this, _list_growthFundList, kStep, {activityID, _fund["BankId"], step["NeedUserLv"]});
    });
    askView(this, 12632, {activityID}, [this](const Value& fund) {
        _fund = fund;
        _lbl_buyPrice->setText(fund["NeedMoney"].toInt());
        _lbl_restoreNum->setText(fund["BackMoney"].toInt());
        _btn_buybutten1Bt->setVisible(!fund["IsBuy"].toBool());
        _list_growthFundList->setItems(fund["UserLvList"]);
    });
}

void GrowthFund::buybutten1()
{
    constexpr int kVip = 2;
    // Before the first answer there is no price to ask about and no BankId to send.
    if (_fund.isAbsent()) return;
    if (Common::vipLv < kVip) return Common::gameMain->alertMessage(Inter::Activies_VIPLevelInsufficient);
    int price = _fund["NeedMoney"].toInt();
    confirm(this, strReplace(Inter::Activies_ConfirmBuyGrowthFund, price), [=, this] {
        // Checked after the player's consent, so it goes by the crystals held at that moment.
        if (!canPay({.crystals = price}, Common::activitiesWin->whenTooPoor())) return;
        askOnce(this, _btn_buybutten1Bt, 12634, {activityID, _fund["BankId"]}, [this](const Value& status) {
            // Only the answer 0 hides the button; after a refusal it stays for another try.
            if (!refused(12634, status) && status.toInt() == 0) _btn_buybutten1Bt->setVisible(false);
        });
    });
}
