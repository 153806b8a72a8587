#pragma once

#include "platform/base/Value.h"
#include "platform/time/Timer.h"

class BattleReport;

namespace battle
{

/// Y positions of the parts of the panel.
struct SettlementPlaces {
    double exp, dropTitle, drops, firstTitle, first, buttons;
    bool operator==(const SettlementPlaces&) const = default;
};
struct SettlementHeights {
    double exp, dropTitle, first;
};
/// Places the parts depending on the rewards; other parts stay where the layout has them.
SettlementPlaces placeSettlement(SettlementPlaces layout, const SettlementHeights& heights, bool hasDrops,
                                 bool hasFirst);

/// The rewards of a won stage or floor: stars and a stamp, items, first-time rewards. Then the player goes home or to
/// the next floor.
class Settlement
{
public:
    explicit Settlement(BattleReport& report) : _report(report) {}

    void show(const Value& report);
    bool isShown() const { return _isFirstPassSection; }
    void close(); ///< leaves the fight; shows new skills first
    void nextFloor();

private:
    void showLists(const Value& drops, const Value& first);
    void showButtons();
    void addStar(int number, int count);
    void stamp();
    void showFloor();
    void climbOn();
    void stay();

    BattleReport& _report;
    bool _isFirstPassSection = false, _isClosing = false;
    bool _isBackCity = false, _hasFirst = false;
    Value _firstWinData;
    Delayed _atuoTime; ///< until the next floor starts by itself
};

} // namespace battle
