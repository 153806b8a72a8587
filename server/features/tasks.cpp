// The main tasks and the side tasks, with their talks, stories and rewards.
#include "server/Features.h"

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
const char* listOf(GameServer& server, const Line& line)
{
    bool isBeginner = line.data == kMain.data && server.player["Account"].text() != "player";
    return isBeginner ? "beginnersTasks" : line.data;
}

int idOf(const Value& task) { return task[task.has("TaskId") ? "TaskId" : "Like"].toInt(); }

/// The TaskIds that are done. The next task is the first one that isn't among them, so the data may add and remove
/// tasks.
Value doneOn(GameServer& server, const Line& line)
{
    if (!server.player[line.done].isList()) {
        Value done = Value::list(), former = server.data("formerTasks")[listOf(server, line)];
        for (int i = 0; i < std::min(server.player[line.now].toInt(), former.size()); ++i) done.push(former[i]);
        server.player.set(line.done, done);
        server.player.remove(line.now);
    }
    return server.player[line.done];
}

Value nowTask(GameServer& server, const Line& line = kMain)
{
    Value done = doneOn(server, line), own;
    for (const Value& task : server.data(listOf(server, line)))
        if (own.isAbsent() && done.indexOf(idOf(task)) < 0) own = task;
    if (!own.has("Like")) return own;
    Value task = find(server.data(line.data), "TaskId", own["Like"]).copy();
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
Value taskRecord(GameServer& server, const Line& line, const Value& task)
{
    int count = server.player[line.count].toInt(), need = task["NeedNum"].toInt();
    Deed deed = wanted(task);
    bool isWon = deed.what == TaskSort::ID_20_MoveToNext && stars(server, deed.target);
    if (line.data == kMain.data) count = isWon ? need : std::min(timesDone(server, deed.what, deed.target), need);
    Value record = task.copy();
    for (const char* own : {"Story", "Fight", "Done"}) record.remove(own);
    record.merge(
        Value::record({{"UserTaskId", task["TaskId"]}, {"NowNum", count}, {"IsFinish", need && count >= need}}));
    return record;
}

void listTasks(GameServer& server, const Request&) { sendTaskList(server); }

void finishTask(GameServer& server, const Line& line)
{
    Value old = nowTask(server, line);
    Value gone = taskRecord(server, line, old);
    gone.set("UserTaskId", 0);
    doneOn(server, line).push(old["TaskId"]);
    Value next = nowTask(server, line);
    Deed first = wanted(next); // today's deeds count, since the daily limit may be used up
    server.player.set(line.count, std::min(next["NeedNum"].toInt(), timesDoneToday(server, first.what, first.target)));
    if (line.data == kMain.data) server.player.remove("Heard");

    Value rewards = withPay(server, old["Goods"], old["Gold"].toInt(), 0);
    if (int crystals = old["Crystals"].toInt()) rewards.push(server.goods(GoodsId::Crystals, crystals));
    gain(server, rewards);

    Value changes = Value::list({gone});
    if (next.isRecord()) changes.push(taskRecord(server, line, next));
    server.push(10606, changes);
    if (line.data == kSide.data) server.push(10604, taskList(server)); // the main task stays above it
    server.push(10602, taskMarks(server));
    if (isAtHome(server)) startNextLesson(server, false, false);
}

/// Counts a deed for the current task. Talks and stories complete it at once; other tasks are handed in.
void countDeed(GameServer& server, const Line& line, const Deed& deed)
{
    Value task = nowTask(server, line);
    Deed own = wanted(task);
    if (task.isAbsent() || deed.what != own.what || (own.target && own.target != deed.target)) return;
    int need = task["NeedNum"].toInt();
    if (!need) return endLessonPause(server), finishTask(server, line);
    server.player.set(line.count, std::min(need, server.player[line.count].toInt() + deed.count));
    server.push(10606, Value::list({taskRecord(server, line, task)}));
}

void handIn(GameServer& server, const Request& request)
{
    const Line& line = nowTask(server, kSide)["TaskId"].toInt() == request.number(0) ? kSide : kMain;
    Value task = nowTask(server, line); // a repeated request may be about the one before
    bool finished = task["TaskId"].toInt() == request.number(0) && taskRecord(server, line, task)["IsFinish"].toBool();
    server.push(10607, finished ? 0 : -1);
    if (finished) finishTask(server, line);
}

/// The name under a portrait: the player's, that of one of his heroes, or a townsman's.
std::string speaker(GameServer& server, const std::string& pic)
{
    if (pic == "role1") return server.player["UserName"].toText();
    if (pic.starts_with("role")) return server.data("heroes")[Value(pic.substr(4)).toInt() - 1]["Name"].toText();
    return server.row("SELECT NpcName FROM citylayout WHERE ResId = :id", {{"id", pic}})["NpcName"].toText();
}

void talk(GameServer& server, const Request& request)
{
    Value task = nowTask(server);
    Value lines = Value::list();
    for (const Value& line : request.number(0) == task["TaskId"].toInt() ? task["Story"] : server.data("smallTalk")) {
        lines.push(line.copy());
        if (!line.has("Name")) lines.back().set("Name", speaker(server, line["Pic"].toText()));
    }
    int heard = request.number(0) == task["TaskId"].toInt() ? server.player["Heard"].toInt() : 0;
    server.push(10700, Value::record({{"StoryInfos", lines}, {"NowStep", heard}, {"UserTaskId", task["TaskId"]}}));
}

/// If the fight was won, the talk goes on where it was interrupted.
const FightEnd interrupted{BattleKind::Story, [](GameServer& server, int entry, bool won) {
                               if (won) server.player.set("Heard", entry);
                           }};

/// Called when a talk is over. Some talks lead into a fight.
void talked(GameServer& server, const Request& request)
{
    Value task = nowTask(server);
    if (request.number(0) != task["TaskId"].toInt()) return;
    if (task.has("Fight")) return server.push(10655, task["Fight"]);
    recordDeed(server, TaskSort::ID_2_Talk, request.number(2));
}

/// A story leaves the street empty, so the client enters it again, at the place nearest to the player.
void endStory(GameServer& server, const Request& request)
{
    recordDeed(server, TaskSort::ID_14_Story, request.number(0));
    if (request.number(1) == 0) return;
    Value nearest = server.row("SELECT Id FROM citylayout WHERE CityStreetId = :street ORDER BY abs(MapX - :x)",
                               {{"street", server.player["CityStreetId"]}, {"x", streetState(server)["X"]}});
    server.push(10609, nearest["Id"]);
}

void gather(GameServer& server, const Request& request)
{
    Value herb = place(server, request.number(0));
    gain(server, Value::record({{"goods", herb["NpcName"].text() == "灵芝" ? GoodsId::Lingzhi : GoodsId::Herb}}));
    server.push(10602, Value::list({Value::record({{"Id", herb["Id"]}, {"ResSortId", 0}})}));
    recordDeed(server, TaskSort::ID_3_Gather, herb["ResId"].toInt());
}

const OnDeed lines{[](GameServer& server, const Deed& deed) {
    for (const Line& line : {kMain, kSide}) countDeed(server, line, deed);
}};
const Answers tasks{{10604, listTasks}, {10607, handIn}, {10608, gather},
                    {10611, endStory},  {10700, talk},   {10701, talked}};

} // namespace

int mainTask(GameServer& server) { return nowTask(server)["TaskId"].toInt(); }

void reachTask(GameServer& server, int id)
{
    Value done = Value::list();
    for (const Value& task : server.data(listOf(server, kMain))) {
        if (idOf(task) == id) break;
        done.push(idOf(task));
    }
    server.player.set(kMain.done, done);
}

void sendTaskList(GameServer& server) { server.push(10604, taskList(server)); }

Value taskList(GameServer& server)
{
    Value list = Value::list();
    for (const Line& line : {kMain, kSide})
        if (Value task = nowTask(server, line); task.isRecord()) list.push(taskRecord(server, line, task));
    return list;
}

Value taskMarks(GameServer& server)
{
    Value list = Value::list(), task = nowTask(server), npc = place(server, task["Npc"].toInt());
    if (npc.isRecord() && npc["CityStreetId"] == server.player["CityStreetId"])
        list.push(Value::record({{"StreetId", npc["CityStreetId"]},
                                 {"Id", npc["Id"]},
                                 {"ResSortId", npc["ResSortId"]},
                                 {"TaskId", task["TaskId"]},
                                 {"TalkType", task["NeedNum"].toInt() ? TaskMark : CompleteMark}}));
    return list;
}
