/*
 * Lets the player deal with people whom the server plays itself: they chat, found and run guilds,
 * decide on applications and hire heroes. Their reactions come from timers, so the fixture holds
 * the clock, and wait() moves it and then runs the loop. Requests before and after a wait show
 * what happened meanwhile, either in a pushed message or in the player's record.
 */
#include "Caller.h"

#include "platform/time/Clock.h"
#include "platform/time/Loop.h"

namespace
{

struct Social : Caller {
    void SetUp() override
    {
        Caller::SetUp();
        Clock::hold();
        signIn();
    }
    void TearDown() override { Clock::release(); }
    // Takes seconds, while the clock steps in milliseconds. The loop has to run afterwards, or
    // what has become due would not happen.
    void wait(double seconds)
    {
        Clock::step(seconds * 1000);
        Loop::run();
    }
};

} // namespace

TEST_F(Social, othersTalkAndAnswer)
{
    EXPECT_GT(ask(11700, "0", 11700).size(), 5);
    EXPECT_NE(ask(11701, "大家好|0|0||0", 11701).text().find("&大家好&云游少侠&19&3&0"), std::string::npos);
    Value friendly = find(people(*server), "Online", true), away = find(people(*server), "Online", false);
    // The answer is 1 for somebody online, who writes back within six seconds, and 0 for somebody
    // away. He can be named by his id, or by his name with 0 as the id.
    EXPECT_EQ(ask(11701, "在吗|2|" + friendly["UserId"].toText() + "|x|0", 11703).toInt(), 1);
    wait(6);
    EXPECT_EQ(next().code, 20014);
    EXPECT_EQ(ask(11701, "在吗|2|0|" + away["Name"].text() + "|0", 11703).toInt(), 0);
    EXPECT_EQ(ask(11401, friendly["Name"].text() + "|1", 20008).toInt(), 0) << "taken";
    EXPECT_EQ(ask(11401, "白日放歌|1", 20000)["userName"].text(), "白日放歌");
}

TEST_F(Social, othersTalkNoMoreOftenWhenTheWindowIsOpenedAgain)
{
    // Each opening could start the chatter anew. If ten of them ran side by side, far more than
    // five lines would be added below.
    for (int i = 0; i < 10; ++i) {
        send(11702, "");
        ask(11700, "0", 11700);
    }
    // Refers to the player's own list, so its size grows while the clock runs.
    Value lines = server->player["Talk"]["world"];
    int before = lines.size();
    // Single seconds let a timer that starts itself again come due many times, which one step of
    // 100 seconds might not.
    for (int seconds = 0; seconds < 100; ++seconds) wait(1);
    EXPECT_GE(lines.size(), before + 2);
    EXPECT_LE(lines.size(), before + 5);
}

TEST_F(Social, guildsAreFoundedRunAndLeft)
{
    EXPECT_EQ(ask(13003, "2|2", 13003).toInt(), -2);
    EXPECT_EQ(ask(13000, "清风阁|1", 13000).toInt(), -1);
    EXPECT_EQ(ask(13000, "听松社|3", 20000)["money"].toInt(), 1700);
    Value applicant = ask(13005, "", 13005)[0];
    std::string id = applicant["Id"].toText();
    EXPECT_EQ(ask(13007, id + "|1", 13013)[0]["UserId"], applicant["UserId"]);
    EXPECT_EQ(ask(13010, id + "|1", 13013)[0]["Post"].toInt(), 2);
    EXPECT_EQ(ask(13004, "", 13004)["MemberList"].size(), 2);
    EXPECT_TRUE(ask(13011, "", 20001).isText()) << "a leader hands over first";
    // Post 3 hands the guild to the member taken in above. Only then can the player leave, which
    // was refused with a text before.
    ask(13010, id + "|3", 13013);
    EXPECT_EQ(ask(13011, "", 20000)["userGuildId"].toInt(), 0);
    EXPECT_TRUE(ask(13004, "", 13004).empty()) << "asked while he was leaving";
    EXPECT_EQ(ask(13003, "1|1", 13003).toInt(), -3) << "for an hour";
    // One second more than the hour he has to wait after leaving. Guild 105 still refuses him,
    // with its own term of 48 hours.
    wait(3601);
    EXPECT_EQ(ask(13003, "105|2", 13003).toInt(), -6) << "for 48 hours";
    EXPECT_EQ(ask(13003, "3|2", 13003).toInt(), 0);
    // A second application to the same guild is refused with -4 while the first is being decided,
    // which takes up to nine seconds.
    EXPECT_EQ(ask(13003, "3|2", 13003).toInt(), -4);
    wait(9);
    EXPECT_EQ(next().body["userGuildId"].toInt(), 3) << "accepted";
}

TEST_F(Social, aLeaderAloneFindsAnHeirTheNextDay)
{
    ask(13000, "听松社|3", 13000);
    // Turns everybody down until nobody is left. The requests sent in the inner loop are handled
    // before the next question for the list, as they come first on the same connection.
    for (Value all = ask(13005, "", 13005); !all.empty(); all = ask(13005, "", 13005))
        for (const Value& applicant : all) send(13007, applicant["Id"].toText() + "|0");
    wait(24 * 3600);
    EXPECT_FALSE(ask(13005, "", 13005).empty()) << "or he could never leave his guild";
}

TEST_F(Social, aGuildAcceptsThePlayerAlthoughHeHasLeft)
{
    EXPECT_EQ(ask(13003, "3|2", 13003).toInt(), 0);
    // Somebody else plays when the decision falls due, so it has to reach the absent player's
    // record and show when he signs in again.
    server->play("somebody else");
    wait(9);
    EXPECT_EQ(signIn()["UserGuildId"].toInt(), 3);
}

