// Which lessons a new player meets, from the first guide to the last task.
#include "Caller.h"
#include "data/Fight.h"
#include "data/GuideSteps.h"
#include "server/Features.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>
#include <set>

namespace
{

namespace Sort = NewGuideSort;

/// Lessons that the client starts: after another lesson, from a window, or for a new skill in its first fight.
const std::set<int> kByClient{Sort::OpenBigMap, Sort::SkillRaid, Sort::ChangeLeader1, Sort::ChangeLeader2,
                              Sort::Battle_1,   Sort::Battle_2,  Sort::Battle_3,      Sort::Task1,
                              Sort::Task2,      Sort::Pet};

/// Lessons that the player causes himself, by a hero on standby or by upgrades that reach their limit.
const std::set<int> kByHimself{Sort::ClickTeam, Sort::BreakUpEquip, Sort::BreakUpSkill};

/// The fights into which lessons lead.
const std::map<int, int> kFights{
    {Sort::ExpRaid, BattleKind::ExpRaid * 100 + 1},   {Sort::EquipRaid, BattleKind::MaterialRaid * 100 + 1},
    {Sort::OpenTower, BattleKind::Tower * 100 + 1},   {Sort::BattlePart2, BattleKind::Guide * 100 + 2},
    {Sort::BattlePart3, BattleKind::Guide * 100 + 3}, {Sort::BattlePart4, BattleKind::Guide * 100 + 4},
    {Sort::BattlePart5, BattleKind::Guide * 100 + 5}};

class Newcomer : public Caller
{
protected:
    /// The first hero on standby takes the place of the first partner.
    void replacePartner()
    {
        Value next = ::find(server->player["RoleList"], "Position", 0);
        ask(11600, fmt::format("{}|2", next["Id"].toInt()), 11600);
    }

    /// Follows a lesson to its end.
    void learn(int sort)
    {
        _met[sort] = server->player["UserLv"].toInt();
        if (sort == Sort::ChangeTeam) replacePartner();
        send(20013, fmt::format("0|{}|false", sort));
        auto fought = kFights.find(sort);
        if (fought == kFights.end()) return void(ask(10604, "", 10604));
        fight(10200, fought->second);
        ask(10601, "0", 10600);
    }

    /// Does what the client does: starts the lesson of a new function after its icon has arrived, of several only the
    /// first.
    void look()
    {
        constexpr double kOnHisWay = 120000;
        Clock::step(kOnHisWay);
        int lv = server->player["UserLv"].toInt(), before = std::exchange(_seenLv, lv);
        Value opened = server->row("SELECT NewGuideSortId AS Sort FROM newcontrols WHERE NewGuideSortId > 0 AND "
                                   "LimitLv > :before AND LimitLv <= :lv ORDER BY LimitLv",
                                   {{"before", before}, {"lv", lv}});
        if (opened.isRecord()) learn(opened["Sort"].toInt());
        if (server->player["Step"].toInt()) learn(server->player["NewGuideSortId"].toInt());
    }

    void stroll()
    {
        for (const char* place : {"301", "504", "304", "103"}) {
            ask(10609, place, 10600);
            look();
        }
    }

    void fight(int code, int id)
    {
        ask(code, std::to_string(id), 10200);
        recordDeed(*server, TaskSort::ID_1_KillArmy, 101, 10);
        ask(19002, "1|0|0|0|0||||3", 19000);
    }

    void winStage(int stage)
    {
        for (const Value& street : server->tables.query("SELECT Id FROM citystreet WHERE GroupCityStreetId = :stage",
                                                        Value::record({{"stage", stage}}))) {
            fight(10207, street["Id"].toInt());
            ask(10601, "0", 10600);
            if (server->player["Step"].toInt()) learn(server->player["NewGuideSortId"].toInt());
        }
    }

    /// The stage may ask for a captain. Heroes on standby don't rise, so it must be one of the line-up.
    void enterElite(int stage)
    {
        constexpr int kCaptain = 100;
        Value limit = ::find(server->data("eliteLimits")[std::to_string(stage)], "TaskSortId", kCaptain);
        Value leader = limit.isRecord() ? heroOfClass(*server, limit["ToolArr"].toInt()) : captain(*server);
        EXPECT_GT(leader["Position"].toInt(), 0) << "stage " << stage;
        EXPECT_EQ(ask(11503, fmt::format("{}|{},", stage, leader["RoleId"].toInt()), 11503).toInt(), 0);
    }

    void doTask()
    {
        int id = mainTask(*server);
        Value shown = taskList(*server)[0], own = ::find(server->data("beginnersTasks"), "TaskId", id);
        if (own.isAbsent()) own = ::find(server->data("tasks"), "TaskId", id);
        int sort = shown["TaskSortId"].toInt(), target = shown["TargetId"].toInt(), need = shown["NeedNum"].toInt();
        server->player.set("NowPH", 100);
        if (sort == TaskSort::ID_44_Elite) enterElite(target);
        if (sort == TaskSort::ID_20_MoveToNext || sort == TaskSort::ID_44_Elite)
            winStage(target);
        else if (own.has("Fight"))
            winStage(own["Fight"].toInt());
        else if (sort == TaskSort::ID_46_Trial)
            for (int floor = 1; floor <= need; ++floor) fight(10200, BattleKind::Tower * 100 + floor);
        else if (own["Done"].isList())
            recordDeed(*server, own["Done"][0].toInt(), own["Done"][1].toInt(), need);
        else
            recordDeed(*server, sort, target, std::max(1, need));
        if (need) ask(10607, std::to_string(id), 10607);
    }

    std::map<int, int> _met; ///< the player's level when he met each lesson
    int _seenLv = 1;
};

} // namespace

/// The game may end before the guide has gone on.
TEST_F(Newcomer, isAskedForANameOnce)
{
    auto isAsked = [&] { return signIn("newcomer")["IsUpdateName"].toBool(); };
    EXPECT_FALSE(isAsked());
    send(20013, "47|1|false");
    EXPECT_TRUE(isAsked());
    ask(11401, "白日放歌|1", 11401);
    EXPECT_FALSE(isAsked());
}

TEST_F(Newcomer, getsEveryLessonOnHisWay)
{
    Clock::hold(1700000000);
    signIn("newcomer");
    learn(Sort::Battle);
    for (int tasks = 0; mainTask(*server) && tasks < 100; ++tasks) {
        int task = mainTask(*server);
        stroll();
        doTask();
        ASSERT_NE(mainTask(*server), task) << "it can't be done";
    }
    stroll();
    constexpr const char* kLessons = "SELECT NewGuideSortId AS Sort, (SELECT min(LimitLv) FROM newcontrols c WHERE "
                                     "c.NewGuideSortId = g.NewGuideSortId) AS Lv FROM newguide g GROUP BY 1";
    constexpr int kLate = 2;
    for (const Value& lesson : server->tables.query(kLessons)) {
        int sort = lesson["Sort"].toInt(), opens = lesson["Lv"].toInt();
        if (kByClient.contains(sort) || kByHimself.contains(sort)) continue;
        EXPECT_TRUE(_met.contains(sort)) << sort;
        if (opens) EXPECT_LE(_met[sort], opens + kLate) << sort;
    }
}
