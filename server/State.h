#pragma once

#include "GameServer.h"

#include "data/Fight.h"
#include "data/GoodsSort.h"
#include "data/TaskSort.h"

#include <functional>

// The player's state. All answers read and change it, and it is kept for the next login.
//
// `server.player` is one record for each account. Its plain values have the names of the user info ("GameMoney",
// "VipLv", "NowPH"), its heroes are in "RoleList", and each feature has a part with a name of its own. `server.memory`
// is the state of the session. Accounts are saved in server.json in the storage folder, where they can be read as a
// whole. These commands list the parts of the state, and the blocks of message codes, with the files that use them:
//     grep -roP '(featureState\(server, |memory(\.set\(|\[))"\K\w+' server | sort -ut: -k2 -k1
//     grep -roP '\{\K[12]\d\d(?=\d\d, )' server/features | sort -ut: -k2 -k1
//
// To add a feature, write features/<subject>.cpp (see goods.cpp for an example):
//   - functions that answer requests, and one table `const Answers bag{{10400, list}, {10403, sell}};`
//   - single prices and limits as constants at the top.
//   - lists of goods and rewards, and the initial state: tables in replies/<subject>.json, read with
//     server.data("recipes"). `featureState(server, "Cards")` starts as a copy of the table of that name. Replies that
//     never change are there, too.
//   - `spend` and `take` before an operation, `gain` and `recordDeed` after it. showMessage(…) is for refusals for
//     which the client has no text. Whatever makes all heroes stronger is a source of Bonuses; `refresh` sends the
//     new values.
// Nothing else has to be changed: streets, fights, tasks and the next login read the same state.

/// An event to which features add a function by defining a constant: const NewDay daily{tellTasks};
/// The functions are called in any order, so none may need what another one does. What depends on them all is called
/// after them, as in GameServer::tellChanges().
template <class Moment, class... More> struct Hook {
    using Does = void (*)(GameServer&, More...);
    Hook(Does does) { all().push_back(does); }
    static void run(GameServer& server, More... more)
    {
        for (Does does : all()) does(server, more...);
    }

    static std::vector<Does>& all() ///< a test changes the order
    {
        static std::vector<Does> all;
        return all;
    }
};

// Parts of the state ------------------------------------------------------------------------------

/// A feature's own record or list, to read and to write. For accounts other than "player" it starts as a copy of the
/// table "<name> of beginners" if there is one.
Value featureState(GameServer& server, const std::string& name);
/// The date and time in the game, two seconds late: what was pressed just before midnight still counts for that day.
Date gameDate();
/// The counters of that day: today(server).set("Wheel", 1).
Value today(GameServer& server);
void countToday(GameServer& server, const std::string& counter, int more = 1);
/// A copy that shares nothing.
Value deepCopy(const Value& value);
/// A copy without the lists and records in it.
Value plainCopy(const Value& record);
/// The first record of a list in which the key has this value; absent if there is none.
Value find(const Value& list, std::string_view key, const Value& value);

/// Whether the client is told. Silently: it shows the change by itself and is told only if the connection broke.
enum class Told { Yes, Silently, ByReport }; ///< the report of a fight shows it; a lost report is sent again

// Plain values and balances -----------------------------------------------------------------------

/// Stores values of the user info and sends them to the client: change(server, {{"NowPH", 50}, {"MaxPH", 120}}).
void change(GameServer& server, std::initializer_list<Value::Pair> values);
void changeAll(GameServer& server, const Value& values);
/// Adds to a balance: "Money" (crystals), "GameMoney", "ArenaDot", "NowPH", "NowSp". Names with a small first letter
/// are not sent to the client: "guildPoints", "guardianPower", "originPower".
void earn(GameServer& server, const char* purse, int amount);
/// False, and nothing is taken, if the balance is too low.
bool spend(GameServer& server, const char* purse, int amount);

