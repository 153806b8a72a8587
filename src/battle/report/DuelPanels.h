#pragma once

#include "platform/base/Value.h"

class BattleReport;
class Container;
class Label;

namespace battle
{

/// The result of a duel, in the arena or for the guild. A touch anywhere closes it.
class DuelPanels
{
public:
    explicit DuelPanels(BattleReport& report) : _report(report) {}

    void showArena(const Value& report);
    void showGuild();

private:
    void open(Container* panel, Label* seconds);

    BattleReport& _report;
};

} // namespace battle
