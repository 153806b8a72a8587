// The main tasks and the side tasks, with their talks, stories and rewards.
#include "server/Tasks.h"

namespace
{

enum TalkType { TaskMark = 3, CompleteMark = 4 };

/// A list of tasks that come one after the other: the main tasks or the side tasks.
struct Line {
    const char* data;  // the tasks in the data
    const char* done;  // the TaskIds that are done
    const char* now;   // the number of tasks that are done, in older accounts
    const char* count; // the progress of the current task
};
constexpr Line kMain{"tasks", "DoneTasks", "Task", "TaskNum"},
    kSide{"sideTasks", "DoneSideTasks", "SideTask", "SideTaskNum"};

/// New accounts have a list of their own, which leads to the first stage sooner. The client's guide knows its numbers.
const char* listOf(Peer& peer, const Line& line)
{
    bool isBeginner = line.data == kMain.data && peer.player["Account"].text() != "player";
    return isBeginner ? "beginnersTasks" : line.data;
}

int idOf(const Value& task) { return task[task.has("TaskId") ? "TaskId" : "Like"].toInt(); }

/// The TaskIds that are done. The next task is the first one that isn't among them, so the data may add and remove
/// tasks.
Value doneOn(Peer& peer, const Line& line)
{
    if (!peer.player[line.done].isList()) {
        Value done = Value::list(), former = peer.data("formerTasks")[listOf(peer, line)];
        for (int i = 0; i < std::min(peer.player[line.now].toInt(), former.size()); ++i) done.push(former[i]);
        peer.player.set(line.done, done);
        peer.player.remove(line.now);
    }
    return peer.player[line.done];
}

Value nowTask(Peer& peer, const Line& line = kMain)
{
    Value done = doneOn(peer, line), own;
    for (const Value& task : peer.data(listOf(peer, line)))
        if (own.isAbsent() && done.indexOf(idOf(task)) < 0) own = task;
    if (!own.has("Like")) return own;
    Value task = find(peer.data(line.data), "TaskId", own["Like"]).copy();
    task.merge(own);
    task.remove("Like");
    return task;
}

/// The deed that completes a task. "Done" names it if it isn't the one to which the client leads.
Deed wanted(const Value& task)
{
    Value own = task["Done"];
    return {(own.isList() ? own[0] : task["TaskSortId"]).toInt(), (own.isList() ? own[1] : task["TargetId"]).toInt()};
}

/// The record for the client's task list. For main tasks earlier deeds count as well.
Value taskRecord(Peer& peer, const Line& line, const Value& task)
{
    int count = peer.player[line.count].toInt(), need = task["NeedNum"].toInt();
    Deed deed = wanted(task);
    bool isWon = deed.what == TaskSort::ID_20_MoveToNext && stars(peer, deed.target);
    if (line.data == kMain.data) count = isWon ? need : std::min(done(peer, deed.what, deed.target), need);
    Value record = task.copy();
    for (const char* own : {"Story", "Fight", "Done"}) record.remove(own);
    record.merge(
        Value::record({{"UserTaskId", task["TaskId"]}, {"NowNum", count}, {"IsFinish", need && count >= need}}));
    return record;
}

void listTasks(Peer& peer, const Request&) { peer.push(10604, taskList(peer)); }

void finishTask(Peer& peer, const Line& line)
{
    Value old = nowTask(peer, line);
    Value gone = taskRecord(peer, line, old);
    gone.set("UserTaskId", 0);
    doneOn(peer, line).push(old["TaskId"]);
    Value next = nowTask(peer, line);
    Deed first = wanted(next); // today's deeds count, since the daily limit may be used up
    peer.player.set(line.count, std::min(next["NeedNum"].toInt(), doneToday(peer, first.what, first.target)));
    if (line.data == kMain.data) peer.player.remove("Heard");

    earn(peer, "GameMoney", old["Gold"].toInt());
    earn(peer, "Money", old["Crystals"].toInt());
    gain(peer, old["Goods"]);

    Value changes = Value::list({gone});
    if (next.isRecord()) changes.push(taskRecord(peer, line, next));
    peer.push(10606, changes);
    if (line.data == kSide.data) peer.push(10604, taskList(peer)); // the main task stays above it
    peer.push(10602, taskMarks(peer));
    bool isNewTaught = peer.player["Step"].toInt() > 0 && // the first lesson of a new function must not be interrupted
                       !part(peer, "Lessons").has(peer.player["NewGuideSortId"].toText());
    if (isAtHome(peer) && !isNewTaught && !taskRecord(peer, kMain, nowTask(peer))["IsFinish"].toBool())
        teach(peer, false, false);
}

/// Counts a deed for the current task. Talks and stories complete it at once; other tasks are handed in.
void hear(Peer& peer, const Line& line, const Deed& deed)
{
    Value task = nowTask(peer, line);
    Deed own = wanted(task);
    if (task.isAbsent() || deed.what != own.what || (own.target && own.target != deed.target)) return;
    int need = task["NeedNum"].toInt();
    if (!need) return hasPlayed(peer), finishTask(peer, line);
    peer.player.set(line.count, std::min(need, peer.player[line.count].toInt() + deed.count));
    peer.push(10606, Value::list({taskRecord(peer, line, task)}));
}

void handIn(Peer& peer, const Request& request)
{
    const Line& line = nowTask(peer, kSide)["TaskId"].toInt() == request.number(0) ? kSide : kMain;
    bool finished = taskRecord(peer, line, nowTask(peer, line))["IsFinish"].toBool();
    peer.push(10607, finished ? 0 : -1);
    if (finished) finishTask(peer, line);
}

/// The name under a portrait: the player's, that of one of his heroes, or a townsman's.
std::string speaker(Peer& peer, const std::string& pic)
{
    if (pic == "role1") return peer.player["UserName"].toText();
    if (pic.starts_with("role")) return peer.data("heroes")[Value(pic.substr(4)).toInt() - 1]["Name"].toText();
    return peer.row("SELECT NpcName FROM citylayout WHERE ResId = :id", {{"id", pic}})["NpcName"].toText();
}

void talk(Peer& peer, const Request& request)
{
    Value task = nowTask(peer);
    Value lines = Value::list();
    for (const Value& line : request.number(0) == task["TaskId"].toInt() ? task["Story"] : peer.data("smallTalk")) {
        lines.push(line.copy());
        if (!line.has("Name")) lines.back().set("Name", speaker(peer, line["Pic"].toText()));
    }
    int heard = request.number(0) == task["TaskId"].toInt() ? peer.player["Heard"].toInt() : 0;
    peer.push(10700, Value::record({{"StoryInfos", lines}, {"NowStep", heard}, {"UserTaskId", task["TaskId"]}}));
}

/// After a won fight the talk goes on behind it.
const FightEnd interrupted{BattleKind::Story, [](Peer& peer, int entry, bool won) {
                               if (won) peer.player.set("Heard", entry);
                           }};

/// Called when a talk is over. Some talks lead into a fight.
void talked(Peer& peer, const Request& request)
{
    Value task = nowTask(peer);
    if (request.number(0) != task["TaskId"].toInt()) return;
    if (task.has("Fight")) return peer.push(10655, task["Fight"]);
    did(peer, TaskSort::ID_2_Talk, request.number(2));
}

/// A story leaves the street empty, so the client enters it again, at the place nearest to the player.
void endStory(Peer& peer, const Request& request)
{
    did(peer, TaskSort::ID_14_Story, request.number(0));
    if (request.number(1) == 0) return;
    Value nearest = peer.row("SELECT Id FROM citylayout WHERE CityStreetId = :street ORDER BY abs(MapX - :x)",
                             {{"street", peer.player["CityStreetId"]}, {"x", stay(peer)["X"]}});
    peer.push(10609, nearest["Id"]);
}

void gather(Peer& peer, const Request& request)
{
    Value herb = place(peer, request.number(0));
    gain(peer, Value::record({{"goods", herb["NpcName"].text() == "灵芝" ? 33 : 32}}));
    peer.push(10602, Value::list({Value::record({{"Id", herb["Id"]}, {"ResSortId", 0}})}));
    did(peer, TaskSort::ID_3_Gather, herb["ResId"].toInt());
}

const OnDeed lines{[](Peer& peer, const Deed& deed) {
    for (const Line& line : {kMain, kSide}) hear(peer, line, deed);
}};
const Answers tasks{{10604, listTasks}, {10607, handIn}, {10608, gather},
                    {10611, endStory},  {10700, talk},   {10701, talked}};

} // namespace

