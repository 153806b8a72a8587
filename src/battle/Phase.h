#pragma once

namespace battle
{

/// The phases of a fight, in order.
enum class Phase {
    Loading,    ///< the fighters of the next wave are being loaded
    RunsIn,     ///< two duelists run to their marks
    CountsDown, ///< the countdown
    Fights,
    WaveBeaten,    ///< the wave is beaten; the leader goes on to the next one
    WaveRequested, ///< the next wave has been requested
    DuelistDead,   ///< a duelist has died: nobody is moved by the AI or the player
    Ko,            ///< the K.O. is shown: nobody moves
    Won,           ///< the fight is decided
    Lost,
    Over, ///< the result is being sent
};

/// Between two waves. The fight can still be lost, but not won.
constexpr bool isBetween(Phase phase) { return phase == Phase::WaveBeaten || phase == Phase::WaveRequested; }
constexpr bool isDecided(Phase phase) { return phase >= Phase::Won; }

/// What a lesson pauses. Whoever adds one must remove it again.
enum class Hold {
    Lesson, ///< the player reads; attacks that have begun still end
    Walk,   ///< a lesson moves the leader, and nobody else acts
};

} // namespace battle