/// What a VIP level allows, by VipEffId. vip() returns `Num` of the table "vipfunctioneff"; for switches it is 1.
namespace Privilege
{
enum : int {
    GoldRaids = 1,
    ExpRaids = 2,
    MaterialRaids = 3,
    BuyMaterials = 8,
    RefreshShop = 11,
    ArenaAttempts = 12,
    GoldWheel = 14,
    SkillPoints = 17,
    NoCooling = 18,
    Feed = 20,
    Force = 21,
    MysteryShop = 22,
    BlackMarket = 23,
    LightStones = 24,
    SkillRaids = 25,
    SweepByOneStar = 32,
    Cards = 36,
};
}
int vip(GameServer& server, int privilege);
/// Gives VIP experience, and at least this VIP level.
void gainVip(GameServer& server, int exp, int leastLv);
/// Adds what regenerates with time, stamina and skill points, and counts the player's absence and his time in the game.
/// Called before each answer. Returns whether the player was away.
bool passTime(GameServer& server);
/// Seconds that are left of a wait; 0 if it is over. `length` is the whole wait: if more is left than that, the clock
/// was set back, and the wait counts as over.
double secondsUntil(double end, double length);
/// A time in the client's format: "2026-12-24 09:05:00".
std::string timeText(double unixSeconds);

// Goods -------------------------------------------------------------------------------------------

/// Gives goods to the player: one record or a list, as {"goods": 28, "Num": 5} or as server.goods(28, 5) returns it.
/// Crystals, gold, experience, outfits and pets are kinds of goods, too.
void gain(GameServer& server, const Value& goods, Told told = Told::Yes);
/// The record of what the player gets for these goods: crystals if they are an outfit or a pet that he has already.
Value newOrWorth(GameServer& server, const Value& goods);
/// The list with gold and experience added.
Value withPay(GameServer& server, const Value& goods, int gold, int exp);
/// The same goods with one record for each kind.
Value mergeByKind(const Value& goods);
/// Turns a list of {"goods", "Num"} into the records that the client shows.
Value goodsOf(GameServer& server, const Value& list);
/// The record that a shop shows for an article {"goods": 41, "Num": 5, …}; the name contains the count.
Value onSale(GameServer& server, const Value& article);
/// The kind of goods whose picture has this name ("item_hp", "gem_atk_1"), 0 if there is none; and the goods in a list
/// of drops from the tables ("name,picture,count|…").
int goodsWithPic(GameServer& server, const std::string& pic);
Value dropsOf(GameServer& server, const std::string& table);
int owned(GameServer& server, int goodsId);
/// False, and nothing is taken, if the player has fewer.
bool take(GameServer& server, int goodsId, int count = 1);
/// A stack in the bag by the client's id for it: as stored, and as the client shows it.
Value stack(GameServer& server, int userBagId);
Value shown(GameServer& server, const Value& stack);
bool takeFrom(GameServer& server, const Value& stack, int count = 1);
/// Puts on equipment that was won before its hero had the level for it.
void wearFromBag(GameServer& server);

// Heroes ------------------------------------------------------------------------------------------

