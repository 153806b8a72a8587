#pragma once

#include "childclass/TreasureClass.h"
#include "data/Windows.h"
#include "kit/Texts.h"

/// The treasure hunt: shows the possible prizes, and lets the player draw one or ten.
class Treasure : public TreasureClass
{
public:
    void treasureOneTime() override { hunt(_btn_treasureOneTimeBt, 1); }
    void treasureTenTime() override { hunt(_btn_treasureTenTimeBt, 10); }
    void oneMoneTime() override; ///< draws as many as the last time
    void closeeGetItemWin() override;
    void dataReceive(int code, const Value& body) override;

private:
    void initialize() override;
    void showPool();
    void fetch(); ///< when the next draw is free, the tickets and the stars
    void showHunt(const Value& hunt);
    bool isFree(int count) const;
    bool mayCost(int count) const;
    void showPriceOfNext();
    void hunt(Node* pressed, int count);
    void reveal(const Value& prizes);
    void allowAgain(Ms wait);

    Value _hunt; ///< absent until it arrives
    Countdown _untilOne, _untilTen;
    int _drawn = 0; ///< number of prizes in the last draw
    Delayed _again;
};

namespace Common
{
inline Slot<Treasure> treasureWin;
}
void openTreasureWindow();
