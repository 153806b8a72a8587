#pragma once

// The numbers by which server, database and client name things.

namespace GoodsSort
{
enum : int {
    Equip = 1,
    Item = 2,
    Material = 3,
    Money = 4, ///< crystals
    Task = 5,
    GameMoney = 6, ///< gold
    LightStone = 7,
    CardPart = 8,
    Jewel = 9,
    Skill = 13,
    MySteryShop = 14,
    BlackMarket = 15,
};
}

/// The player's five heroes, one of each class. Higher ids are monsters.
namespace HeroClass
{
enum : int {
    Warrior = 1,
    Mage = 2,
    Archer = 3,
    Alchemist = 4,
    Assassin = 5,
};
constexpr bool isHero(int roleId) { return roleId >= Warrior && roleId <= Assassin; }
constexpr bool isCaster(int roleId) { return roleId == Mage || roleId == Alchemist; } ///< strikes with `MAtk`
} // namespace HeroClass

/// The sequences of the new-player guide.
namespace NewGuideSort
{
enum : int {
    Battle = 1,
    StudySkill = 2,
    UpSkill = 3,
    ChangeTeam = 4,
    ChangeLeader = 5,
    UpSkillRole2 = 6,
    Strengthen = 7,
    Jump = 12,
    UpSkillRole2Part2 = 14,
    BattlePart2 = 15,
    UpSkill2 = 16,
    OpenBigMap = 17,
    ExpRaid = 19,
    SkillRaid = 20,
    EquipRaid = 21,
    Achieve = 22,
    MoneyRaid = 23,
    MoneyTree = 24,
    StrengthenFiveTime = 25,
    BattlePart3 = 26,
    ClickTeam = 28,
    BreakUpEquip = 29,
    BreakUpSkill = 30,
    BattlePart4 = 32,
    BattlePart5 = 33,
    ChangeLeader2 = 34,
    ChangeLeader1 = 35,
    StrengthenArmor = 36,
    Pvp = 37,
    ComboSkill = 38,
    Recast = 39,
    Card = 40,
    Battle_1 = 41,
    Battle_2 = 42,
    StrengthenRing = 43,
    OpenMasterMap = 45,
    OpenTower = 46,
    InsertStone = 47,
    Battle_3 = 48,
    Feed = 49,
    Force = 50,
    PetStore = 51,
    Pet = 52,
    Magic = 53,
    Tressure = 54,
    Task1 = 100,
    Task2 = 101,
    ExpRaidByFinger = 102,
    SkillRaidByFinger = 103,
    EquipRaidByFinger = 104,
    CloseWin = 105,
    MoneyRaidByFinger = 106,
    TaskBtClick = 107,
};
}

namespace TaskSort
{
enum : int {
    ID_1_KillArmy = 1,
    ID_2_Talk = 2,
    ID_3_Gather = 3,
    ID_4_Intensify = 4,
    ID_6_Collect = 6,
    ID_8_BattleTime = 8,
    ID_9_SustainHit = 9,
    ID_10_Alchemy = 10,
    ID_13_GatherTime = 13,
    ID_14_Story = 14,
    ID_15_LearnSkill = 15,
    ID_16_Bag = 16,
    ID_17_MoveToStreet = 17,
    ID_18_OpenRaid = 18,
    ID_19_OpenTrialRaid = 19,
    ID_20_MoveToNext = 20,
    ID_21_BackCity = 21,
    ID_22_Achieve = 22,
    ID_23_Recast = 23,
    ID_24_UpSkill = 24,
    ID_26_UseMoney = 26,
    ID_27_1v1 = 27,
    ID_28_3v3 = 28,
    ID_29_GetDebris = 29,
    ID_30_UseDebris = 30,
    ID_31_BuyGoods = 31,
    ID_32_UseMoneyTree = 32,
    ID_33_UpgradeGuard = 33,
    ID_34_Cultivate = 34,
    ID_35_Tollgate = 35,
    ID_36_UseGoods = 36,
    ID_37_BreakEquip = 37,
    ID_38_EquipUp = 38,
    ID_39_Guild = 39,
    ID_40_Maze = 40,
    ID_41_DownLoad = 41,
    ID_42_TeamRaid = 42,
    ID_43_Hundred = 43,
    ID_44_Elite = 44,
    ID_45_Search = 45,
    ID_46_Trial = 46,
};
}

