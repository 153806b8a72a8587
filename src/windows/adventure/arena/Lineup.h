#pragma once

#include "platform/base/Value.h"

#include <array>

class Arena;

namespace arena
{

/// Hero classes in the order in which they fight; 0 = empty place.
using Team = std::array<int, 3>;
/// Puts a hero into a place. If he already has one, the two heroes change places.
void put(Team& team, int place, int roleId);

/// The player's team for a duel. Also starts the duel.
class Lineup
{
public:
    explicit Lineup(Arena& window) : _window(window) {}

    void fill(); ///< takes over the player's current line-up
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
    int _head = 0;            ///< the place that is being changed
    std::vector<int> _choice; ///< the hero classes that the box offers
};

} // namespace arena
