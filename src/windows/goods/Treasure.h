#pragma once

#include "childclass/TreasureClass.h"
#include "data/Windows.h"
#include "kit/Texts.h"

/// The treasure hunt: what can be won, one draw or ten, and the prizes as they appear.
class Treasure : public TreasureClass
{
public:
    void treasureOneTime() override { hunt(1); }
    void treasureTenTime() override { hunt(10); }
    void oneMoneTime() override; ///< as many as the last time
    void closeeGetItemWin() override;
    void dataReceive(int code, const Value& body) override;

private:
    void initialize() override;
    void showPool();
    void showHunt(const Value& hunt);
    bool isFree(int count) const;
    void showPriceOfNext();
    void hunt(int count);
    void reveal(const Value& prizes);
    void allowAgain(Ms wait);

    Value _hunt; ///< absent until the server has told it
    Countdown _untilOne, _untilTen;
    int _drawn = 0; ///< prizes of the last draw
    Delayed _again;
};

namespace Common
{
inline Slot<Treasure> treasureWin;
}
void openTreasureWindow();
