#pragma once

#include "platform/base/Value.h"
#include "platform/time/Timer.h"

class BattleReport;

namespace battle
{

/// How high the parts of the settlement stand in their panel.
struct SettlementPlaces {
    double exp, dropTitle, drops, firstTitle, first, buttons;
    bool operator==(const SettlementPlaces&) const = default;
};
struct SettlementHeights {
    double exp, dropTitle, first;
};
/// By what was won; whatever isn't named stays where the layout has it.
SettlementPlaces placeSettlement(SettlementPlaces layout, const SettlementHeights& heights, bool hasDrops,
                                 bool hasFirst);

/// What a won stage or floor has brought: stars and a stamp, goods, and for the first time more; then home, or on to
/// the next floor.
class Settlement
{
public:
    explicit Settlement(BattleReport& report) : _report(report) {}

    void show(const Value& report);
    bool isShown() const { return _isFirstPassSection; }
    void close(); ///< to the street of the report; when skills were won, home after they have been shown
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
    Delayed _atuoTime; ///< to the next floor under auto-battle
};

} // namespace battle
