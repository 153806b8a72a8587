#pragma once

#include "platform/base/Value.h"

class BattleReport;

namespace battle
{

/// What a beaten team is offered: one of three blessings with which all of it rises again, for crystals.
class ReliveOffer
{
public:
    explicit ReliveOffer(BattleReport& report) : _report(report) {}

    void show(const Value& offer);
    void choose(int blessing); ///< 1 attack, 2 defence, 3 HP
    void refuse(int status);   ///< by the server
    void giveUp();
    bool isRelive() const { return _isRelive; } ///< asked for

private:
    void countDown();
    void offerAgain();

    BattleReport& _report;
    int _reliveMoney = 0, _haveReliveNum = 0;
    bool _isRelive = false;
};

} // namespace battle
