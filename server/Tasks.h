#pragma once

#include "State.h"

/// The daily dungeons, as deeds name them.
namespace Raids
{
enum : int { GoldRun = 8, Trial = 9, ExpRaid = 21, MaterialRaid = 22 };
}

/// Who or what stands there: a row of `citylayout`.
Value place(Peer& peer, int id);
/// A stage street was cleared; with the last one of its group the stage is won.
void streetCleared(Peer& peer, int street, int stars = 3);
/// What lasts until he is home again, or sets out for another stage: {Team, Elite, Goal, Trial, Duel, Beaten}.
Value outing(Peer& peer);
/// Another one begins: the monsters come back, and so does the line-up.
void startOuting(Peer& peer);
/// What lasts until he stands in another street: {X, Team, Called}.
Value stay(Peer& peer);
/// Whether the street belongs to the elite stage that the player has begun.
bool isEliteRun(Peer& peer, int street);
/// What the elite stage that runs asks for; `combo` is the longest of the fight that has ended.
bool isGoalReached(Peer& peer, int combo);
/// Who fights instead of the line-up until the player is in a town again, the leader first: classes of his own heroes,
/// and heroes of others as records; none = the line-up.
void pickTeam(Peer& peer, const Value& team);
/// Against whom the next duel of that kind is, how strong, and with which hero classes.
void pickOpponent(Peer& peer, int kind, const Value& rival, int lv, const Value& classes);
/// What the hero of that class wears whom somebody else sends into a duel: nothing that the player's own one has on.
int rivalsOutfit(Peer& peer, int user, int role);
/// The kind of stone that recasts the captain's weapon.
int captainsRecastStone(Peer& peer);
/// Pays for a hero that somebody lends; absent, and nothing happens, when he can't be had.
Value hireHero(Peer& peer, int id);
/// Whoever joins the line-up no longer earns in the guild's camp.
void leaveCamp(Peer& peer, const Value& hero);
/// The town's street from which the player set out, and whether he is there.
int homeStreet(Peer& peer);
bool isAtHome(Peer& peer);
/// In the wild, where the whole line-up walks.
bool isOutside(Peer& peer);
/// Answers a request that has paid for a fight. Asked again before one has begun, it leads to the same fight and pays
/// nothing: the first answer was lost, or the player has turned back.
void grantFight(Peer& peer, const Request& request, int code, const Value& answer);
bool isFightGranted(Peer& peer, const Request& request);
/// Copies of the heroes who walk and fight outside the towns.
Value teamOutside(Peer& peer);
/// The TaskId that the main line has come to; 0 at its end.
int mainTask(Peer& peer);
/// As if he had done all before it.
void reachTask(Peer& peer, int id);
/// The tasks that the player has, as the town lists them.
Value taskList(Peer& peer);
/// The people of the current street who have something to say.
Value taskMarks(Peer& peer);
/// The monsters of the current street that were beaten, as the town removes them.
Value beatenHere(Peer& peer);
/// The running fight, or the last: {Kind, Number, Street, Lv, Waves, Armies by id, Drops}, and a duel's {Opponent}.
/// IsOn until the player stands in a street again.
Value fight(Peer& peer);
/// The player's side of it.
Value ownFighters(Peer& peer);
/// Some of them rise again.
void raiseFighters(Peer& peer, const Value& armies);
/// Once more those who have risen last and not fallen since.
void tellRisen(Peer& peer);
/// The next opponents of a lesson, when the guide wants them.
void sendWave(Peer& peer, int round);
/// Heroes come to the side of a player who has none.
void sendPartners(Peer& peer);
bool isFighting(Peer& peer);
/// Shows the achievements that were reached, unless a fight hides the street; then they wait.
void tellAchieved(Peer& peer);
/// Enough to raise the first guardian and the first growth once: the lessons of both press that button.
void givePower(Peer& peer);
/// Whether the captain's equipment of that sort can be strengthened so often, or advanced, with what he has.
bool mayStrengthen(Peer& peer, int sort, int times);
bool mayAdvance(Peer& peer, int sort);
/// A skill waits for its breakthrough, and the materials are there.
bool mayBreakThrough(Peer& peer, const Value& skill);
/// The next lesson of the new-player guide that is due, if any: the player has come into a quiet street, or back there,
/// or a new task has come.
void teach(Peer& peer, bool isOutside, bool isBack);
/// Between two lessons that no task asks for he goes his way a little: a fight, a talk. A mere click is none of it.
void hasLearned(Peer& peer);
void hasPlayed(Peer& peer);
/// False for a lesson whose task or occasion has passed, or that he has learned by himself.
bool isStillDue(Peer& peer, int sort);
