#pragma once

#include "State.h"

// The functions that features call in one another, grouped by the file in features/ that defines them. What all
// features need is in State.h.

// Town --------------------------------------------------------------------------------------------

/// A figure or exit in a street: the row of `citylayout`.
Value place(GameServer& server, int id);
/// State that is kept until the player enters another street: {X, Team, Called}.
Value streetState(GameServer& server);
/// The town street from which the player set out, and whether he is in it.
int homeStreet(GameServer& server);
bool isAtHome(GameServer& server);
/// Whether the player is outside the towns, where the whole line-up walks.
bool isOutside(GameServer& server);
bool isFighting(GameServer& server);

// Tasks -------------------------------------------------------------------------------------------

/// The TaskId of the current main task; 0 if all are done.
int mainTask(GameServer& server);
/// Marks all main tasks before this one as done.
void reachTask(GameServer& server, int id);
/// The current tasks, for the client's task list.
Value taskList(GameServer& server);
void sendTaskList(GameServer& server); ///< sends that list
/// The mark of the figure in the current street that the main task needs; an empty list if there is none.
Value taskMarks(GameServer& server);

// Stages ------------------------------------------------------------------------------------------

/// The stage to which the street belongs; 0 if it belongs to none.
int stageOf(GameServer& server, int street);
/// Whether the street belongs to the elite stage that the player has begun.
bool isEliteRun(GameServer& server, int street);
/// The level of the fight in a street of a stage.
int streetLevel(GameServer& server, int street, bool elite);
/// The reward for that fight is this times its level. Sweeps bring the same.
constexpr int kStreetExp = 12, kStreetGold = 40;
/// Called when a street of a stage was cleared. After the last street the stage is won.
void streetCleared(GameServer& server, int street, int stars = 3);
/// Draws from the goods that the map announces as possible for this stage, for each run through it and each sweep.
Value stageDrops(GameServer& server, int stage, bool elite);
/// Sends the goal of the elite stage that begins, if it has one. Reaching it brings an extra reward.
void tellGoal(GameServer& server, int stage);
/// Whether the goal of the current elite stage is reached; true if it has none. `combo` is the longest of the last
/// fight. Call this after each fight, because a combo that is long enough counts for the whole stage.
bool isGoalReached(GameServer& server, int combo);

// Fights ------------------------------------------------------------------------------------------

/// State that is kept until the player is in a town again or begins another stage: {Team, Elite, Date, Goal, Trial,
/// Duel, Beaten}. "Date" is the day on which the elite stage was begun.
Value outing(GameServer& server);
/// Begins a new outing: the beaten monsters are back, and the line-up fights.
void startOuting(GameServer& server);
/// Sets who fights instead of the line-up until the player is in a town again, the leader first. Own heroes are given
/// by class, others' heroes as records. An empty list = the line-up.
void pickTeam(GameServer& server, const Value& team);
/// Copies of the heroes who walk and fight outside the towns.
Value teamOutside(GameServer& server);
/// The beaten monsters of the current street, as the client needs them to remove them.
Value beatenHere(GameServer& server);
/// Allows a fight that the player has chosen: a stage, a trial by its street, or another fight by its id. When it
/// begins, payFight() takes the price and adds `plan` to the outing. Until then nothing changes, because the answer may
/// be lost and the player may choose something else. payFight() returns false if the player can't pay any more.
void grantFight(GameServer& server, int fight, const Value& plan, const char* purse = "GameMoney", int price = 0);
bool payFight(GameServer& server, int fight);
/// The current or last fight: {Kind, Number, Street, Lv, Waves, Armies by id, Drops}; in a duel also {Opponent}. IsOn
/// is true until the player is in a street again.
Value fight(GameServer& server);
/// The player's side in a fight: his team and the pet.
Value ownFighters(GameServer& server);
/// Revives these fighters.
void reviveFighters(GameServer& server, const Value& armies);
/// Sends again those who were revived last and haven't died since.
void resendRevived(GameServer& server);
/// Sends the enemies of this wave, if there is such a wave.
void sendWave(GameServer& server, int round);
/// Sends heroes as partners to a player who has none.
void sendPartners(GameServer& server);
/// The "Duel" of an outing: the opponent in a fight of that kind, his level and his hero classes.
Value duelWith(const Value& rival, int kind, int lv, const Value& classes);
/// The outfit of another player's hero in a duel. It is never the one that the player's own hero of that class wears.
int rivalsOutfit(GameServer& server, int user, int role);

// Results, dungeons, heroes for hire --------------------------------------------------------------

/// The goods that the windows announce for a floor of the tower or a stage of the guild's raid.
Value floorGoods(GameServer& server, int chapter, int floor);
/// The hero class whose trial takes place in this street; 0 if none does.
int roleOfTrial(GameServer& server, int street);
/// The daily dungeons; deeds have these numbers as their target.
namespace Raids
{
enum : int { GoldRun = 8, Trial = 9, ExpRaid = 21, MaterialRaid = 22 };
}
/// A hero of another player with his price, "NeedGameMoney"; absent if he isn't available or too expensive.
Value heroForHire(GameServer& server, int id);
/// Accepts the player's applications to guilds when it is time. Called at the login before the user info is read.
void acceptApplications(GameServer& server);
/// Calls a hero back from the guild's camp when he joins the line-up.
void leaveCamp(GameServer& server, const Value& hero);

// Equipment, skills, powers, shops, goals ---------------------------------------------------------

/// The kind of stone that is needed to recast one of the captain's items, each time a random one.
int captainsRecastStone(GameServer& server);
/// Whether the warrior's equipment of that sort can be strengthened this many times, or advanced, with what the player
/// has. The window that teaches it shows the warrior first, whoever leads.
bool mayStrengthen(GameServer& server, int sort, int times);
bool mayAdvance(GameServer& server, int sort);
/// Whether a skill needs a breakthrough and the player has the materials for it.
bool mayBreakThrough(GameServer& server, const Value& skill);
/// Tops up the power so that the first guardian and the first growth can be raised once, for their lessons.
void givePower(GameServer& server);
/// The numbers of the town shop's shelves that the player's VIP level opens.
Value openShelves(GameServer& server);
/// Gives the smallest month card, which costs as much as a top-up: for a week, or for one week more.
void giveWeekCard(GameServer& server);
/// Sends the changed marks of the events hub. Called when everything else is done, since all features may change them.
void tellMarks(GameServer& server);
/// Shows the new achievements, but not before a fight is over.
void tellAchieved(GameServer& server);

// Lessons of the new-player guide, in curriculum.cpp ----------------------------------------------

/// Begins the next lesson if one is due. Called when the player enters a quiet street or comes back to it, and when he
/// gets a new task.
void startNextLesson(GameServer& server, bool isOutside, bool isBack);
/// beginLessonPause() begins a pause before the next lesson that no task asks for; endLessonPause() ends it, but not in
/// its first seconds.
void beginLessonPause(GameServer& server);
void endLessonPause(GameServer& server);
/// Whether a lesson that the server begins is of use now. False if its task or occasion has passed, or if the player
/// has done by himself what it teaches.
bool isDue(GameServer& server, int sort);
