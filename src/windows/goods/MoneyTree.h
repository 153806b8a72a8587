#pragma once

#include "childclass/MoneyTreeClass.h"
#include "data/Windows.h"
#include "kit/Texts.h"

/// The gold wheel: the player buys gold for crystals and may get up to ten times the amount. A single spin turns the
/// pointer; the results of ten spins are listed one after the other.
class MoneyTree : public MoneyTreeClass
{
public:
    void payForMoney() override;
    void payForTenMoney() override;
    void freeMoneyTree() override { spin({.isTen = false, .isFree = true}); }
    void freeMoneyTree2() override { spin({.isTen = true, .isFree = true}); }
    void closeMinBox() override { closeWin(); }
    void closeMinWin() override;
    /// Requests the same spin as the last one, without checks. The guide calls it directly.
    void buyGameMoney();
    void dataReceive(int code, const Value& body) override;

private:
    struct Spin {
        bool isTen = false, isFree = false;
    };
    enum State { Idle, Turning, Settling };

    void initialize() override;
    void fetch();
    void showInfo(const Value& info);
    void spin(Spin spin);
    void offerMore();
    void answered(Spin spin, const Value& rows);
    void giveButtonsBack();

    // One spin
    void settle(const Value& rows);
    void turn(double seconds);
    void step();
    void stopped();

    // Ten spins
    void reveal(const Value& rows);
    void revealRow(const Value& row);
    void boast(int times);
    double shownGold() const { return _shownGold; }
    void showGold(double gold);
    Ref<Container> critPopUp(int times) const;

    Value _info;         ///< absent until it arrives
    bool _isOld = false; ///< the player has spun since, so the next price and the free spins may have changed
    Countdown _untilOne, _untilTen;
    Spin _spin; ///< the last request
    State _state = Idle;
    double _way = 0;    ///< degrees left to turn
    double _frames = 0; ///< steps of 1/60 s that are still to be made
    Value _rows;        ///< result of the single spin
    Delayed _reveal;
    int _revealed = 0;
    double _gold = 0, _shownGold = 0; ///< gold from the ten spins so far; the number on the screen
};

namespace Common
{
inline Slot<MoneyTree> moneyTreeWin;
}
void openMoneyTreeWindow();