Value hero(GameServer& server, int id);
Value heroOfClass(GameServer& server, int role);
Value captain(GameServer& server);
/// The highest hero's level, which unlocks functions. The player's own level, "UserLv", is the captain's.
int highestLevel(GameServer& server);
/// Adds a hero of that class, on standby, with equipment for his level and the outfit that he wears. "Equips" are
/// stacks as in the bag, "Skills" are {SkillId, Lv, IsUp}.
Value addHero(GameServer& server, int role, int lv);
/// Makes such a hero without adding him to the player's.
Value makeHero(GameServer& server, int role, int lv, int id);
/// Computes the values that depend on a hero's class, level, equipment, outfit and skills.
void computeStats(GameServer& server, const Value& hero);
/// Computes all bonuses and the values of the player's heroes, and sends what has changed. Call it after any change.
void refresh(GameServer& server, Told told = Told::Yes);
void tellHeroes(GameServer& server); ///< sends all of that again
/// Gives experience to every hero who is in the line-up or fought in its place, or to all heroes. The client celebrates
/// a new level.
void gainExp(GameServer& server, int exp, bool isForAll = false);
void setLevel(GameServer& server, const Value& hero, int lv);
/// The power that windows and rankings show for a hero: his own with that of his skills.
int powerOf(const Value& hero);
/// A hero's total as the client computes it: "Atk", "MAtk", "Def", "MDef", "Crit", "Hp", "Mp".
int total(GameServer& server, const Value& hero, const std::string& stat);
/// The record of a hero for a fight: totals, look, learned skills and combos, and the values "Fight" of his class.
Value fighter(GameServer& server, const Value& hero);
/// The record of the active pet for a fight; absent if there is none.
Value petFighter(GameServer& server);
/// Sends the player's own figures in the street again, for example after a new captain, outfit or pet.
void showInStreet(GameServer& server);
/// Outfits are rows of "equipfashion", kept in the part "Outfits" as {EquipFashionId}.
void addOutfit(GameServer& server, int id);
/// Puts on outfit number `fashion` of the hero's class.
void wearFashion(GameServer& server, const Value& hero, int fashion);
/// Pets are kept in the part "Pets" as {Id, PetSortId, Lv, Rank, Status}; the one with Status 1 follows the captain.
void addPet(GameServer& server, int sort);

inline constexpr const char* kStats[] = {"Atk", "MAtk", "Def", "MDef", "Crit", "Hp", "Mp"};
/// The key of a stat in a hero's record: "MaxHp" and "MaxMp", the others have their own names.
std::string keyOf(const std::string& stat);
/// The stat that an effect id raises (1 attack … 7 critical), "" if there is none; and its display name.
const char* statOf(int effId);
const char* nameOf(int effId);

/// The keys of an equipment stack under which its gems are stored.
inline constexpr const char* kGemSlots[] = {"JewelInfo1", "JewelInfo2"};

/// A source of bonuses for all heroes. It returns its sums by stat; the user info has them with the prefix as "CardAtk"
/// and so on. "Power" is for what no stat shows:
///     const Bonuses cards{"Card", [](GameServer& server) { return sums; }};
struct Bonuses {
    using Sums = Value (*)(GameServer&);
    Bonuses(const char* prefix, Sums sums);
};

// Deeds -------------------------------------------------------------------------------------------

/// Call this after every successful operation: recordDeed(server, TaskSort::ID_1_KillArmy, 101, 3). Tasks, achievements
/// and events listen to it.
void recordDeed(GameServer& server, int what, int target = 0, int count = 1);
/// The same for values that are reached, not counted: a level, a floor.
void reached(GameServer& server, int what, int target, int value);
/// How often the player did this so far, with any target or with this one.
int timesDone(GameServer& server, int what, int target = 0);
int timesDoneToday(GameServer& server, int what, int target = 0);

struct Deed {
    /// Deeds that the client has no number for.
    enum : int {
        CardsOwned = 101,
        CombosRaised = 102,
        DemonsBeaten = 103,
        GemsSet = 104,
        TreasuresFound = 105,
        SkillsRaised = 106
    };
    int what = 0, target = 0, count = 0;
};
/// Called for every deed: const OnDeed tasks{[](GameServer& server, const Deed& deed) { … }};
struct OnDeed : Hook<OnDeed, const Deed&> {
    using Hook::Hook;
};

/// Called after each answer, for what any answer or the time may change: const AfterAnswer lent{endLent}.
struct AfterAnswer : Hook<AfterAnswer> {
    using Hook::Hook;
};

/// Called when a new day begins for a player who is signed in, and when he returns to a game that has slept.
struct NewDay : Hook<NewDay> {
    using Hook::Hook;
};

/// Called when the client has reconnected, to send again what is otherwise sent only once and may have been lost.
struct OnReturn : Hook<OnReturn> {
    using Hook::Hook;
};

/// The chapter number of the tower's floors.
inline constexpr int kTowerChapter = 26;

