#pragma once

namespace battle
{

/// How the present wave stands.
enum class Wave {
    Loading, ///< its fighters are on their way: nothing is decided
    Fights,
    Beaten, ///< more follow: the leader goes to where the next one stands
    Asked,  ///< for the next one
    Won,    ///< the fight is decided: nobody thinks or is steered any more
    Lost,
    Over, ///< and the result is on its way
};

/// Only a defeat can still come between two waves.
constexpr bool isBetween(Wave wave) { return wave == Wave::Beaten || wave == Wave::Asked; }
constexpr bool isDecided(Wave wave) { return wave >= Wave::Won; }

} // namespace battle
