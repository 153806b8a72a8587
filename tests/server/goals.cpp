/*
 * Checks what a player gets for what he does: daily tasks and their chests, side tasks,
 * achievements, gifts and one lesson. Days signs him in at a held clock, so time passes only where
 * a test steps it, in milliseconds. The tests then record deeds on the server directly, or send a
 * request and wait for the answer code given last, and compare the reply with the player's own
 * record. Amounts are read before a request, so that the difference shows what it paid.
 */
#include "Caller.h"

#include "data/NewGuideSort.h"
#include "data/TaskSort.h"
#include "platform/time/Clock.h"
#include "server/Features.h"

namespace
{

// The clock has to stand still before signing in, since tasks and gifts depend on the day.
// TearDown lets it go even when an ASSERT has ended the test early.
struct Days : Caller {
    void SetUp() override
    {
        Caller::SetUp();
        Clock::hold();
        info = signIn();
    }
    void TearDown() override { Clock::release(); }
    Value info;
};

} // namespace

TEST_F(Days, daysHaveTheirTasksAndChests)
{
    int points = 0, finished = 0;
    for (const Value& task : info["TaskDayList"]) {
        points += task["ActiveNum"].toInt();
        finished += task["IsFinish"].toBool();
    }
    EXPECT_GE(points, 112);
    EXPECT_EQ(finished, 1) << "signing in";
    EXPECT_EQ(ask(11301, "3", 11301).toInt(), -1) << "not done";
    EXPECT_TRUE(ask(10256, "28|1", 20025)[0]["IsFinish"].toBool()) << "a potion in a fight is an item, too";
    for (int i = 0; i < 3; ++i) recordDeed(*server, TaskSort::ID_4_Intensify, 1);
    EXPECT_EQ(ask(11301, "3", 20025).size(), 1);
    EXPECT_EQ(ask(11302, "2|1", 11302).toInt(), 10);
    EXPECT_EQ(ask(11302, "2|0", 11302).toInt(), 0);
    // With task 3 from above, tasks 1 and 2 bring ActiveNum to 30. That is enough for the chest at
    // 30, while the one at 60 is refused with -1.
    for (int id : {1, 2}) ask(11301, std::to_string(id), 20002);
    EXPECT_EQ(ask(11300, "", 11300)["ActiveNum"].toInt(), 30);
    // Counted before the chest is asked for twice: the second request gets -2, and five potions in
    // all show that it paid once.
    int potions = owned(*server, 28);
    EXPECT_EQ(ask(11305, "60", 11305).toInt(), -1);
    EXPECT_EQ(ask(11305, "30", 11305).toInt(), 0);
    EXPECT_EQ(ask(11305, "30", 11305).toInt(), -2);
    EXPECT_EQ(owned(*server, 28), potions + 5);

    Clock::step(24 * 3600e3);
    EXPECT_EQ(signIn()["TaskDayList"].size(), info["TaskDayList"].size()) << "a new day";
    EXPECT_EQ(ask(11300, "", 11300)["ActiveNum"].toInt(), 0);
}

/// What was pressed just before midnight arrives later. Then the player is told of the new day.
TEST_F(Days, endWhenThePlayerIsTold)
{
    Clock::hold(Clock::unixSecondsOf({2023, 12, 31, 23, 59, 50}));
    signIn();
    // DayNum counts the gifts taken so far and so is also the index of the next one: after 3
    // gifts, RecList[3] holds the fourth.
    Value month = ask(12601, "", 12601), gift = month["RecList"][month["DayNum"].toInt()]["GoodsInfo"];
    int had = owned(*server, gift["GoodsId"].toInt());
    today(*server).set("Stamina 0", true); // taken in the morning
    // From 23:59:50 this leads exactly to midnight. The requests below must still count for the
    // old day, because the player hasn't heard of the new one.
    Clock::step(10e3);
    EXPECT_EQ(ask(11301, "1", 20002)[0]["Num"].toInt(), 1000) << "the task for signing in";
    EXPECT_EQ(ask(12625, "14", 12625).toInt(), 0) << "the evening's stamina";
    ask(12602, "1", 12602);
    EXPECT_EQ(ask(12601, "", 12601)["DayNum"].toInt(), month["DayNum"].toInt() + 1);
    EXPECT_EQ(owned(*server, gift["GoodsId"].toInt()), had + gift["Num"].toInt());

    Clock::step(2e3);
    EXPECT_GT(next(20025).size(), 0) << "new tasks by themselves";
    EXPECT_EQ(ask(11300, "", 11300)["ActiveNum"].toInt(), 0);
    EXPECT_EQ(ask(12601, "", 12601)["DayNum"].toInt(), 0) << "a new month";
}