/// Called at the end of a fight of this kind. Fights that a window opens have the id kind * 100 + number (a difficulty,
/// a floor): const FightEnd tower{BattleKind::Tower, [](GameServer& server, int floor, bool won) { … }};
struct FightEnd {
    using Handler = void (*)(GameServer&, int number, bool won);
    FightEnd(int kind, Handler handler);
};
void fightEnded(GameServer& server, int kind, int number, bool won);
/// Called when such a fight begins, to use up an attempt: const FightBegin arena{BattleKind::Arena, pay};
struct FightBegin {
    using Handler = void (*)(GameServer&);
    FightBegin(int kind, Handler handler);
};
void fightBegan(GameServer& server, int kind);
/// Adds to a counter of the day for the fight that begins.
void useAttempt(GameServer& server, const std::string& counter);
/// What comes back at the next login if the current fight is interrupted, for example because the phone ends the game:
/// {Attempt, Date, Purse, Price, Fights, Home}. An elite stage returns the price of each fight that is left, and the
/// player is at home again. Clear it as soon as the fight has brought something that the player keeps.
Value fightCost(GameServer& server);
void returnFightCost(GameServer& server);
/// The result of the fight for the client. A FightEnd may add to it; honour points in it are paid afterwards.
Value fightReport(GameServer& server);

// Time, messages, random numbers ------------------------------------------------------------------

/// Calls a function once after this time on the game clock, unless another account has signed in by then.
void later(GameServer& server, double seconds, std::function<void()> what);
/// Shows a short message, for example a refusal for which the client has no text.
void showMessage(GameServer& server, const std::string& text);
/// A random number from 0 to count - 1.
int pick(int count);

// Other players -----------------------------------------------------------------------------------

/// The other players: {UserId, Name, Lv, VipLv, Online, StreetId, MapX, Power, Heroes}. Their heroes are records like
/// the player's own and can be passed to fighter().
Value people(GameServer& server);
Value person(GameServer& server, int userId);

/// What rankings and guilds show of any player, including the one who is signed in: {UserId, Name, Lv, VipLv,
/// HeadRoleId, Power, Atk, MAtk, Def, MDef, MaxHp, MaxMp}. The values from Atk on are those of his captain.
Value card(GameServer& server, int userId);

// Guilds ------------------------------------------------------------------------------------------

namespace GuildPost
{
enum : int { Member = 1, Elder = 2, Leader = 10 };
}
/// Each is {Id, Name, IconId, Lv, MaxNum, Info, GuildType, LimitLv, Members}; a member is {UserId, Post, GuildNum}.
Value guilds(GameServer& server);
/// Absent if the player is in none.
Value ownGuild(GameServer& server);
void joinGuild(GameServer& server, const Value& guild, int post = GuildPost::Member);
void leaveGuild(GameServer& server);

// Mail --------------------------------------------------------------------------------------------

/// A mail is {Title, Info, SortName, Goods}; the goods are written as {"goods": 28, "Num": 5}.
void sendMail(GameServer& server, const Value& mail);
void readMail(GameServer& server, const Value& mail);
void removeMail(GameServer& server, const Value& mail);

// Stages ------------------------------------------------------------------------------------------

/// Stages are named by their main street. 0 stars = not cleared yet. Towers, dungeons and mazes keep their progress in
/// their own parts and in reached().
int stars(GameServer& server, int street, bool elite = false);
bool isStageOpen(GameServer& server, int street, bool elite = false);
void stageWon(GameServer& server, int street, int stars, bool elite = false);
/// How often this elite stage was won today. Sweeps don't count.
int eliteWinsToday(GameServer& server, int street);

// Signing in --------------------------------------------------------------------------------------

/// The user info that is sent at login.
Value userInfo(GameServer& server);
/// Adds a feature's values to it: const UserInfoPart daily{[](GameServer& server, const Value& info) { info.set(…); }};
struct UserInfoPart : Hook<UserInfoPart, const Value&> {
    using Hook::Hook;
};
/// Unlocks a button of the town that doesn't come with a level.
void addButton(GameServer& server, const std::string& id);
/// The initial state of an account.
Value beginning(GameServer& server, const std::string& account, int userId);
