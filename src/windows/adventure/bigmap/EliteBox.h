#pragma once

#include "windows/adventure/TeamPicker.h"

class BigMap;

namespace bigmap
{

/// Whether a stage's limits let heroes of that class in; `record` is what the server told of the stage.
bool mayFight(int roleId, const Value& record);
/// Whether an elite stage is mastered well enough.
bool canSweep(const Value& record);

/// An elite stage: its limits, and the team that the player picks for it.
class EliteBox
{
public:
    explicit EliteBox(BigMap& map) : _map(map) {}

    void start();
    void show(int stage);
    void close();

    void pickTeam();
    void closeTeam();
    void pick(int roleId) { _team.pick(roleId); }
    void takeOut(int place) { _team.takeOut(place); }
    Image* nextFree() const { return _team.nextFree(); }
    void go();

private:
    void fight(int stage, const std::vector<int>& team);

    BigMap& _map;
    TeamPicker _team;
};

} // namespace bigmap
