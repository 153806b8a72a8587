/*
 * Guards spending: checks what the player owns, asks before a purchase and keeps the balances in a
 * window's header current. A failed check leads to the guide window with ways to get more, after a
 * question if the caller gave one. buyAtPrice() joins the parts: it requests the price, confirms
 * it through confirmPrice() and canPay(), and then sends the purchase.
 */
#include "kit/Money.h"

#include "data/Common.h"
#include "data/Format.h"
#include "kestor/Kestor.h"
#include "windows/goals/Guide.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Vip.h"
#include "windows/TipBox.h"

// Not enough money ---------------------------------------------------------------------------------------------

static void showWays(const char* kind, const Value& goods, const TooPoor& tooPoor)
{
    // Holds copies, because with a question it runs only after the player's answer, when the
    // caller's arguments may be gone.
    auto open = [=, onWay = tooPoor.onWay] { openGuideWindow(kind, goods, onWay); };
    if (tooPoor.question.empty())
        open();
    else
        Common::gameMain->openTipBox(tooPoor.question, open);
}

bool canPay(Cost cost, const TooPoor& tooPoor)
{
    // A balance marked as old can't prove that the player is too poor, so it doesn't block the
    // payment. Gold is checked first; if both are short, only the ways to get gold are shown.
    if (Common::gameMoney < cost.gold && !Common::isGameMoneyOld)
        return showWays(Guide::TIP_TYPE_GOLD, {}, tooPoor), false;
    if (Common::money < cost.crystals && !Common::isMoneyOld)
        return showWays(Guide::TIP_TYPE_MONEY, {}, tooPoor), false;
    return true;
}

bool canGive(const Value& goods, const TooPoor& tooPoor)
{
    if (goods["NowNum"].toInt() >= goods["NeedNum"].toInt()) return true;
    showWays(Guide::TIP_TYPE_MATERIAL, goods, tooPoor);
    return false;
}

// Questions ----------------------------------------------------------------------------------------------------

void confirm(BaseUI* window, const std::string& question, std::function<void()> yes)
{
    if (Common::tipBoxWin) return; // one question at a time
    // The answer can come after the window has gone. The weak reference then turns it into nothing
    // instead of calling into a closed window.
    Common::gameMain->openTipBox(question, [asker = Weak<BaseUI>(window), yes = std::move(yes)] {
        if (asker && yes) yes();
    });
    // A question doesn't outlive the window that asked it.
    if (BaseUI* box = Common::tipBoxWin.window()) once(window, "removedFromStage", box, [box] { box->closeWin(); });
}

void confirmPrice(BaseUI* window, const std::string& question, int crystals, std::function<void()> pay)
{
    confirm(window, strReplace(question, crystals), [=] {
        // Checked on the answer rather than before the question, so the balance of that moment
        // counts.
        if (canPay({.crystals = crystals})) pay();
    });
}

void buyAtPrice(BaseUI* window, Node* pressed, int code, std::vector<Value> fields, const std::string& question,
                Answer bought)
{
    // The flag goes behind the caller's fields: 1 asks for the price, 0 buys. It reads `fields` by
    // reference and so may only be used during this call; the later request gets its finished list
    // as `paid`.
    auto with = [&fields](int flag) {
        std::vector<Value> all = fields;
        all.push_back(flag);
        return all;
    };
    // The button may be gone before the player has confirmed, so the callbacks don't hold a plain
    // pointer.
    Weak<Node> button = pressed;
    askOnce(window, pressed, code, with(1), [=, paid = with(0)](const Value& price) {
        if (refused(code, price)) return;
        // A price of 0 ends here without a question or a second request, and `bought` gets the
        // price answer itself.
        if (price.toInt() == 0) { // nothing to pay
            if (bought) bought(price);
            return;
        }
        confirmPrice(window, question, price.toInt(), [=] {
            askOnce(window, button.get(), code, paid, [=](const Value& answer) {
                // `bought` runs only if the purchase wasn't refused, so callers needn't check for
                // that again.
                if (!refused(code, answer) && bought) bought(answer);
            });
        });
    });
}

// Balances -----------------------------------------------------------------------------------------------------

void showBalances(BaseUI* window, const BalanceHeader& header)
{
    // Copies the header, as the listener below uses it long after this call. The labels must last
    // as long as the window.
    auto show = [header] {
        if (header.gold) header.gold->setText(convertNumToText(Common::gameMoney));
        if (header.crystals) header.crystals->setText(convertNumToText(Common::money));
    };
    // The event reports only later changes, so the present balances have to be shown once by hand.
    show();
    listen(Common::gameMain.get(), Kestor::BALANCES, window, show);
    if (header.moreGold) listen(header.moreGold, "triggered", window, [] { follow(openMoneyTreeWindow); });
    if (header.moreCrystals) listen(header.moreCrystals, "triggered", window, [] { follow([] { openVipWindow(); }); });
}
