#pragma once

namespace battle
{

/// What the report shows once the result is known.
enum class Panel {
    Settlement, ///< of a stage or a floor
    Relive,     ///< nothing was won; the team may rise again
    Raid,       ///< what a dungeon has brought
    Duel,       ///< of the arena
    Guild,      ///< of the guild challenge
};

/// Where a fight leads when its report closes.
enum class Way {
    Home,   ///< the town opens in the street from which he set out
    Healed, ///< the same, with all heroes at full strength
    Tired,  ///< into the street that the server names, and then at half strength
    Stage,  ///< into that street if the stage asks for it, else the town takes over from the fight
};

/// How the fights of one kind end.
struct End {
    bool* flag;   ///< of Common, by which the kind is known; none: all others
    bool mayRise; ///< the loser is asked first, so the result waits until he leaves
    Panel won, lost;
    Way winner, loser;
};
/// The row of the fight that the flags tell.
const End& endOfFight();

/// The one way out of every fight: the player's own team comes back, what belongs to the fight alone is forgotten, the
/// fight or the runner closes, the town opens. `streetId` is what the server names, 0 for none.
void leadOut(Way way, int streetId = 0);

} // namespace battle
