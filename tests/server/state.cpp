#include "Caller.h"

#include "platform/time/Clock.h"

static constexpr const char* kPlayer = "local|player|1|,,,,|0.1.7";

TEST_F(Caller, findsAgainWhatThePlayerGainedAndSpent)
{
    Folder folder;
    peer->keepIn(folder.path / "accounts");
    ask(10050, kPlayer, 10001);
    Value before = ask(10400, "3", 10400)[0];
    EXPECT_EQ(ask(10403, before["UserBagId"].toText() + "|999", 10403).toInt(), -3);
    EXPECT_EQ(ask(10403, before["UserBagId"].toText() + "|2", 10403).toInt(), 0);
    EXPECT_FALSE(spend(*peer, "Money", 2001));
    EXPECT_TRUE(spend(*peer, "Money", 1999));
    gainExp(*peer, 7000); // the captain rises
    peer->save();

    auto other = make<Peer>(PACKAGE);
    other->keepIn(folder.path / "accounts");
    Value now = userInfo(*other);
    EXPECT_EQ(now["Money"].toInt(), 1);
    EXPECT_EQ(now["GameMoney"].toInt(), 200000 + 2 * before["SellPrice"].toInt());
    EXPECT_EQ(now["UserLv"].toInt(), 20);
    EXPECT_EQ(owned(*other, before["GoodsId"].toInt()), before["Num"].toInt() - 2);
    other->dispose();
}

TEST_F(Caller, tellsEveryChangeAndWhatFollowsFromIt)
{
    ask(10050, kPlayer, 10001);
    Value leader = captain(*peer);
    int atk = total(*peer, leader, "Atk");
    gain(*peer, Value::list({peer->goods(1, 5), peer->goods(1000 + 100 + 10 + 4), peer->goods(28, 2)}));
    EXPECT_EQ(next().body["money"].toInt(), 2005);
    EXPECT_EQ(next().code, 10402);
    EXPECT_EQ(next().body.size(), 3) << "gained";
    Value news = next().body[0];
    EXPECT_EQ(news["RoleId"], leader["RoleId"]);
    EXPECT_FALSE(news.has("Lv")) << "as before";
    EXPECT_GT(total(*peer, leader, "Atk"), atk) << "the better blade is worn";
    EXPECT_EQ(fighter(*peer, leader)["Atk"].toInt(), total(*peer, leader, "Atk"));
}

TEST_F(Caller, countsDeedsForEverAndForTheDay)
{
    Clock::hold();
    did(*peer, TaskSort::ID_1_KillArmy, 101, 3);
    did(*peer, TaskSort::ID_1_KillArmy, 102);
    today(*peer).set("Wheel", 1);
    EXPECT_EQ(done(*peer, TaskSort::ID_1_KillArmy), 4);
    EXPECT_EQ(doneToday(*peer, TaskSort::ID_1_KillArmy, 101), 3);
    Clock::step(24 * 3600e3);
    EXPECT_EQ(done(*peer, TaskSort::ID_1_KillArmy), 4);
    EXPECT_EQ(doneToday(*peer, TaskSort::ID_1_KillArmy), 0);
    EXPECT_FALSE(today(*peer).has("Wheel"));
    Clock::release();
}

TEST_F(Caller, knowsAHundredAndFiftyOthers)
{
    std::set<std::string> names;
    for (const Value& other : people(*peer)) {
        names.insert(other["Name"].text());
        EXPECT_GT(fighter(*peer, other["Heroes"][0])["MaxHp"].toInt(), 0);
    }
    EXPECT_EQ(names.size(), 150);
}
