#pragma once

#include "Peer.h"

#include "data/Fight.h"
#include "data/TaskSort.h"

#include <functional>

// The player's state: what all answers read and change, and what a second login finds again.
//
// `peer.player` is one value for each account. Its plain values carry the names of the user info ("GameMoney",
// "VipLv", "NowPH"), its heroes stand in "RoleList", and each feature keeps a part with a name of its own.
//
// To add a feature, write features/<subject>.cpp (goods.cpp shows how):
//   - functions that answer, and one table `const Answers tower{{13200, showTower}, {13204, fight}};`
//   - prices, rewards and what it begins with: tables in replies/<subject>.json, read with peer.data("floors");
//     `part(peer, "Tower")` begins as the table of that name. Replies that stay as they are stand there, too.
//   - `spend` and `take` before a thing happens, `gain` and `did` after it; say(…) refuses where the client has no
//     words. What raises heroes is a source of Bonuses, and `refresh` tells the sums.
// Nobody else has to know: streets, fights, tasks and the next login read the same state.

/// A moment to which features add what they do then, by a constant: const NewDay daily{tellTasks};
template <class Moment, class... More> struct Hook {
    using Does = void (*)(Peer&, More...);
    Hook(Does does) { all().push_back(does); }
    static void run(Peer& peer, More... more)
    {
        for (Does does : all()) does(peer, more...);
    }

private:
    static std::vector<Does>& all()
    {
        static std::vector<Does> all;
        return all;
    }
};

// Parts of the state ------------------------------------------------------------------------------

/// A feature's own record or list, to read and to write. Accounts other than "player" begin with "<name> of beginners"
/// where the data have it.
Value part(Peer& peer, const std::string& name);
/// Counters of the day, empty again at midnight: today(peer).set("Wheel", 1).
Value today(Peer& peer);
void countToday(Peer& peer, const std::string& counter, int more = 1);
/// A copy that shares nothing.
Value deepCopy(const Value& value);
/// The first record of a list whose key has that value; absent without one.
Value find(const Value& list, std::string_view key, const Value& value);

/// Silently when the client shows by itself what it hears otherwise; when that was lost, it is told after all.
enum class Told { Yes, Silently, ByReport }; ///< a report that was lost is said again

// Plain values and purses -------------------------------------------------------------------------

/// Stores values of the user info and tells the client: change(peer, {{"NowPH", 50}, {"MaxPH", 120}}).
void change(Peer& peer, std::initializer_list<Value::Pair> values);
void changeAll(Peer& peer, const Value& values);
/// Purses are "Money" (crystals), "GameMoney", "ArenaDot", "NowPH", "NowSp", and with a small first letter those that
/// the client doesn't keep: "guildPoints", "guardianPower", "originPower".
void earn(Peer& peer, const char* purse, int amount);
/// False, and nothing happens, when there is less.
bool spend(Peer& peer, const char* purse, int amount);

/// What the VIP level allows: the `Num` of a row of "vipfunctioneff", for switches 1.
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
int vip(Peer& peer, int privilege);
/// Gives back what time gives back: stamina, skill points. Runs before each answer.
void passTime(Peer& peer);
/// As the client reads it: "2026-12-24 09:05:00".
std::string timeText(double unixSeconds);

// Goods -------------------------------------------------------------------------------------------

/// The kinds that are no things, but fill a purse.
namespace Purse
{
enum { Crystals = 1, Gold = 2, Exp = 3, GuildPoints = 5 };
}
/// A record of a kind, or a list of them: {"goods": 28, "Num": 5}, or what peer.goods(28, 5) makes. Crystals, gold and
/// experience are kinds, too, and so are outfits and pets. The client shows what it is told.
void gain(Peer& peer, const Value& goods, Told told = Told::Yes);
/// Such a list with gold and experience besides.
Value withPay(Peer& peer, const Value& goods, int gold, int exp);
/// One heap of each kind.
Value heaps(const Value& goods);
/// What the client shows of such a list.
Value goodsOf(Peer& peer, const Value& list);
/// What a shop shows of an article, {"goods": 41, "Num": 5, …}: its name tells how many.
Value onSale(Peer& peer, const Value& article);
/// The kind behind a picture of the tables ("item_hp", "gem_atk_1"), 0 for none; and what a list of drops there
/// ("name,picture,count|…") stands for.
int goodsWithPic(Peer& peer, const std::string& pic);
Value dropsOf(Peer& peer, const std::string& table);
int owned(Peer& peer, int goodsId);
/// False, and nothing happens, when there are fewer.
bool take(Peer& peer, int goodsId, int count = 1);
/// The player's stack by the id that the client knows; as stored, and as shown.
Value stack(Peer& peer, int userBagId);
Value shown(Peer& peer, const Value& stack);
bool takeFrom(Peer& peer, const Value& stack, int count = 1);

