#pragma once

#include "platform/base/Value.h"

class BattleReport;

namespace battle
{

/// The offer after a defeat: one of three blessings that revive the whole team for crystals.
class ReliveOffer
{
public:
    explicit ReliveOffer(BattleReport& report) : _report(report) {}

    void show(const Value& offer);
    void choose(int blessing); ///< 1 attack, 2 defence, 3 HP
    void refuse(int status);   ///< handles the server's answer, which may be a refusal
    void giveUp();
    bool isRelive() const { return _isRelive; } ///< the revive has been requested

private:
    void countDown();
    void offerAgain();

    BattleReport& _report;
    int _reliveMoney = 0, _haveReliveNum = 0;
    bool _isRelive = false;
};

} // namespace battle