TEST_F(Social, heroesAreHiredAndLent)
{
    EXPECT_EQ(ask(13017, "14", 13017).toInt(), -3) << "no guild";
    std::string offered = ask(18000, "", 18000)[0]["Id"].toText();
    EXPECT_EQ(ask(11911, "21|1|," + offered + ",|11", 11911).toInt(), -4) << "no guild";
    joinGuild(*server, guilds(*server)[0]);
    EXPECT_EQ(ask(13017, "11", 13017).toInt(), -1) << "fights himself";
    EXPECT_EQ(ask(13017, "14", 13019)[0]["RoleId"].toInt(), 4);
    // An hour of lending is worth 600 gold, and 1000 come on top when the hero is called back.
    wait(3600);
    int gold = server->player["GameMoney"].toInt();
    EXPECT_EQ(ask(13016, "14", 13016).toInt(), 0);
    EXPECT_EQ(server->player["GameMoney"].toInt(), gold + 600 + 1000);
    ask(13017, "14", 13019);
    // Hero 14 has just been lent again. Putting him into the line-up ends that, so there is
    // nothing left to call back.
    EXPECT_EQ(ask(11600, "14|2", 11600).toInt(), 0);
    EXPECT_EQ(ask(13016, "14", 13016).toInt(), -1) << "a hero in the line-up isn't lent any more";

    EXPECT_EQ(ask(13021, "2|15|醉花堂", 13021).toInt(), 0);
    Value points = ask(13022, "", 13022)["GuildVs100List"];
    ASSERT_EQ(points.size(), 5);
    EXPECT_LT(points[0]["Power"].toInt(), points[4]["Power"].toInt());
    // The answer is the id of the fight, 1501 for checkpoint 1, and 10200 below starts a fight by
    // such an id.
    EXPECT_EQ(ask(18003, "11|0|1", 18003).toInt(), 1501);
    fightEnded(*server, BattleKind::GuildChallenge, 1, true);
    EXPECT_EQ(ask(18003, "11|0|2", 18003).toInt(), 1502);
    ask(10200, "1502", 10200);
    // Hero 11 loses at checkpoint 2 and can't be sent there again, though he could after the
    // victory at checkpoint 1.
    fightEnded(*server, BattleKind::GuildChallenge, 2, false);
    EXPECT_EQ(ask(18003, "11|0|2", 18003).toInt(), -1) << "he has fallen";
    EXPECT_EQ(ask(18001, "", 18001)[0]["RoleId"].toInt(), 1);
    EXPECT_EQ(ask(13026, "1", 20002).size(), 3);

    Value partner = ask(13601, "", 13601)[0];
    EXPECT_EQ(ask(13602, partner["Id"].toText() + "|1", 13602).toInt(), 0);
    EXPECT_EQ(ask(13600, "", 13600)["HeroList"].size(), 2);
    EXPECT_EQ(ask(13603, "", 13603).toInt(), 1701);
}

TEST_F(Social, whoLosesHisGuildGetsHisHeroBack)
{
    joinGuild(*server, guilds(*server)[0]);
    ask(13017, "14", 13019);
    wait(3600);
    int gold = server->player["GameMoney"].toInt();
    // Leaving settles the loan as calling the hero back would, with the same 600 + 1000 gold. The
    // next guild must not list him as lent.
    leaveGuild(*server);
    EXPECT_EQ(server->player["GameMoney"].toInt(), gold + 600 + 1000);
    joinGuild(*server, guilds(*server)[4]);
    EXPECT_EQ(ask(13004, "", 13004)["HireNum"].toInt(), 0);
}

TEST_F(Social, theLastChestsAreOpenedWhenTheNextGuildIsChallenged)
{
    constexpr int kStone = 42;
    ask(13021, "2|15|醉花堂", 13021);
    for (int checkpoint : {1, 2, 3}) fightEnded(*server, BattleKind::GuildChallenge, checkpoint, true);
    ask(13026, "1", 20002);
    // Read after chest 1 was opened by hand, so the growth below comes from chests 2 and 3 alone:
    // 1 + 2 stones and 4000 + 6000 gold.
    int stones = owned(*server, kStone), gold = server->player["GameMoney"].toInt();
    wait(24 * 3600);
    // The first change of guild opens the chests that were left. The second must not pay for them
    // again.
    for (const char* guild : {"3", "2"}) ask(13021, guild, 13021);
    EXPECT_EQ(owned(*server, kStone), stones + 1 + 2);
    EXPECT_EQ(server->player["GameMoney"].toInt(), gold + 4000 + 6000);
}

TEST_F(Social, aHiredHeroStaysWhenThePlayerRises)
{
    ask(13021, "2|15|醉花堂", 13021);
    // The list runs from dear to cheap, so the last hero is the one the player can best afford.
    std::string cheapest = ask(18000, "", 18000).back()["Id"].toText();
    EXPECT_EQ(ask(18003, cheapest + "|1|1", 18003).toInt(), 1501);
    ask(10200, "1501", 10200);
    // A higher level may change who is offered for hire, but the hero already paid for has to stay
    // in the list.
    server->player.set("UserLv", server->player["UserLv"].toInt() + 1);
    EXPECT_TRUE(find(ask(18000, "", 18000), "Id", cheapest).isRecord()) << "he was paid for all checkpoints";
}
