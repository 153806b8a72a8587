#pragma once

#include "data/NewGuideSort.h"

#include <string_view>

/// The additions of game and server to the guide's rows. The table `newguide` says only what a row shows, and which one
/// follows.
namespace guide
{

namespace Sort = NewGuideSort;

/// What the server does when a row is reached.
enum class Brings {
    Nothing,
    Wave1,
    Wave2,
    Wave3,
    Partners,
    Guard,
    Level,
    Name, ///< asks for the name of the team
    // What the player may use up or sell before the row needs it:
    Cooling, ///< ends the waiting time for strengthening
    Stones,
    Gem,
    Power,
};

struct Step {
    int sort, number;
    /// The event that ends the row; windows, town and fights report it by tellGuide() (kit/GuideRows.h). If it is
    /// empty, the row ends when its dialogue is over or its control has been touched. A row with only a tip ends at a
    /// touch anywhere, one that shows nothing ends at once.
    std::string_view until;
    struct More {
        std::string_view lesson = {}; ///< the lesson that begins here; code asks for it with isLesson()
        int casts = 0;                ///< the action that the skill button starts now; 0 = its own
        Brings brings = Brings::Nothing;
    } more = {};
};

constexpr int kFight = 2; ///< the row at which a lesson waits for its own fight
/// Where the first guide continues after the player has left the game.
constexpr int kTown = 41, kRoad = 46, kNamed = 50;

// Main tasks with effects of their own
constexpr int kWayOutTask = 2, kWayOnTask = 3;       ///< the first walks out of the town
constexpr int kAmbushTask = 11, kAmbushStreet = 396; ///< its fight is scripted
constexpr int kMageSkillTask = 17;                   ///< to upgrade a skill of the mage
constexpr int kTopUpTask = 26, kOutfitTask = 47;     ///< open their window
constexpr int kComboTask = 957;                      ///< to upgrade a joint attack
constexpr int kLootTask = 4000;                      ///< continues when the player has taken his new equipment
constexpr int kMageEquipmentTask = 8000;             ///< to improve the equipment of the mage

inline constexpr Step kSteps[] = {
    // The first guide: the fight, then the town
    {Sort::Battle, 1, "", {.lesson = "walk"}},
    {Sort::Battle, 5, "met"},
    {Sort::Battle, 7, "jumped", {.lesson = "jump"}},
    {Sort::Battle, 9, "begun", {.lesson = "attack", .brings = Brings::Wave1}},
    {Sort::Battle, 10, "struck"},
    {Sort::Battle, 11, "won"},
    {Sort::Battle, 19, "spawned", {.lesson = "skills", .brings = Brings::Wave2}},
    {Sort::Battle, 22, "ended", {.casts = 15}},
    {Sort::Battle, 23, "rested", {.casts = 35}},
    {Sort::Battle, 24, "cast", {.casts = 33}},
    {Sort::Battle, 25, "won", {.lesson = "free"}},
    {Sort::Battle, 27, "", {.lesson = "boss"}},
    {Sort::Battle, 28, "arrived"},
    {Sort::Battle, 29, "spawned", {.brings = Brings::Wave3}},
    {Sort::Battle, 31, "spawned", {.lesson = "partners", .brings = Brings::Partners}},
    {Sort::Battle, 36, "blow", {.lesson = "combo", .casts = 15}},
    {Sort::Battle, 38, "combined"},
    {Sort::Battle, 40, "report", {.lesson = "over"}},
    {Sort::Battle, kTown, "street", {.lesson = "gate"}},
    {Sort::Battle, 42, "talk", {.brings = Brings::Guard}},
    {Sort::Battle, 45, "flown", {.lesson = "town", .brings = Brings::Level}},
    {Sort::Battle, kRoad, "said", {.lesson = "road"}},
    {Sort::Battle, 47, "named", {.lesson = "town", .brings = Brings::Name}},
    {Sort::Battle, 48, "closed"},
    {Sort::Battle, kNamed, ""},
    // The map, dungeons, the tower
    {Sort::OpenBigMap, 1, "normalList"},
    {Sort::OpenBigMap, 2, "normalBox"},
    {Sort::ExpRaid, 1, "flown"},
    {Sort::ExpRaid, 2, "listed"},
    {Sort::SkillRaid, 1, "listed"},
    {Sort::SkillRaid, 5, "", {.lesson = "trial"}},
    {Sort::EquipRaid, 1, "listed"},
    {Sort::MoneyRaid, 1, "listed"},
    {Sort::OpenMasterMap, 2, "ready"},
    {Sort::OpenMasterMap, 4, "firstChapter"},
    {Sort::OpenMasterMap, 6, "eliteList"},
    {Sort::OpenMasterMap, 7, "eliteBox"},
    {Sort::OpenMasterMap, 8, "teamBox"},
    {Sort::OpenMasterMap, 9, "picked"},
    {Sort::OpenMasterMap, 10, "picked"},
    {Sort::OpenMasterMap, 11, "sent"},
    {Sort::OpenTower, 4, "ready"},
    // Skills
    {Sort::StudySkill, 3, "board"},
    {Sort::StudySkill, 7, "level"},
    {Sort::StudySkill, 9, "level"},
    {Sort::UpSkill, 3, "board"},
    {Sort::UpSkill, 7, "level"},
    {Sort::UpSkillRole2, 3, "board"},
    {Sort::UpSkillRole2, 5, "board"},
    {Sort::UpSkillRole2, 9, "level"},
    {Sort::UpSkillRole2, 11, "level"},
    {Sort::UpSkillRole2Part2, 2, "board"},
    {Sort::UpSkillRole2Part2, 7, "pushed"},
    {Sort::UpSkillRole2Part2, 12, "pushed"},
    {Sort::UpSkillRole2Part2, 17, "pushed"},
    {Sort::UpSkill2, 3, "board"},
    {Sort::UpSkill2, 7, "level"},
    {Sort::ComboSkill, 1, "", {.lesson = "menu"}},
    {Sort::ComboSkill, 2, "flown", {.lesson = "window"}},
    {Sort::ComboSkill, 4, "board"},
    // Equipment
    {Sort::Strengthen, 2, "opened"},
    {Sort::Strengthen, 4, "", {.brings = Brings::Cooling}},
    {Sort::Strengthen, 8, "left"},
    {Sort::StrengthenFiveTime, 2, "opened"},
    {Sort::StrengthenFiveTime, 4, "", {.brings = Brings::Cooling}},
    {Sort::StrengthenFiveTime, 10, "left"},
    {Sort::StrengthenArmor, 1, "opened"},
    {Sort::StrengthenArmor, 3, "", {.brings = Brings::Cooling}},
    {Sort::StrengthenArmor, 4, "previewed"},
    {Sort::StrengthenArmor, 6, "left"},
    {Sort::StrengthenRing, 1, "opened"},
    {Sort::StrengthenRing, 3, "", {.brings = Brings::Cooling}},
    {Sort::StrengthenRing, 8, "left"},
    {Sort::Recast, 1, "flown"},
    {Sort::Recast, 2, "opened"},
    {Sort::Recast, 4, "", {.brings = Brings::Stones}},
    {Sort::InsertStone, 1, "flown"},
    {Sort::InsertStone, 2, "opened"},
    {Sort::InsertStone, 4, "", {.brings = Brings::Gem}},
    // The line-up
    {Sort::ChangeTeam, 3, "drawn"},
    {Sort::ChangeLeader, 2, "drawn"},
    {Sort::ClickTeam, 2, "drawn"},
    // What makes the whole team stronger
    {Sort::Card, 1, "flown"},
    {Sort::Card, 2, "ready"},
    {Sort::Feed, 1, "flown"},
    {Sort::Feed, 4, "", {.brings = Brings::Power}},
    {Sort::Feed, 5, "ready"},
    {Sort::Force, 1, "flown"},
    {Sort::Force, 4, "", {.brings = Brings::Power}},
    {Sort::Force, 5, "ready"},
    {Sort::PetStore, 1, "flown"},
    {Sort::PetStore, 3, "ready"},
    {Sort::Pet, 2, "ready"},
    {Sort::Pet, 4, "upgrade"},
    {Sort::Magic, 1, "flown"},
    {Sort::Magic, 5, "ready"},
    // Others
    {Sort::Achieve, 3, "achievements"},
    {Sort::Achieve, 5, "closed"},
    {Sort::MoneyTree, 2, "info"},
    {Sort::MoneyTree, 4, "turned"},
    {Sort::MoneyTree, 5, "closed"},
    {Sort::Pvp, 1, "flown"},
    {Sort::Tressure, 3, "shown"},
    {Sort::Tressure, 5, "shown"},
    // Fights that only teach
    {Sort::BattlePart2, kFight, "spawned", {.lesson = "skills"}},
    {Sort::BattlePart2, 3, "begun"},
    {Sort::BattlePart2, 4, "cast"},
    {Sort::BattlePart2, 6, "won"},
    {Sort::BattlePart2, 8, "spawned", {.brings = Brings::Wave1}},
    {Sort::BattlePart2, 10, "cast"},
    {Sort::BattlePart2, 13, "", {.lesson = "free"}},
    {Sort::BattlePart2, 14, "rewarded"},
    {Sort::BattlePart3, kFight, "begun"},
    {Sort::BattlePart3, 4, "blow", {.casts = 15}},
    {Sort::BattlePart3, 7, "combined"},
    {Sort::BattlePart3, 12, "closeUp"},
    {Sort::BattlePart4, kFight, "spawned"},
    {Sort::BattlePart4, 4, "cast"},
    {Sort::BattlePart4, 6, "rewarded"},
    {Sort::BattlePart5, kFight, "spawned"},
    {Sort::BattlePart5, 4, "cast"},
    {Sort::BattlePart5, 7, "cast"},
    {Sort::BattlePart5, 10, "rewarded"},
    // In fights: a new skill
    {Sort::Battle_1, 1, "flown"},
    {Sort::Battle_1, 4, "cast", {.casts = 25}},
    {Sort::Battle_1, 5, "ended", {.casts = 25}},
    {Sort::Battle_1, 6, "ended", {.casts = 15}},
    {Sort::Battle_1, 8, "rested", {.casts = 35}},
    {Sort::Battle_1, 10, "cast", {.casts = 33}},
    {Sort::Battle_2, 1, "flown"},
    {Sort::Battle_2, 4, "cast", {.casts = 25}},
    {Sort::Battle_2, 5, "ended", {.casts = 25}},
    {Sort::Battle_2, 6, "cast", {.casts = 27}},
    {Sort::Battle_3, 1, "flown"},
    {Sort::Battle_3, 4, "cast", {.casts = 34}},
    {Sort::Battle_3, 5, "ended", {.casts = 34}},
    {Sort::Battle_3, 6, "cast", {.casts = 25}},
};

} // namespace guide
