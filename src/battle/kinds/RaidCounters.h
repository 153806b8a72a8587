#pragma once

#include "platform/display/Image.h"
#include "platform/time/Timer.h"
#include "platform/ui/Label.h"

class Battle;

namespace battle
{

/// The counters of raids: waves, experience, and the time left to beat a boss.
class RaidCounters
{
public:
    explicit RaidCounters(Battle& battle) : _battle(battle) {}

    void initRaidRound();
    void initRaidExp(int num = 0);
    void initGuild3();
    void sendGuild3NextRound();
    void sendGuild3NextHard(int nowHard, int maxHard);
    bool isTimed() const { return _countDownNum > 0; } ///< whether there is time left for this difficulty
    bool isBeyondLast() const { return _maxHard > 0 && _currentHard > _maxHard; }

private:
    Container* addBox(const char* name, const char* background, double y);
    void tick();

    Battle& _battle;
    Ref<QuadBatch> _rounds, _exp;
    Ref<Label> _time;
    Weak<Container> _timeBox;
    Ref<Timer> _countDownTime = make<Timer>(1s);
    int _expNum = 0;
    int _countDownNum = 60, _currentHard = 1, _maxHard = 0;
};

} // namespace battle
