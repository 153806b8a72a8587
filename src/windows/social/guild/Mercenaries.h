#pragma once

#include "kit/Texts.h"

class Guild;

namespace guild
{

/// The heroes that members lend to others, including the player's own.
class Mercenaries
{
public:
    explicit Mercenaries(Guild& window) : _window(window) {}

    void start();
    void open();
    void add(const Value& pushed);
    void openChoice();
    void recall();
    int onDuty() const { return _hireNum; }
    void setOnDuty(int count) { _hireNum = count; }

private:
    void take(const Value& list);
    void showOwn(const Value& own);
    void post(int roleId);
    void openDetails(const Value& hire);
    void showDetails(const Value& hire, const Value& details);

    Guild& _window;
    Value _myHireInfo; ///< the player's hero in the camp; absent if there is none
    int _hireNum = 0;  ///< the player's heroes on duty
    Countdown _time;
};

} // namespace guild
