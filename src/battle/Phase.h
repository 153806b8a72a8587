#pragma once

namespace battle
{

/// How far a fight is.
enum class Phase {
    Loading,    ///< the fighters of its next wave are on their way: nothing is decided
    RunsIn,     ///< two duelists, to their marks
    CountsDown, ///< 3-2-1
    Fights,
    Beaten, ///< more follow: the leader goes to where the next wave stands
    Asked,  ///< for it
    Felled, ///< a duelist: nobody thinks or is steered any more
    Ko,     ///< and nobody moves
    Won,    ///< the fight is decided
    Lost,
    Over, ///< and the result is on its way
};

/// Only a defeat can still come between two waves.
constexpr bool isBetween(Phase phase) { return phase == Phase::Beaten || phase == Phase::Asked; }
constexpr bool isDecided(Phase phase) { return phase >= Phase::Won; }

/// What makes a fight stand still. Whoever has taken a hold lets go of it.
enum class Hold {
    Lesson, ///< somebody listens: only the blows that have begun end
    Walk,   ///< he is led somewhere, and nobody else acts
    Combo,  ///< partners step in, or are to be called: nobody moves
};

} // namespace battle
