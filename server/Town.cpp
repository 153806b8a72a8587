// Streets, the people on them, and the tasks that lead through them.
#include "Tasks.h"

#include "platform/time/Timer.h"

namespace
{

// marks() gives TaskMark to the person of a task that counts something, and CompleteMark where
// NeedNum is 0.
enum TalkType { TaskMark = 3, CompleteMark = 4 };
// The TaskSortId of the tasks that endStory() finishes, once the story named by their TargetId has
// been played.
constexpr int kStoryTask = 14;

int street(Peer& peer) { return peer.player["CityStreetId"].toInt(); }

Value place(Peer& peer, int id) { return peer.row("SELECT * FROM citylayout WHERE Id = :id", {{"id", id}}); }

// Tasks -------------------------------------------------------------------------------------------

Value nowTask(Peer& peer) { return peer.data("tasks")[peer.memory["task"].toInt()]; }

/// The record that the task list shows.
Value taskRecord(Peer& peer, const Value& task)
{
    // The task table is shared, so the record is built on a copy: talk() still reads the Story
    // that is dropped here.
    Value record = task.copy();
    record.remove("Story");
    record.set("UserTaskId", task["TaskId"]);
    record.set("NowNum", peer.memory["done"]);
    // A task without a count is never finished this way: with NeedNum 0 the first comparison alone
    // would hold at once. With NeedNum 3 this turns true when `done` reaches 3.
    record.set("IsFinish", peer.memory["done"].toInt() >= task["NeedNum"].toInt() && task["NeedNum"].toInt() > 0);
    return record;
}

void listTasks(Peer& peer, const Request&)
{
    Value list = Value::list();
    if (Value task = nowTask(peer); task.isRecord()) list.push(taskRecord(peer, task));
    peer.push(10604, list);
}

/// The people of the current street who have something to say.
Value marks(Peer& peer)
{
    Value list = Value::list();
    Value task = nowTask(peer);
    // At most one person is marked, the Npc of the current task, and only while the player stands
    // in that person's street.
    if (Value npc = place(peer, task["Npc"].toInt()); npc["CityStreetId"].toInt() == street(peer))
        list.push(Value::record({{"StreetId", street(peer)},
                                 {"Id", npc["Id"]},
                                 {"ResSortId", npc["ResSortId"]},
                                 {"TaskId", task["TaskId"]},
                                 {"TalkType", task["NeedNum"].toInt() ? TaskMark : CompleteMark}}));
    return list;
}

// Pays for the current task and moves on to the next. The old record has to be taken first,
// because nowTask() and taskRecord() read the very index and count that change here. UserTaskId 0
// sets it apart from the next task in the same message.
void finishTask(Peer& peer)
{
    Value old = nowTask(peer);
    Value gone = taskRecord(peer, old);
    gone.set("UserTaskId", 0);
    peer.memory.set("task", peer.memory["task"].toInt() + 1);
    // Without this the next task would begin with the count of the old one.
    peer.memory.set("done", 0);

    peer.pay(old["Gold"].toInt(), old["Crystals"].toInt());
    Value gains = Value::list();
    for (const Value& gain : old["Goods"]) gains.push(peer.goods(gain["goods"].toInt(), gain["Num"].toInt()));
    if (!gains.empty()) peer.push(20002, gains);

    Value changes = Value::list({gone});
    // After the last task there is no next record, and the old one goes out alone.
    if (Value next = nowTask(peer); next.isRecord()) changes.push(taskRecord(peer, next));
    peer.push(10606, changes);
    peer.push(10602, marks(peer));
}

void handIn(Peer& peer, const Request& request)
{
    bool finished = taskRecord(peer, nowTask(peer))["IsFinish"].toBool();
    // The stored count decides, not the request. The answer leaves before finishTask() sends the
    // reward and the next task.
    peer.push(10607, finished ? 0 : -1);
    if (finished) finishTask(peer);
}

void talk(Peer& peer, const Request& request)
{
    Value task = nowTask(peer);
    // The story is told only to a request that names the current task; otherwise it is small talk.
    Value lines = request.number(0) == task["TaskId"].toInt() ? task["Story"] : peer.data("smallTalk");
    peer.push(10700, Value::record({{"StoryInfos", lines}, {"NowStep", 0}, {"UserTaskId", task["TaskId"]}}));
}

void talked(Peer& peer, const Request& request)
{
    Value task = nowTask(peer);
    if (request.number(0) == task["TaskId"].toInt() && request.number(2) == task["Npc"].toInt()) finishTask(peer);
}

/// After a story the street is empty: the client comes back to the place nearest to where it stood.
void endStory(Peer& peer, const Request& request)
{
    Value task = nowTask(peer);
    if (task["TaskSortId"].toInt() == kStoryTask && task["TargetId"].toInt() == request.number(0)) finishTask(peer);
    if (request.number(1) == 0) return;
    // With x at 500 and places at 430 and 590 the distances are 70 and 90, so the first is chosen.
    // The x comes from arrive() or remember(), whichever was last.
    Value nearest = peer.row("SELECT Id FROM citylayout WHERE CityStreetId = :street ORDER BY abs(MapX - :x)",
                             {{"street", street(peer)}, {"x", peer.memory["x"]}});
    peer.push(10609, nearest["Id"]);
}

void gather(Peer& peer, const Request& request)
{
    Value herb = place(peer, request.number(0));
    peer.push(20002, Value::list({peer.goods(herb["NpcName"].text() == "灵芝" ? 33 : 32)}));
    peer.push(10602, Value::list({Value::record({{"Id", herb["Id"]}, {"ResSortId", 0}})}));
}

// Streets -----------------------------------------------------------------------------------------

Value walker(const Value& hero, int user, int x)
{
    // The hero's Id goes out as HeroId too, and by that stroll() names the people it moves.
    Value entry = Value::record(
        {{"UserId", user}, {"HeroId", hero["Id"]}, {"MapX", x}, {"RoleSpeed", 6}, {"Weight", 1}, {"ResSortId", 0}});
    for (const char* key : {"Id", "RoleId", "FashionId", "Name", "PetSortId", "IsPet", "IsHead"})
        entry.set(key, hero[key]);
    return entry;
}

/// The player's captain, outside also the partners, and the pet.
void showTeam(Peer& peer)
{
    bool outside = peer.row("SELECT IsOut FROM citystreet WHERE Id = :id", {{"id", street(peer)}})["IsOut"].toBool();
    Value list = Value::list();
    int x = peer.memory["x"].toInt();
    // The captain is put in front wherever he stands in RoleList. Partners need a Position above 0
    // and a street with IsOut; they start 80 to his left, at 510 when he is at 590.
    for (const Value& hero : peer.player["RoleList"])
        if (hero["IsHead"].toBool())
            list.insert(0, walker(hero, peer.player["UserId"].toInt(), x));
        else if (outside && hero["Position"].toInt() > 0)
            list.push(walker(hero, peer.player["UserId"].toInt(), x - 80));
    if (Value pet = peer.data("pet"); pet.isRecord()) list.push(walker(pet, peer.player["UserId"].toInt(), x));
    peer.push(10600, list);
}

void arrive(Peer& peer, int streetId, int x)
{
    // A streetId of 0 keeps the street where the player is. Street and x have to be stored before
    // showTeam() and marks() read them.
    if (streetId) peer.player.set("CityStreetId", streetId);
    peer.memory.set("x", x);
    showTeam(peer);
    peer.push(10601, marks(peer));
}

/// Walked through an exit, or just logged in.
void enterStreet(Peer& peer, const Request& request)
{
    Value exit = place(peer, request.number(0));
    // An exit names the place it leads to, and that place's MapX is where the player appears; 590
    // serves when there is none.
    int x = place(peer, exit["SendCityLayoutId"].toInt())["MapX"].toInt();
    arrive(peer, exit["SendCityStreetId"].toInt(), x ? x : 590);
}

/// In an exit, or beside whoever stands at the goal.
void jump(Peer& peer, const Request& request)
{
    Value goal = place(peer, request.number(0));
    // An exit is met exactly at its MapX. Beside a person at 400 the player stands at 470, so that
    // the two don't overlap.
    arrive(peer, goal["CityStreetId"].toInt(), goal["MapX"].toInt() + (goal["SendCityStreetId"].toInt() ? 0 : 70));
}

void showTeamAgain(Peer& peer, const Request&) { showTeam(peer); }

void leaveDungeon(Peer& peer, const Request&)
{
    peer.push(10609, peer.row("SELECT CityLayoutId FROM chapter WHERE Id = 1")["CityLayoutId"]);
}

void remember(Peer& peer, const Request& request) { peer.memory.set("x", request.number(0)); }

// Other players -----------------------------------------------------------------------------------

Value strollers(Peer& peer)
{
    Value here = Value::list();
    for (const Value& other : peer.data("players"))
        if (other["StreetId"].toInt() == street(peer)) here.push(other);
    return here;
}

/// Every two seconds somebody goes a few steps to one side of where he began.
void stroll(Peer& peer)
{
    int turn = peer.memory["turn"].toInt() + 1;
    peer.memory.set("turn", turn);
    Value moves = Value::list(), here = strollers(peer);
    // About a third of the people move each turn: on turn 3 those with index 0, 3, 6. The step is
    // one of -180, -90, 0, 90, 180, counted from the fixed MapX, so nobody drifts away. Turn 3,
    // index 0: 21 % 5 = 1, so -90.
    for (int i = 0; i < here.size(); ++i)
        if ((turn + i) % 3 == 0)
            moves.push(Value::record(
                {{"HeroId", here[i]["Id"]}, {"X", here[i]["MapX"].toInt() + (turn * 7 + i) % 5 * 90 - 180}}));
    if (!moves.empty()) peer.push(10699, moves);
    // Turns 5, 35 and 65 show entries 0, 1 and 2, then round again. The size is the divisor, so
    // the news must not be empty.
    if (turn % 30 == 5) peer.push(20100, peer.data("news")[turn / 30 % peer.data("news").size()]);
}

void showOthers(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& other : strollers(peer)) list.push(walker(other, other["UserId"].toInt(), other["MapX"].toInt()));
    if (!list.empty()) peer.push(10600, list);
    // One timer is enough for all streets, since stroll() looks up the current one each time. A
    // second would make people move twice as often.
    if (!peer.memory["strolling"].toBool()) every(&peer, 2s, [&peer] { stroll(peer); });
    peer.memory.set("strolling", true);
}

const Answers town{
    {10600, showTeamAgain}, {10601, enterStreet}, {10604, listTasks}, {10607, handIn},
    {10608, gather},        {10609, jump},        {10611, endStory},  {10615, showOthers},
    {10652, leaveDungeon},  {10699, remember},    {10700, talk},      {10701, talked},
};

} // namespace

void streetCleared(Peer& peer, int street)
{
    Value group = peer.row("SELECT GroupCityStreetId, IsLast FROM citystreet WHERE Id = :id", {{"id", street}});
    Value task = nowTask(peer);
    // Nothing counts but the last street of the group that the current task aims at, and only if
    // that task has a count.
    if (!group["IsLast"].toBool() || task["StreetId"] != group["GroupCityStreetId"] || !task["NeedNum"].toInt()) return;
    // One victory fills the whole count, whatever NeedNum is; handIn() accepts the task from then
    // on.
    peer.memory.set("done", task["NeedNum"]);
    peer.push(10606, Value::list({taskRecord(peer, task)}));
}
