// Daily tasks with their chests, and achievements. Both count the player's deeds.
#include "server/Features.h"

namespace
{

// Daily tasks -------------------------------------------------------------------------------------

Value marks(GameServer& server, const char* name)
{
    // The lists live in the day's record and are created empty on first use. Callers push straight
    // onto the result, so it has to stay the stored list and not become a copy.
    Value day = today(server);
    if (!day.has(name)) day.set(name, Value::list());
    return day[name];
}

Value dailyRecord(GameServer& server, const Value& task)
{
    // Replaces the task's own TaskTypeId once it is finished, which moves it to the top of the
    // client's list.
    constexpr int kFirst = 0; // the client sorts by "TaskTypeId": tasks that can be claimed come first
    // Merging into the row itself would change the table of daily tasks for later calls, hence the
    // copy.
    Value record = task.copy();
    int need = task["NeedNum"].toInt(),
        done = timesDoneToday(server, task["TaskSortId"].toInt(), task["TargetId"].toInt());
    // A task is finished by deeds or by a mark from finishDaily() or dailyTasks(). With 1 of 3
    // deeds done and a mark, NowNum is sent as 3, so that it agrees with IsFinish.
    bool finished = done >= need || marks(server, "Finished").indexOf(task["Id"]) >= 0;
    record.merge(Value::record({{"UserTaskId", task["TaskId"]},
                                {"NowNum", finished ? need : done},
                                {"IsFinish", finished},
                                {"TaskTypeId", finished ? Value(kFirst) : task["TaskTypeId"]},
                                {"IsGet", false},
                                {"LimitLv", 0},
                                {"IsAutoMove", false},
                                {"StreetId", 0},
                                {"GoodsInfos", goodsOf(server, task["GoodsInfos"])}}));
    return record;
}

bool isOpen(GameServer& server, const Value& task) { return marks(server, "Claimed").indexOf(task["Id"]) < 0; }

// Compares the sort of the deed but not its target: a task with another target is sent too, with
// its number unchanged, since dailyRecord() counts by TargetId.
void tellDaily(GameServer& server, const Deed& deed)
{
    Value changed = Value::list();
    for (const Value& task : server.data("daily"))
        if (task["TaskSortId"].toInt() == deed.what && isOpen(server, task)) changed.push(dailyRecord(server, task));
    if (!changed.empty()) server.push(20025, changed);
}

void showChests(GameServer& server, const Request&)
{
    Value chests = Value::list();
    for (const Value& chest : server.data("chests")) {
        chests.push(server.goods(chest["goods"].toInt(), chest["Num"].toInt()));
        // A chest's ActiveNum is both the activity it needs and its key in the "Chests" list, so
        // two chests must not share a value.
        chests.back().merge(Value::record({{"ActiveNum", chest["ActiveNum"]},
                                           {"IsReceive", marks(server, "Chests").indexOf(chest["ActiveNum"]) >= 0}}));
    }
    server.push(11300, Value::record({{"ActiveNum", today(server)["Activity"].toInt()}, {"ActiveList", chests}}));
}

/// Removes a task from the client's list.
Value gone(const Value& task) { return Value::record({{"TaskId", task["TaskId"]}, {"UserTaskId", 0}}); }

void claimDaily(GameServer& server, const Request& request)
{
    constexpr int kUnfinished = -1;
    Value task = find(server.data("daily"), "Id", request.number(0)), record = dailyRecord(server, task);
    // The record was built before it was known whether the task exists, so isAbsent() has to be
    // tested first; IsFinish means nothing for an unknown id.
    if (task.isAbsent() || !record["IsFinish"].toBool()) return server.push(11301, kUnfinished);
    if (isOpen(server, task)) {
        marks(server, "Claimed").push(task["Id"]);
        // The chests are measured by this sum: tasks worth 10 and 15 make 25, enough for a chest
        // at 20 but not for one at 30.
        countToday(server, "Activity", task["ActiveNum"].toInt());
        gain(server, task["GoodsInfos"]);
    }
    server.push(20025, Value::list({gone(task)})); // sent again if the answer was lost
}

void finishDaily(GameServer& server, const Request& request)
{
    enum { Finished = 0, Done = -1, NoCrystals = -2 };
    // Goes out in the same message as the statuses. They are zero or negative, so a positive price
    // can't be mistaken for one.
    constexpr int kPrice = 10;
    Value task = find(server.data("daily"), "Id", request.number(0));
    if (task.isAbsent() || dailyRecord(server, task)["IsFinish"].toBool()) return server.push(11302, Done);
    // A second number other than 0 just asks for the price; nothing is spent or marked.
    if (request.number(1)) return server.push(11302, kPrice);
    if (!spend(server, "Money", kPrice)) return server.push(11302, NoCrystals);
    // Stands in for the missing deeds but pays no reward: the task stays open until claimDaily().
    // The record sent below already needs this mark.
    marks(server, "Finished").push(task["Id"]);
    server.push(11302, Finished);
    server.push(20025, Value::list({dailyRecord(server, task)}));
}

void openChest(GameServer& server, const Request& request)
{
    enum { Opened = 0, TooEarly = -1, Already = -2 };
    Value chest = find(server.data("chests"), "ActiveNum", request.number(0)), opened = marks(server, "Chests");
    if (chest.isAbsent() || today(server)["Activity"].toInt() < request.number(0)) return server.push(11305, TooEarly);
    if (opened.indexOf(chest["ActiveNum"]) >= 0) return server.push(11305, Already);
    opened.push(chest["ActiveNum"]);
    server.push(11305, Opened);
    gain(server, chest);
}

// Achievements ------------------------------------------------------------------------------------

/// Which deed a series of the table "successsort" counts.
constexpr std::pair<int, int> kSeries[] = {
    {2, TaskSort::ID_38_EquipUp},       {3, TaskSort::ID_24_UpSkill},
    {4, TaskSort::ID_18_OpenRaid},      {5, Deed::CardsOwned},
    {8, TaskSort::ID_46_Trial},         {10, TaskSort::ID_20_MoveToNext},
    {11, TaskSort::ID_32_UseMoneyTree}, {23, TaskSort::ID_1_KillArmy},
};

/// What the player has reached, with or without a deed: heroes bring equipment that is strengthened, and skills.
int standing(GameServer& server, int deed, int target)
{
    auto highest = [&](const char* list, const char* level) {
        int lv = 0;
        for (const Value& hero : server.player["RoleList"])
            for (const Value& own : hero[list]) lv = std::max(lv, own[level].toInt());
        return lv;
    };
    switch (deed) {
    case TaskSort::ID_38_EquipUp:
        return highest("Equips", "StrengthenLv");
    case TaskSort::ID_24_UpSkill:
        return highest("Skills", "Lv");
    case TaskSort::ID_20_MoveToNext:
        // Gives 1 or 0 for a single stage; larger numbers can come only from timesDone() in
        // progress().
        return stars(server, target) > 0;
    case TaskSort::ID_46_Trial:
        return featureState(server, "Tower")["Best"].toInt();
    case Deed::CardsOwned:
        return featureState(server, "Cards").size();
    default:
        return 0;
    }
}

int progress(GameServer& server, const Value& row)
{
    int target = row["ToolId"].toInt();
    // The larger of counted deeds and present state wins. With 3 upgrades counted and a new hero
    // whose equipment is at 12, progress is 12. A series missing from kSeries stays at 0.
    for (auto [series, deed] : kSeries)
        if (row["SuccessSortId"].toInt() == series)
            return std::max(timesDone(server, deed, target), standing(server, deed, target));
    return 0;
}

Value claimed(GameServer& server)
{
    Value all = featureState(server, "Achievements");
    if (!all["Claimed"].isList()) all.set("Claimed", Value::list());
    return all["Claimed"];
}

/// The next achievement of each series. `reached` gets the ids of those that can be claimed.
Value openOnes(GameServer& server, Value& reached)
{
    Value list = Value::list(), series = Value::list();
    reached = Value::list();
    // The order by id decides what comes next. If 1, 2 and 3 form a series and 1 is claimed, 1 is
    // skipped without noting the series, 2 is listed, and 3 is dropped because the series is noted
    // by then.
    for (const Value& row : server.tables.query("SELECT * FROM success ORDER BY id")) {
        if (claimed(server).indexOf(row["id"]) >= 0 || series.indexOf(row["SuccessSortId"]) >= 0) continue;
        series.push(row["SuccessSortId"]);
        int now = progress(server, row), need = row["NeedNum"].toInt();
        // Capped, so 15 of 10 is shown as 10. claim() can still compare it with NeedNum, since the
        // cap is that same number.
        list.push(Value::record({{"SuccessId", row["id"]}, {"Id", row["id"]}, {"NowNum", std::min(now, need)}}));
        if (now >= need) reached.push(row["id"]);
    }
    return list;
}

void listOpen(GameServer& server, const Request&)
{
    Value reached;
    server.push(10900, openOnes(server, reached));
}

void listClaimed(GameServer& server, const Request&) { server.push(10903, claimed(server)); }

void claim(GameServer& server, const Request& request)
{
    Value reached;
    if (claimed(server).indexOf(request.number(0)) >= 0) // repeated after a lost connection
        return server.push(10902, openOnes(server, reached));
    // Taken before the claim is stored, so that the later call of openOnes() can be compared with
    // it. An id further along its series has no entry here and is refused.
    Value before = openOnes(server, reached), entry = find(before, "Id", request.number(0));
    Value row = server.row("SELECT * FROM success WHERE id = :id", {{"id", entry["Id"]}});
    if (row.isAbsent() || entry["NowNum"].toInt() < row["NeedNum"].toInt())
        return showMessage(server, "该成就尚未达成");
    claimed(server).push(row["id"]);
    earn(server, "Money", row["Money"].toInt());
    earn(server, "GameMoney", row["GameMoney"].toInt());
    Value news = Value::list();
    // This call also refills `reached` for the lines after the loop. What wasn't in `before` is
    // the successor; after the last row of a series there is none.
    for (const Value& open : openOnes(server, reached))
        if (find(before, "Id", open["Id"]).isAbsent()) news.push(open);
    if (!news.empty()) server.push(10902, news);
    change(server, {{"AchieveNum", reached.size()}});
    // Lets noteAchieved() take a successor that is already reached as known, so it isn't
    // announced.
    server.memory.set("reached", reached);
    recordDeed(server, TaskSort::ID_22_Achieve);
}

/// Remembers the pictures of new achievements, for tellAchieved().
void noteAchieved(GameServer& server)
{
    // Ids missing from `known` are new. `news` may still hold pictures that tellAchieved()
    // couldn't send yet, so new ones are added behind them.
    Value reached, known = server.memory["reached"], news = server.memory["achieved"];
    if (!news.isList()) news = Value::list();
    openOnes(server, reached);
    if (reached.size() != server.player["AchieveNum"].toInt()) change(server, {{"AchieveNum", reached.size()}});
    for (const Value& id : reached)
        if (known.indexOf(id) < 0) news.push(server.row("SELECT Pic FROM success WHERE id = :id", {{"id", id}})["Pic"]);
    server.memory.set("reached", reached);
    server.memory.set("achieved", news);
    tellAchieved(server);
}

const OnDeed listens{[](GameServer& server, const Deed& deed) {
    tellDaily(server, deed);
    noteAchieved(server);
}};

Value dailyTasks(GameServer& server)
{
    constexpr int kSigningIn = 1;
    // Building the list finishes the task with Id 1, whatever its count says. The search keeps the
    // mark from being added twice.
    if (Value finished = marks(server, "Finished"); finished.indexOf(kSigningIn) < 0) finished.push(kSigningIn);
    Value daily = Value::list();
    for (const Value& task : server.data("daily"))
        if (isOpen(server, task)) daily.push(dailyRecord(server, task));
    return daily;
}

void tellTasks(GameServer& server) { server.push(20025, dailyTasks(server)); }
const NewDay anew{tellTasks};
/// Also removes claimed tasks: the message about them may be lost.
const OnReturn tasksAgain{[](GameServer& server) {
    Value tasks = dailyTasks(server);
    for (const Value& task : server.data("daily"))
        if (!isOpen(server, task)) tasks.push(gone(task));
    server.push(20025, tasks);
    change(server, {{"AchieveNum", server.player["AchieveNum"]}});
}};

// Sets the starting point: what is reached now counts as known and waiting pictures are dropped,
// so noteAchieved() announces only what comes later.
const UserInfoPart info{[](GameServer& server, const Value& info) {
    info.set("TaskDayList", dailyTasks(server));
    Value reached;
    openOnes(server, reached);
    server.player.set("AchieveNum", reached.size());
    server.memory.set("reached", reached);
    server.memory.set("achieved", Value::list());
}};

const Answers goals{{10900, listOpen},   {10901, claim},       {10903, listClaimed}, {11300, showChests},
                    {11301, claimDaily}, {11302, finishDaily}, {11305, openChest}};

} // namespace

void tellAchieved(GameServer& server)
{
    Value news = server.memory["achieved"];
    // During a fight the pictures stay in memory for a later call. Clearing the list after the
    // push keeps them from being sent twice.
    if (news.empty() || isFighting(server)) return;
    server.push(10698, news);
    server.memory.set("achieved", Value::list());
}