TEST_F(Days, newTasksCountWhatWasDoneBefore)
{
    auto handIn = [&](const char* task) { return ask(10607, task, 10607).toInt(); };
    // An ASSERT returns from the lambda alone, so after a failed upgrade the test itself goes on.
    auto upgradeSkill = [&] { ASSERT_EQ(ask(11101, "115|11", 11101).toInt(), 0); };
    server->player.set("DoneSideTasks", Value::list({81}));
    // These deeds come before their tasks are handed in, and none is recorded again later, so the
    // tasks must look back at them.
    for (int deed : {TaskSort::ID_31_BuyGoods, TaskSort::ID_32_UseMoneyTree}) recordDeed(*server, deed, 0, 3);
    upgradeSkill(), upgradeSkill();
    EXPECT_EQ(handIn("82"), 0);
    EXPECT_EQ(handIn("83"), -1) << "the skill has level 3 after two upgrades";
    upgradeSkill();
    for (const char* task : {"83", "84"}) EXPECT_EQ(handIn(task), 0) << task;

    reachTask(*server, 56);
    // Stage 9 is won as well, so the task after 56 has nothing left to wait for. Pressing 56 a
    // second time must not hand that one in unseen.
    for (int stage : {7, 9}) stageWon(*server, stage, 3);
    EXPECT_EQ(handIn("56"), 0);
    EXPECT_EQ(handIn("56"), -1) << "he hasn't seen the next one yet";
}

TEST_F(Days, achievementsFollowOneAnother)
{
    ASSERT_EQ(info["AchieveNum"].toInt(), 3) << "he began with cards, and with heroes who are equipped and skilled";
    std::vector<std::string> reached;
    // Reached means that NowNum is at least the NeedNum of the success table. The count has to
    // agree with the AchieveNum told at sign-in.
    for (const Value& row : ask(10900, "1", 10900))
        if (row["NowNum"].toInt() >=
            server->row("SELECT NeedNum FROM success WHERE id = :id", {{"id", row["Id"]}})["NeedNum"].toInt())
            reached.push_back(row["Id"].toText());
    ASSERT_EQ(reached.size(), 3);
    EXPECT_TRUE(ask(10901, "1", 20001).isText()) << "not reached";
    send(10901, reached[0]);
    EXPECT_EQ(ask(10903, "", 10903)[0].toText(), reached[0]);
    stageWon(*server, 7, 3);
    EXPECT_EQ(ask(10903, "", 10698)[0].text(), "achieve1") << "it shows in the street";
    // One of three was taken and the won stage added another: 3 - 1 + 1 = 3.
    EXPECT_EQ(server->player["AchieveNum"].toInt(), 3);
    // Asking twice for achievement 1 must give the same answer, with achievement 2 at 0, and not
    // an error or a further step in the series.
    for (int i = 0; i < 2; ++i) // the first answer may be lost
        EXPECT_EQ(find(ask(10901, "1", 10902), "Id", 2)["NowNum"].toInt(), 0) << "the next of its series";
}

TEST_F(Days, whatCanBeClaimedStandsFirst)
{
    for (int stage : {7, 9}) stageWon(*server, stage, 3);
    recordDeed(*server, TaskSort::ID_32_UseMoneyTree);
    // The list in info is from before these deeds, so he signs in again for a new one.
    Value tasks = signIn()["TaskDayList"];
    tasks.sortByNumber("TaskTypeId"); // as its window does
    for (int i : {0, 1, 2}) EXPECT_EQ(tasks[i]["IsFinish"].toBool(), i < 2);
}

