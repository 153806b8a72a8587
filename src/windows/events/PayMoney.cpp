/*
 * Shows the sum paid so far, the event's dates and a list of tiers with rewards. The reply to
 * request 12628 fills all of it. A row's event opens the hub's rewards box, and the function
 * passed to that box sends claim 12629 with the tier's sum.
 */
#include "windows/events/PayMoney.h"

#include "data/Format.h"
#include "kit/Rows.h"
#include "windows/events/Activities.h"
#include "windows/events/ActivityPayMonryItem.h"
#include "windows/events/Claim.h"

#include <fmt/format.h>

static WindowMaker maker("PayMoney", [](const Value&) { return make<PayMoney>(); });

void PayMoney::initialize()
{
    _list_PayMoneyList->setRow<ActivityPayMonryItem>();
    _list_PayMoneyList->setLayout(ListLayout::tiledRows(8, 0));
    onRow(_list_PayMoneyList, this, [this](const Value& tier) { showRewards(tier); });
    askView(this, 12628, {activityID}, [this](const Value& reply) { showTiers(reply); });
}

void PayMoney::showTiers(const Value& reply)
{
    _list_PayMoneyList->setItems(reply["PayList"]);
    _lbl_paymoneyNum->setText(reply["NowPayNum"]);
    // The same steps serve both dates. The month is padded to two digits and the day isn't, so 5
    // March shows as "03" and 5.
    for (auto [time, month, day] : {std::tuple{"BeginTime", _lbl_monthNum1, _lbl_daysNum1},
                                    std::tuple{"EndTime", _lbl_monthNum2, _lbl_daysNum2}}) {
        Date date = formatDateTime(reply[time].toText());
        month->setText(fmt::format("{:02}", date.month));
        day->setText(date.day);
    }
}

/// Shows the rewards in the hub's box, with a button to take them if the sum is reached.
void PayMoney::showRewards(const Value& tier)
{
    using Item = ActivityPayMonryItem;
    static const Claim kTier{12629, "PayNum", "Status", Item::Taken};
    std::function<void()> take;
    // Keeps its own `sum` and not the reference `tier`, because it runs after this method has
    // returned.
    if (tier["Status"].toInt() == Item::Reached)
        take = [this, sum = tier["PayNum"]] { claim(this, _list_PayMoneyList, kTier, {activityID, sum}); };
    Common::activitiesWin->initGoodsListInfoWindow(LIST_TITLE_FLAG_PAY_MONEY, tier["GoodsList"], take);
}
