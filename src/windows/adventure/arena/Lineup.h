#pragma once

#include "platform/base/Value.h"

#include <array>

class Arena;

namespace arena
{

/// Hero classes by their turn in the duel, 0 for nobody.
using Team = std::array<int, 3>;
/// Puts a hero into a place; one who has another place changes with who was there.
void put(Team& team, int place, int roleId);

/// Whom the player sends into a duel, and the duel's start.
class Lineup
{
public:
    explicit Lineup(Arena& window) : _window(window) {}

    void fill(); ///< as the player's line-up stands
    int power() const;
    void open(const Value& opponent);
    void openChoice(int head); ///< heads and places count from 1
    void choose(int place);
    void challenge();

private:
    void showTeam();
    void begin(int battleId);

    Arena& _window;
    Team _team{};
    Value _opponent;
    int _head = 0;            ///< that is being changed
    std::vector<int> _choice; ///< the hero classes that the box offers
};

} // namespace arena
