#pragma once

/// Where lists of advice, tasks and ways lead to: their tables name a place for each of their numbers.
enum class Place {
    ChapterMap, ///< a stage to mark, its chapter; 0 = the present one
    EliteMap,   ///< the same, on the elite tab
    Strengthen, ///< the hero window: hero class 1, an equipment slot
    Recast,     ///< its pages for the same slot
    Outfits,
    Gems,
    Skills, ///< a hero class, 0 = the first
    LineUp,
    Raids, ///< a dungeon to point at, counted from 0; -1 = none
    Tower,
    Maze,
    Arena,
    Guild,
    GuildChallenge,
    TeamRaid,
    Shop, ///< a goods sort, 0 = the first tab
    GoldWheel,
    Vip, ///< without a VIP level the first top-up gift
    Cards,
    Pets,
    MagicArrays,
    Guardians,
    Growth,
    DailyTasks,
    Achievements,
    Events, ///< a panel, 0 = the entry list
};

/// Opens the window of a place.
void goTo(Place place, int first = 0, int second = 0);