// Heroes ------------------------------------------------------------------------------------------

Value hero(Peer& peer, int id);
Value heroOfClass(Peer& peer, int role);
Value captain(Peer& peer);
/// A new hero of that class, on standby, in equipment that suits his level; what he comes in is his. "Equips" are
/// stacks as in the bag, "Skills" {SkillId, Lv, IsUp}.
Value addHero(Peer& peer, int role, int lv);
/// The same for anybody: {Equips, Skills, …} and all that follows from them.
Value makeHero(Peer& peer, int role, int lv, int id);
/// Writes what follows from a hero's class, level, equipment, outfit and skills.
void workOut(Peer& peer, const Value& hero);
/// Works out all bonuses and the player's heroes, and tells whatever is new about them. Call it after any change.
void refresh(Peer& peer, Told told = Told::Yes);
void tellHeroes(Peer& peer); ///< all that refresh() has told, once more
/// Experience for every hero of the line-up; who rises is celebrated.
void gainExp(Peer& peer, int exp);
void setLevel(Peer& peer, const Value& hero, int lv);
/// A hero's total as the client counts it: "Atk", "MAtk", "Def", "MDef", "Crit", "Hp", "Mp".
int total(Peer& peer, const Value& hero, const std::string& stat);
/// A hero as a fight takes him: totals, look, learned skills and combos, and the row "Fight" of his class.
Value fighter(Peer& peer, const Value& hero);
/// The pet that follows, as a fight takes it; absent without one.
Value petFighter(Peer& peer);
/// The player's own stand anew in the street: after another captain, outfit or pet.
void showInStreet(Peer& peer);
/// Outfits are rows of "equipfashion", kept in the part "Outfits" as {EquipFashionId}.
/// False when the player has it already.
bool addOutfit(Peer& peer, int id);
/// Puts on the outfit with that number of the hero's class: totals, street and fights follow.
void wearFashion(Peer& peer, const Value& hero, int fashion);
/// Pets stand in the part "Pets" as {Id, PetSortId, Lv, Rank, Status}; the one with Status 1 follows the captain.
bool addPet(Peer& peer, int sort); ///< the same

inline constexpr const char* kStats[] = {"Atk", "MAtk", "Def", "MDef", "Crit", "Hp", "Mp"};
/// The stat that an effect id raises (1 attack … 7 critical), "" for none, and its display name.
const char* statOf(int effId);
const char* nameOf(int effId);

/// Where gems sit in equipment, as stacks of their own.
inline constexpr const char* kGemSlots[] = {"JewelInfo1", "JewelInfo2"};

/// What raises all heroes. Each source hands in its sums by stat, under the prefix of its values in the user info, and
/// as "Power" what no stat tells:
///     const Bonuses cards{"Card", [](Peer& peer) { return sums; }};
struct Bonuses {
    using Sums = Value (*)(Peer&);
    Bonuses(const char* prefix, Sums sums);
};

// Deeds -------------------------------------------------------------------------------------------

/// Every operation that succeeds tells it: did(peer, TaskSort::ID_1_KillArmy, 101, 3). Tasks, achievements and events
/// listen, so no answer has to know them.
void did(Peer& peer, int what, int target = 0, int count = 1);
/// The same for what is reached instead of counted: a level, a floor.
void reached(Peer& peer, int what, int target, int value);
/// How often so far, on all targets or on one.
int done(Peer& peer, int what, int target = 0);
int doneToday(Peer& peer, int what, int target = 0);

