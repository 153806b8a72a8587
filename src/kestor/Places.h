#pragma once

/// The windows that tips, tasks and lists of ways to get goods lead to. Their tables map their own numbers to these.
/// The comments describe the arguments `first` and `second` of goTo().
enum class Place {
    ChapterMap, ///< the stage to mark and its chapter; 0: the current one
    EliteMap,   ///< the same on the elite tab
    Strengthen, ///< the equipment slot in the hero window, for hero class 1
    Recast,     ///< another page of the hero window, like the next two, with the same argument
    Outfits,
    Gems,
    Skills, ///< the hero class; 0: the first one
    LineUp,
    Raids, ///< the dungeon to point at, counted from 0; -1: none
    Tower,
    Maze,
    Arena,
    Guild,
    GuildChallenge,
    TeamRaid,
    Shop, ///< the goods sort; 0: the first tab
    GoldWheel,
    Vip, ///< players without a VIP level get the first top-up gift instead
    Cards,
    Pets,
    MagicArrays,
    Guardians,
    Growth,
    DailyTasks,
    Achievements,
    Events, ///< the panel; 0: the list of entries
};

/// Follows a link to the window of a place. When it closes, the windows below read anew, because the player may have
/// gained there what was missing.
void goTo(Place place, int first = 0, int second = 0);
