// Daily tasks with their chests, and achievements. Both count the player's deeds.
#include "server/Tasks.h"

namespace
{

// Daily tasks -------------------------------------------------------------------------------------

Value marks(Peer& peer, const char* name)
{
    Value day = today(peer);
    if (!day.has(name)) day.set(name, Value::list());
    return day[name];
}

Value dailyRecord(Peer& peer, const Value& task)
{
    constexpr int kFirst = 0; // in the list: what can be claimed
    Value record = task.copy();
    int need = task["NeedNum"].toInt(), done = doneToday(peer, task["TaskSortId"].toInt(), task["TargetId"].toInt());
    bool finished = done >= need || marks(peer, "Finished").indexOf(task["Id"]) >= 0;
    record.merge(Value::record({{"UserTaskId", task["TaskId"]},
                                {"NowNum", finished ? need : done},
                                {"IsFinish", finished},
                                {"TaskTypeId", finished ? Value(kFirst) : task["TaskTypeId"]},
                                {"IsGet", false},
                                {"LimitLv", 0},
                                {"IsAutoMove", false},
                                {"StreetId", 0},
                                {"GoodsInfos", goodsOf(peer, task["GoodsInfos"])}}));
    return record;
}

bool isOpen(Peer& peer, const Value& task) { return marks(peer, "Claimed").indexOf(task["Id"]) < 0; }

void tellDaily(Peer& peer, const Deed& deed)
{
    Value changed = Value::list();
    for (const Value& task : peer.data("daily"))
        if (task["TaskSortId"].toInt() == deed.what && isOpen(peer, task)) changed.push(dailyRecord(peer, task));
    if (!changed.empty()) peer.push(20025, changed);
}

void showChests(Peer& peer, const Request&)
{
    Value chests = Value::list();
    for (const Value& chest : peer.data("chests")) {
        chests.push(peer.goods(chest["goods"].toInt(), chest["Num"].toInt()));
        chests.back().merge(Value::record({{"ActiveNum", chest["ActiveNum"]},
                                           {"IsReceive", marks(peer, "Chests").indexOf(chest["ActiveNum"]) >= 0}}));
    }
    peer.push(11300, Value::record({{"ActiveNum", today(peer)["Activity"].toInt()}, {"ActiveList", chests}}));
}

void claimDaily(Peer& peer, const Request& request)
{
    constexpr int kUnfinished = -1;
    Value task = find(peer.data("daily"), "Id", request.number(0)), record = dailyRecord(peer, task);
    if (task.isAbsent() || !record["IsFinish"].toBool()) return peer.push(11301, kUnfinished);
    if (isOpen(peer, task)) {
        marks(peer, "Claimed").push(task["Id"]);
        countToday(peer, "Activity", task["ActiveNum"].toInt());
        gain(peer, task["GoodsInfos"]);
    }
    record.set("UserTaskId", 0); // removes the task; sent again if the answer was lost
    peer.push(20025, Value::list({record}));
}

void finishDaily(Peer& peer, const Request& request)
{
    enum { Finished = 0, Done = -1, NoCrystals = -2 };
    constexpr int kPrice = 10;
    Value task = find(peer.data("daily"), "Id", request.number(0));
    if (task.isAbsent() || dailyRecord(peer, task)["IsFinish"].toBool()) return peer.push(11302, Done);
    if (request.number(1)) return peer.push(11302, kPrice);
    if (!spend(peer, "Money", kPrice)) return peer.push(11302, NoCrystals);
    marks(peer, "Finished").push(task["Id"]);
    peer.push(11302, Finished);
    peer.push(20025, Value::list({dailyRecord(peer, task)}));
}

void openChest(Peer& peer, const Request& request)
{
    enum { Opened = 0, TooEarly = -1, Already = -2 };
    Value chest = find(peer.data("chests"), "ActiveNum", request.number(0)), opened = marks(peer, "Chests");
    if (chest.isAbsent() || today(peer)["Activity"].toInt() < request.number(0)) return peer.push(11305, TooEarly);
    if (opened.indexOf(chest["ActiveNum"]) >= 0) return peer.push(11305, Already);
    opened.push(chest["ActiveNum"]);
    peer.push(11305, Opened);
    gain(peer, chest);
}

// Achievements ------------------------------------------------------------------------------------

constexpr int kShown = 3; // the list does not scroll

/// Which deed a series of the table "successsort" counts.
constexpr std::pair<int, int> kSeries[] = {
    {2, TaskSort::ID_38_EquipUp},       {3, TaskSort::ID_24_UpSkill},
    {4, TaskSort::ID_18_OpenRaid},      {5, Deed::CardsOwned},
    {8, TaskSort::ID_46_Trial},         {10, TaskSort::ID_20_MoveToNext},
    {11, TaskSort::ID_32_UseMoneyTree}, {23, TaskSort::ID_1_KillArmy},
};

int progress(Peer& peer, const Value& row)
{
    for (auto [series, deed] : kSeries)
        if (row["SuccessSortId"].toInt() == series) return done(peer, deed, row["ToolId"].toInt());
    return 0;
}

Value claimed(Peer& peer)
{
    Value all = part(peer, "Achievements");
    if (!all["Claimed"].isList()) all.set("Claimed", Value::list());
    return all["Claimed"];
}

/// The next achievement of each series, those that can be claimed first. `reached` gets the ids of these.
Value openOnes(Peer& peer, Value& reached)
{
    Value list = Value::list(), rest = Value::list(), series = Value::list();
    for (const Value& row : peer.tables.query("SELECT * FROM success ORDER BY id")) {
        if (claimed(peer).indexOf(row["id"]) >= 0 || series.indexOf(row["SuccessSortId"]) >= 0) continue;
        series.push(row["SuccessSortId"]);
        int now = progress(peer, row), need = row["NeedNum"].toInt();
        (now >= need ? list : rest)
            .push(Value::record({{"SuccessId", row["id"]}, {"Id", row["id"]}, {"NowNum", std::min(now, need)}}));
    }
    reached = Value::list();
    for (const Value& entry : list) reached.push(entry["Id"]);
    for (const Value& entry : rest) list.push(entry);
    while (list.size() > kShown) list.removeAt(list.size() - 1);
    return list;
}

void listOpen(Peer& peer, const Request&)
{
    Value reached;
    peer.push(10900, openOnes(peer, reached));
}

void listClaimed(Peer& peer, const Request&) { peer.push(10903, claimed(peer)); }

void claim(Peer& peer, const Request& request)
{
    Value reached;
    if (claimed(peer).indexOf(request.number(0)) >= 0) // repeated after a lost connection
        return peer.push(10902, openOnes(peer, reached));
    Value before = openOnes(peer, reached), entry = find(before, "Id", request.number(0));
    Value row = peer.row("SELECT * FROM success WHERE id = :id", {{"id", entry["Id"]}});
    if (row.isAbsent() || entry["NowNum"].toInt() < row["NeedNum"].toInt()) return say(peer, "该成就尚未达成");
    claimed(peer).push(row["id"]);
    earn(peer, "Money", row["Money"].toInt());
    earn(peer, "GameMoney", row["GameMoney"].toInt());
    Value news = Value::list();
    bool isNextReached = false;
    for (const Value& open : openOnes(peer, reached)) {
        if (find(before, "Id", open["Id"]).isRecord()) continue;
        news.push(open);
        isNextReached |= reached.indexOf(open["Id"]) >= 0;
    }
    constexpr double kFades = 0.6; // the claimed one; new ones come in below the others
    if (isNextReached)
        later(peer, kFades, [&peer] { listOpen(peer, {}); });
    else if (!news.empty())
        peer.push(10902, news);
    change(peer, {{"AchieveNum", reached.size()}});
    peer.memory.set("reached", reached);
    did(peer, TaskSort::ID_22_Achieve);
}

/// Remembers the pictures of new achievements, for tellAchieved().
void noteAchieved(Peer& peer)
{
    Value reached, known = peer.memory["reached"], news = peer.memory["achieved"];
    if (!news.isList()) news = Value::list();
    openOnes(peer, reached);
    if (reached.size() != peer.player["AchieveNum"].toInt()) change(peer, {{"AchieveNum", reached.size()}});
    for (const Value& id : reached)
        if (known.indexOf(id) < 0) news.push(peer.row("SELECT Pic FROM success WHERE id = :id", {{"id", id}})["Pic"]);
    peer.memory.set("reached", reached);
    peer.memory.set("achieved", news);
    tellAchieved(peer);
}

const OnDeed listens{[](Peer& peer, const Deed& deed) {
    tellDaily(peer, deed);
    noteAchieved(peer);
}};

Value dailyTasks(Peer& peer)
{
    constexpr int kSigningIn = 1;
    if (Value finished = marks(peer, "Finished"); finished.indexOf(kSigningIn) < 0) finished.push(kSigningIn);
    Value daily = Value::list();
    for (const Value& task : peer.data("daily"))
        if (isOpen(peer, task)) daily.push(dailyRecord(peer, task));
    return daily;
}

void tellTasks(Peer& peer) { peer.push(20025, dailyTasks(peer)); }
const NewDay anew{[](Peer& peer) {
    tellTasks(peer);
    showChests(peer, {});
}};
/// Also removes claimed tasks: the message about them may be lost.
const OnReturn tasksAgain{[](Peer& peer) {
    Value tasks = dailyTasks(peer);
    for (const Value& task : peer.data("daily"))
        if (!isOpen(peer, task)) tasks.push(Value::record({{"TaskId", task["TaskId"]}, {"UserTaskId", 0}}));
    peer.push(20025, tasks);
}};

const UserInfoPart info{[](Peer& peer, const Value& info) {
    info.set("TaskDayList", dailyTasks(peer));
    Value reached;
    openOnes(peer, reached);
    peer.player.set("AchieveNum", reached.size());
    info.set("AchieveNum", reached.size());
    peer.memory.set("reached", reached);
    peer.memory.set("achieved", Value::list());
}};

const Answers goals{{10900, listOpen},   {10901, claim},       {10903, listClaimed}, {11300, showChests},
                    {11301, claimDaily}, {11302, finishDaily}, {11305, openChest}};

} // namespace

void tellAchieved(Peer& peer)
{
    Value news = peer.memory["achieved"];
    if (news.empty() || isFighting(peer)) return;
    peer.push(10698, news);
    peer.memory.set("achieved", Value::list());
}