int mainTask(Peer& peer) { return nowTask(peer)["TaskId"].toInt(); }

void reachTask(Peer& peer, int id)
{
    Value done = Value::list();
    for (const Value& task : peer.data(listOf(peer, kMain))) {
        if (idOf(task) == id) break;
        done.push(idOf(task));
    }
    peer.player.set(kMain.done, done);
}

Value taskList(Peer& peer)
{
    Value list = Value::list();
    for (const Line& line : {kMain, kSide})
        if (Value task = nowTask(peer, line); task.isRecord()) list.push(taskRecord(peer, line, task));
    return list;
}

Value taskMarks(Peer& peer)
{
    Value list = Value::list(), task = nowTask(peer), npc = place(peer, task["Npc"].toInt());
    if (npc.isRecord() && npc["CityStreetId"] == peer.player["CityStreetId"])
        list.push(Value::record({{"StreetId", npc["CityStreetId"]},
                                 {"Id", npc["Id"]},
                                 {"ResSortId", npc["ResSortId"]},
                                 {"TaskId", task["TaskId"]},
                                 {"TalkType", task["NeedNum"].toInt() ? TaskMark : CompleteMark}}));
    return list;
}

bool isEliteRun(Peer& peer, int street)
{
    Value stage = peer.row("SELECT GroupCityStreetId AS Id FROM citystreet WHERE Id = :id", {{"id", street}})["Id"];
    return stage.toInt() > 0 && stage == outing(peer)["Elite"];
}

void streetCleared(Peer& peer, int street, int stars)
{
    Value now = peer.row("SELECT * FROM citystreet WHERE Id = :id", {{"id", street}});
    Value next = peer.row("SELECT Id FROM citystreet WHERE GroupCityStreetId = :group AND \"Order\" = :order + 1",
                          {{"group", now["GroupCityStreetId"]}, {"order", now["Order"]}});
    if (now.isAbsent()) return;
    int stage = now["GroupCityStreetId"].toInt();
    part(peer, "Runs").set(std::to_string(stage), next["Id"].toInt()); // where the next run can go on
    if (!now["IsLast"].toBool()) return;
    bool elite = isEliteRun(peer, street);
    outing(peer).remove("Elite");
    stageWon(peer, stage, stars, elite);
}
