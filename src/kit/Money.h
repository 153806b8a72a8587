#pragma once

#include "kit/Ask.h"

/// The windows' balances: crystals are `Common::money`, gold is `Common::gameMoney`.
struct Cost {
    int64_t gold = 0, crystals = 0;
};

/// What happens when the player has too little: the where-to-get window opens, at once or after a question.
struct TooPoor {
    std::string question;               ///< markup; "" = none
    std::function<void(int way)> onWay; ///< he has gone to one of the places, a GuideType: mostly closes the window
};

/// Whether the player can pay; opens the way to more when he can't. Gold is looked at first; where the crystals go
/// first: canPay({.crystals = 20}) && canPay({.gold = 500}).
bool canPay(Cost cost, const TooPoor& tooPoor = {});
/// The same for something of the bag: a goods record that owns `NowNum`, or `Num`, and needs `NeedNum`.
bool canGive(const Value& goods, const TooPoor& tooPoor = {});

/// A question (markup) that belongs to its window: closed, neither call comes.
void confirm(BaseUI* window, const std::string& question, std::function<void()> yes, std::function<void()> no = {});

/// "Shall I spend {0} crystals?", then the balance, then `pay`. Where the balance is looked at before the question:
/// canPay({.crystals = 20}) && confirm(…).
void confirmPrice(BaseUI* window, const std::string& question, int crystals, std::function<void()> pay);

/// Buys what only the server knows the price of. Sends the fields and 1, the answer is the price; asks the player,
/// looks at the balance, sends the fields and 0. `bought` gets the last answer, refusals are shown. One press at a
/// time.
void buyAtPrice(BaseUI* window, Node* pressed, int code, std::vector<Value> fields, const std::string& question,
                Answer bought = {});

/// Labels and plus buttons of a window's header; each may be missing.
struct BalanceHeader {
    Label *gold = nullptr, *crystals = nullptr;
    Node *moreGold = nullptr, *moreCrystals = nullptr; ///< to the gold wheel and to the VIP window
};
/// Shows the balances now and at each change. The plus buttons need no `fun` in the layout.
void showBalances(BaseUI* window, const BalanceHeader& header);
