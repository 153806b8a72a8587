#pragma once

#include "childclass/MoneyTreeClass.h"
#include "data/Windows.h"
#include "kit/Texts.h"

/// The gold wheel: crystals become gold, with luck ten times as much. One spin turns the pointer, ten are told row by
/// row.
class MoneyTree : public MoneyTreeClass
{
public:
    void payForMoney() override { spin({.isTen = false, .isFree = false}); }
    void payForTenMoney() override;
    void freeMoneyTree() override { spin({.isTen = false, .isFree = true}); }
    void freeMoneyTree2() override { spin({.isTen = true, .isFree = true}); }
    void closeMinBox() override { closeWin(); }
    void closeMinWin() override;
    /// Spins as the last button had it, unchecked: for the guide.
    void buyGameMoney();
    void dataReceive(int code, const Value& body) override;
    void closeWin() override;

private:
    struct Spin {
        bool isTen = false, isFree = false;
    };
    enum State { Idle, Turning, Settling };

    void initialize() override;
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

    Value _info; ///< absent until the server has told it
    Countdown _untilOne, _untilTen;
    Spin _spin; ///< what was asked last
    State _state = Idle;
    double _way = 0;    ///< degrees that are left
    double _frames = 0; ///< not turned yet
    Value _rows;        ///< of the single spin
    Delayed _reveal;
    int _revealed = 0;
    double _gold = 0, _shownGold = 0; ///< of the ten spins so far
};

namespace Common
{
inline Slot<MoneyTree> moneyTreeWin;
}
void openMoneyTreeWindow();
