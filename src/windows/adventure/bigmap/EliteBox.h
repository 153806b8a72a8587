#pragma once

#include "windows/adventure/TeamPicker.h"

class BigMap;

namespace bigmap
{

/// Whether the limits of a stage allow a hero class. `record` is the server's record of the stage.
bool mayFight(int roleId, const Value& record);
/// Whether the player has enough stars in an elite stage to sweep it.
bool canSweep(const Value& record);

/// The boxes of an elite stage: its limits, and the choice of a team.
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