TEST_F(Days, giftsWaitForThePlayer)
{
    int crystals = server->player["Money"].toInt();
    EXPECT_EQ(ask(13301, "", 13301).toInt(), 1) << "to the shop";
    EXPECT_EQ(ask(13301, "", 13301).toInt(), 0);
    EXPECT_EQ(server->player["Money"].toInt(), crystals + 60);
    EXPECT_EQ(server->player["NowVipExp"].toInt(), 260 + 60);
    EXPECT_EQ(find(ask(12640, "15", 12640), "PayGameId", 3)["DayNum"].toInt(), 7) << "the card for a week";
    // He has 320 by now. With 700 more that is 1020, of which the levels up to 4 use 1000 and 20
    // remain.
    gainVip(*server, 700, 0);
    EXPECT_EQ(server->player["VipLv"].toInt(), 4);
    EXPECT_EQ(server->player["NowVipExp"].toInt(), 20) << "the rest counts for the next level";
    EXPECT_EQ(ask(13301, "", 13301).toInt(), -2);

    int gold = server->player["GameMoney"].toInt();
    EXPECT_EQ(ask(13500, "", 13500)["GetGameMoney"].toInt(), 1500 * 12);
    EXPECT_EQ(ask(13502, "1", 13502).toInt(), 0);
    // The plain reward is refused after the doubled one, so the whole 2 * 18000 gold came from the
    // request with 1.
    EXPECT_EQ(ask(13502, "0", 13502).toInt(), -1);
    EXPECT_EQ(server->player["GameMoney"].toInt(), gold + 2 * 1500 * 12);

    int stamina = server->player["NowPH"].toInt();
    for (int i = 0; i < 4; ++i) EXPECT_EQ(ask(20021, "", 20021).toInt(), 0);
    EXPECT_EQ(ask(20021, "", 20021).toInt(), -2);
    EXPECT_EQ(server->player["NowPH"].toInt(), stamina + 4 * 60);

    server->player.set("NewControlsIdArr", "16"); // an account from before offline rewards
    Clock::step(24 * 3600e3);
    Value later = signIn();
    // Signing in adds the missing 39 and keeps the 16 that was stored.
    EXPECT_EQ(later["NewControlsIdArr"].toText(), "16,39");
    EXPECT_EQ(later["PayStatus"].toInt(), 2) << "one each day";
    EXPECT_EQ(later["BuyPHNum"].toInt(), 0);
    // Offline time is told in minutes, 1440 for the day that was stepped.
    EXPECT_EQ(later["OfflineTime_GameMoney"].toInt(), 24 * 60);
    for (int status : {1, 0}) EXPECT_EQ(ask(13301, "", 13301).toInt(), status);
    // One of the 7 days has passed and the new gift adds 7: 7 - 1 + 7 = 13.
    EXPECT_EQ(find(ask(12640, "15", 12640), "PayGameId", 3)["DayNum"].toInt(), 13) << "one week more";
}

TEST_F(Caller, aMissingLessonStartsInTheNextStreet)
{
    constexpr int kSort = NewGuideSort::Strengthen;
    // This is the server's own record and not a copy: what is set here counts there, and the size
    // read at the end shows what the server added.
    Value lessons = featureState(*server, "Lessons");
    lessons.clear();
    for (int sort = 1; sort < 200; ++sort)
        if (sort != kSort) lessons.set(std::to_string(sort), true);
    for (const Value& item : captain(*server)["Equips"]) item.set("StrengthenLv", 1); // all can be strengthened
    auto taught = [&](const char* exit) {
        // Set back to 0 each time, so that a lesson left from an earlier call can't pass for a new
        // one.
        server->player.set("NewGuideSortId", 0);
        ask(10601, exit, 10600);
        return server->player["NewGuideSortId"].toInt();
    };
    captain(*server)["Equips"][0].set("StrengthenLv", 0); // the weapon is weak enough for the lesson
    EXPECT_EQ(taught("0"), 0) << "there is news to read";
    EXPECT_EQ(taught("101"), kSort);
    lessons.set(std::to_string(kSort), true);
    EXPECT_EQ(taught("301"), 0);

    int known = lessons.size();
    // A fight's id is its kind times 100 plus its number. Number 50 belongs to no lesson, so
    // ending it must not mark one as learnt.
    ask(10200, std::to_string(BattleKind::Guide * 100 + 50), 10200);
    ask(19002, "1|0|0|0|0||||", 19000);
    EXPECT_EQ(lessons.size(), known) << "no lesson has that fight";
}
