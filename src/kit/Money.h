#pragma once

#include "kit/Ask.h"

/// A price. The player's crystals are `Common::money`, his gold is `Common::gameMoney`.
struct Cost {
    int64_t gold = 0, crystals = 0;
};

/// What happens if the player has too little: a window with the ways to get more opens, at once or after a question.
struct TooPoor {
    std::string question;               ///< markup; "" = open the window at once
    std::function<void(int way)> onWay; ///< the player has chosen one of the ways, a GuideType
};

/// Whether the player can pay. If not, shows him how to get more. Gold is checked before crystals; to check crystals
/// first: canPay({.crystals = 20}) && canPay({.gold = 500}). Balances that may be too low are left to the server.
bool canPay(Cost cost, const TooPoor& tooPoor = {});
/// The same for items: the goods record has the owned number in `NowNum`, the needed one in `NeedNum`.
bool canGive(const Value& goods, const TooPoor& tooPoor = {});

/// Asks a question (markup). `yes` isn't called if the window has closed.
void confirm(BaseUI* window, const std::string& question, std::function<void()> yes);

/// Asks "Shall I spend {0} crystals?", checks the balance, then calls `pay`. To check the balance before asking:
/// canPay({.crystals = 20}) && confirm(…).
void confirmPrice(BaseUI* window, const std::string& question, int crystals, std::function<void()> pay);

/// Buys something whose price only the server knows. Requests the price (fields and 1), asks the player, checks the
/// balance, then buys (fields and 0). `bought` gets the last answer; refusals are shown. Further presses are ignored
/// until then.
void buyAtPrice(BaseUI* window, Node* pressed, int code, std::vector<Value> fields, const std::string& question,
                Answer bought = {});

/// The balance labels and their plus buttons at the top of a window; each may be null.
struct BalanceHeader {
    Label *gold = nullptr, *crystals = nullptr;
    Node *moreGold = nullptr, *moreCrystals = nullptr; ///< open the gold wheel and the VIP window
};
/// Shows the balances and keeps them up to date. The plus buttons need no `fun` in the layout.
void showBalances(BaseUI* window, const BalanceHeader& header);
