/*
 * Shows how many purchases of stamina are left and what the next one costs, and sends the purchase
 * when the player confirms it.
 */
#include "windows/goals/Physical.h"

#include "city/City.h"
#include "data/Common.h"
#include "kit/Ask.h"
#include "kit/Numbers.h"

static WindowMaker maker({.layout = "Physical", .slot = &Common::physicalWin, .codes = {0, 0}, .closeOrder = 32},
                         [](const Value&) { return make<Physical>(); });
void openPhysicalWindow() { openWindow("Physical"); }

void Physical::refreshData()
{
    // With a maximum of 5 and 2 already bought, the label shows 3.
    _lbl_rest_BuyFatigueNum->setText(Common::maxBuyPHNum - Common::buyPHNum);
    showNumber(_qb_fatigueMoneyNum, Common::buyPHNeedMoney,
               {.prefix = "res_tilinumber", .window = this, .align = Align::Center, .width = 48, .style = {.gap = -1}});
}

/// Sent in the name of the town, because this window closes. The controller receives the answer.
void Physical::sendBuyFatigue() { askOnce(Common::cityWin.window(), nullptr, 20021, {}); }

void Physical::addFatigue()
{
    sendBuyFatigue();
    closeWin();
}
