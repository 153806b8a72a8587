// Other servers leave out values of the user info, or send them only when the town has opened.
#include "battle/FightTest.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "kestor/Jobs.h"
#include "kit/MyControls.h"
#include "server/State.h"

#include <fmt/format.h>

class UserInfo : public FightTest
{
protected:
    // Hands the info straight to the session instead of waiting for the server's own answer. It
    // waits at most 10 seconds of game time (100 steps of 0.1) and reports nothing if the town
    // doesn't open, so callers have to assert inStreet() themselves.
    void enterWith(const Value& info)
    {
        askForServers();
        main->jobs->session.getUserInfo(info);
        for (int i = 0; i < 100 && !(Common::isLoginFinish && inStreet()); ++i) step(0.1), settle();
        closeGreetings();
    }
};

/// Each value is missing once, several at a time.
TEST_F(UserInfo, opensTheTownAlsoWithoutSomeOfItsValues)
{
    constexpr size_t kAtOnce = 12;
    std::vector<std::string> names = userInfo(*server).keys();
    std::erase(names, "UserId"); // without it nobody has signed in
    for (size_t first = 0; first < names.size() && !HasFailure(); first += kAtOnce) {
        // The last group may be shorter: 30 names would give 12, 12 and 6, and std::min keeps the
        // end inside the list.
        std::vector missing(names.begin() + first, names.begin() + std::min(first + kAtOnce, names.size()));
        SCOPED_TRACE(fmt::format("{}", fmt::join(missing, " ")));
        Value info = userInfo(*server);
        for (const std::string& name : missing) info.remove(name);
        enterWith(info);
        ASSERT_TRUE(inStreet());
        EXPECT_TRUE(canWalk());
        for (const char* layout : {"Role", "Team", "Bag", "Activities", "Daily"}) {
            openWindow(layout);
            settle();
            step(0.3);
            main->closeAllWinodws();
        }
        // Back to the login, so that the next group signs in from the start and not into an open
        // town.
        main->jobs->session.backLogin();
        step(0.1);
    }
}

TEST_F(UserInfo, isCompletedByLaterMessages)
{
    Value info = userInfo(*server), heroes = info["RoleList"], plain = Value::list();
    // Read before the loop below removes the same values from the info. The message spells its
    // keys with a small first letter, the info with a capital one.
    Value balances = Value::record({{"nowPH", info["NowPH"]}, {"maxPH", info["MaxPH"]}, {"gameMoney", 70000}});
    for (const char* later : {"NowPH", "MaxPH", "GameMoney", "ActivityList", "TaskDayList"}) info.remove(later);
    // The info keeps six values of each hero. The rest comes with message 20011, but without NowHp
    // and NowMp, so the client has to fill these in by itself.
    for (const Value& hero : heroes) {
        plain.push(Value::record());
        for (const char* name : {"Id", "RoleId", "Lv", "Name", "IsHead", "Position"})
            plain.back().set(name, hero[name]);
        for (const char* name : {"NowHp", "NowMp"}) hero.remove(name);
    }
    info.set("RoleList", plain);
    enterWith(info);
    ASSERT_TRUE(inStreet());
    push(20000, balances);
    push(20011, heroes);
    push(20022, userInfo(*server)["ActivityList"]);
    push(20025, userInfo(*server)["TaskDayList"]);
    step(1);
    look("late_values");
    // 70000 is above the 9999 that are still written out, so it appears in units of 万 (ten
    // thousand).
    EXPECT_EQ(text("gameMoney"), "7万");
    EXPECT_EQ(text("fatiguePoint"), "110/120");
    EXPECT_GT(getLeaderRole()->MaxHp, 0);
    EXPECT_EQ(getLeaderRole()->NowHp(), getLeaderRole()->AllMaxHp()) << "or he would begin a fight dead";
    EXPECT_FALSE(Common::dailyTaskList.empty());
    openWindow("Activities");
    settle();
    EXPECT_TRUE(Common::activitiesWin) << "it closes without an activity";
}