namespace ArenaSort
{
enum : int {
    PvpByOne = 1,
    PvpByThree = 2,
};
}

/// What stands in a street of the town.
namespace ResSort
{
enum : int {
    Gather = 1,
    Npc = 2,
    Road = 3,
    Box = 4,
    Bg = 5,
    OtherNpc = 7,
    EquipShop = 8,
    Monster = 10,
    OtherGather = 11,
    RandBattle = 13,
    Buff = 14,
    Pitfall = 15,
    Trial = 16,
    NewGuide = 17,
    Rank = 18,
    Newssign = 19,
    PetShop = 20,
    Cauldron = 21, ///< opens the crafting window
};
}

/// How a fighter chooses its foe: all but the first two take the nearest.
namespace AISort
{
enum : int {
    Alert = 0,     ///< the nearest within its alert range
    AtkRandom = 1, ///< any
    Npc = 2,
    Road = 3,
    Box = 4,
    Bg = 5,
    OtherNpc = 7,
    EquipShop = 8,
    Monster = 10,
};
}

/// How a projectile flies.
namespace ArrowType
{
enum : int {
    Move = 1,
    Jump = 2,
    MeteorShower = 3,
    Rain = 4,
    AngleMove = 5,
};
}

// clang-format off
/// What an actor does: the keys of the action tables.
namespace ActionType
{
enum : int {
    Stand = 0, Wait = 1, Run = 2,
    Attack_3 = 3, Attack_4, Attack_5, Attack_6, Attack_7, Attack_8, Attack_9, Attack_10, Attack_11, Attack_12,
    Attack_13, Attack_14, Attack_15, Attack_16, Attack_17, Attack_18, Attack_19, Attack_20, Attack_21, Attack_22,
    Attack_23, Attack_24, Attack_25, Attack_26, Attack_27, Attack_28, Attack_29, Attack_30, Attack_31, Attack_32,
    Attack_33, Attack_34, Attack_35, Attack_36,
    Attack_Max = 50, Win = 98, Down = 99, Jump = 100, Wait2 = 111, FloatStand = 999,
};
constexpr bool isAttack(int action) { return action > Run && action < Attack_Max; } ///< or a skill
}

/// What an actor was told to do; the sign of running and turning is the direction.
namespace Order
{
enum : int {
    NoOrder = -99, Wait = 1, RunRight = 2, TurnRight = 2, RunLeft = -2, TurnLeft = -2,
    Action3 = 3, Action4, Action5, Action6, Action7, Action8, Action9, Action10, Action11, Action12, Action13,
    Action14, Action15, Action16, Action17, Action18, Action19, Action20, Action21, Action22, Action23, Action24,
    Action25, Action26, Action27, Action28, Action29, Action30,
    Win = 98, Down = 99, Jump = 100, Wait2 = 111,
};
}
// clang-format on

/// Traps of the town, by their resource.
namespace PitFallSort
{
enum : int {
    Stone = 187,
    Spine = 205,
    Gas = 206,
};
}

/// What lies about in fights and in the runner.
namespace BuildSort
{
enum : int {
    GameMoney = 1,
    Bomb1 = 2,
    Bomb2 = 3,
    Money = 4,
    Missile = 6,
    Wall = 7,
    SpeedBuff = 99,
    PowerUp = 99,
    Bomb3 = 99,
};
}

/// Where something can be had, and so which window opens.
namespace GuideType
{
enum : int {
    TYPE_1_NORMAL_MAP = 1,
    TYPE_2_ELITE_MAP = 2,
    TYPE_3_RAID_SKILL = 3,
    TYPE_4_RAID_MATERIAL = 4,
    TYPE_5_RAID_GOLD = 5,
    TYPE_6_BABLE = 6,
    TYPE_7_RAID_TEAM = 7,
    TYPE_8_ARENA = 8,
    TYPE_9_MAZE = 9,
    TYPE_10_GOLD_TREE = 10,
    TYPE_11_GUILD_DARE = 11,
    TYPE_12_TASK = 12,
    TYPE_13_ACHIEVEMENT = 13,
    TYPE_14_ACTIVITY = 14,
    TYPE_15_STORE = 15,
    TYPE_16_GAME_SHOP = 16,
};
}

namespace ActionSkillType
{
enum : int {
    MultiTarget = 1,
};
}
