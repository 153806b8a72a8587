#pragma once

#include "kit/Texts.h"

class Guild;

namespace guild
{

/// The heroes that the members lend, and the player's own among them.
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
    Value _myHireInfo; ///< absent without one
    int _hireNum = 0;  ///< the player's heroes on duty
    Countdown _time;
};

} // namespace guild