struct Deed {
    /// Deeds that the client has no number for.
    enum : int { CardsOwned = 101, CombosRaised = 102, DemonsBeaten = 103, GemsSet = 104, TreasuresFound = 105 };
    int what = 0, target = 0, count = 0;
};
/// Who listens: const OnDeed tasks{[](Peer& peer, const Deed& deed) { … }};
struct OnDeed : Hook<OnDeed, const Deed&> {
    using Hook::Hook;
};

/// Runs after each answer, for what any of them may change, or the clock: const AfterAnswer marks{tellChanges}.
struct AfterAnswer : Hook<AfterAnswer> {
    using Hook::Hook;
};

/// Runs after the first answer of a day, for who has stayed over midnight.
struct NewDay : Hook<NewDay> {
    using Hook::Hook;
};

/// The same for who comes back after a line that broke: what is told once only may have gone down with it.
struct OnReturn : Hook<OnReturn> {
    using Hook::Hook;
};

/// The tower's floors stand among the stages, as a chapter.
inline constexpr int kTowerChapter = 26;

/// Fights that a window opens have the id kind * 100 + number (a difficulty, a floor). Whoever opened one hears how it
/// ended: const FightEnd tower{BattleKind::Tower, [](Peer& peer, int floor, bool won) { … }};
struct FightEnd {
    using Hears = void (*)(Peer&, int number, bool won);
    FightEnd(int kind, Hears hears);
};
void fightEnded(Peer& peer, int kind, int number, bool won);
/// And that it begins, which is when an attempt is used up: const FightBegin arena{BattleKind::Arena, pay};
struct FightBegin {
    using Hears = void (*)(Peer&);
    FightBegin(int kind, Hears hears);
};
void fightBegan(Peer& peer, int kind);
/// What the client is told of the end. Whoever hears of it may add to it; honour that stands there is paid after it.
Value fightReport(Peer& peer);

// Time, words, chance -----------------------------------------------------------------------------

/// Once, on the clock that tests step; never for another account.
void later(Peer& peer, double seconds, std::function<void()> what);
/// A toast, for refusals that the client has no words for.
void say(Peer& peer, const std::string& text);
/// From 0 to count - 1, from the seeded source.
int pick(int count);

// People ------------------------------------------------------------------------------------------

/// The other players: {UserId, Name, Lv, VipLv, Online, StreetId, MapX, Power, Heroes}. Their heroes are records like
/// the player's own, with everything that fighter() needs.
Value people(Peer& peer);
Value person(Peer& peer, int userId);

/// What boards and guilds tell of anybody, the player included: {UserId, Name, Lv, VipLv, HeadRoleId, Power, Atk, MAtk,
/// Def, MDef, MaxHp, MaxMp}, the values being the captain's.
Value card(Peer& peer, int userId);

// Guilds ------------------------------------------------------------------------------------------

/// {Id, Name, IconId, Lv, MaxNum, Info, GuildType, LimitLv, Members}, a member being {UserId, Post, GuildNum}.
Value guilds(Peer& peer);
/// Absent without one.
Value ownGuild(Peer& peer);
void joinGuild(Peer& peer, const Value& guild, int post = 1);
void leaveGuild(Peer& peer);

// Mail --------------------------------------------------------------------------------------------

/// {Title, Info, SortName, Goods}, the goods as data: {"goods": 28, "Num": 5}.
void sendMail(Peer& peer, const Value& mail);
void readMail(Peer& peer, const Value& mail);
void removeMail(Peer& peer, const Value& mail);

// Stages ------------------------------------------------------------------------------------------

/// By their main street; 0 stars as long as it was not cleared. Towers, dungeons and mazes are parts of their features,
/// with reached() for how far the player came.
int stars(Peer& peer, int street, bool elite = false);
bool isStageOpen(Peer& peer, int street, bool elite = false);
void stageWon(Peer& peer, int street, int stars, bool elite = false);

// Signing in --------------------------------------------------------------------------------------

/// The body of the user info, made from the state.
Value userInfo(Peer& peer);
/// What a feature adds to it: const UserInfoPart daily{[](Peer& peer, const Value& info) { info.set(…); }};
struct UserInfoPart : Hook<UserInfoPart, const Value&> {
    using Hook::Hook;
};
/// A button of the town that doesn't come with a level; false when the player has it already.
bool addButton(Peer& peer, const std::string& id);
/// What an account begins with.
Value beginning(Peer& peer, const std::string& account, int userId);
