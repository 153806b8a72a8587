// The guild's raid: the captain, partners hired for gold, and the fight.
#include "social/GuildTest.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild3/Guild3.h"
#include "wire/ClientSocket.h"

class GuildRaid : public GuildTest
{
protected:
    // Joins the guild on the server first and lets the news reach the game, because the raid
    // window is opened directly and not through the guild's pages.
    void open()
    {
        enterTown();
        joinGuild(*server, guilds(*server)[0]);
        settle();
        openGuild3Window();
        rest();
    }
    // Reads the server's state and not the window, so the checks see what was really hired.
    Value partners() { return featureState(*server, "GuildRaid")["Partners"]; }
};

TEST_F(GuildRaid, threeHeroesFight)
{
    open();
    look("raid_alone");
    press("btn_inviteBt");
    look("raid_offers");
    server->clearRequests();
    hire("list_mercenaryList", 1);
    EXPECT_EQ(asked(136), "") << "of the captain's class";
    press("enterBt2");
    hire("list_mercenaryList", 2);
    EXPECT_EQ(partners().size(), 1);
    press("btn_inviteBt");
    hire("list_mercenaryList", 3);
    // Partners are counted from 0 in the list, but the second one holds position 2.
    EXPECT_EQ(partners()[1]["Position"].toInt(), 2);
    look("raid_three");

    press("captainPlace");
    look("raid_captain");
    // Two partners are hired by now, of classes 2 and 3. Making the hero of class 2 the captain
    // sends the first away and leaves one.
    press("selectRole2"); // a partner has the same class, so he leaves
    press("enterBt1");
    EXPECT_EQ(partners().size(), 1);
    find("noInviteFrame1Bg");
    look("raid_other_captain");
    press("btn_beginFight");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    step(3);
    look("raid_fight");
    EXPECT_FALSE(Common::guild3Win);
}

// Both taps fall within the 900 milliseconds before the first answer. Only one may lead to a hire,
// and the gold may fall by just that partner's price.
TEST_F(GuildRaid, onePartnerIsPaidAtATime)
{
    open();
    press("btn_inviteBt");
    server->delay(900ms);
    int gold = server->player["GameMoney"].toInt();
    hire("list_mercenaryList", 2);
    hire("list_mercenaryList", 3); // before the first answer
    // Longer than both delays together, so that a second hire would have shown up by the time of
    // the checks.
    step(2);
    rest();
    ASSERT_EQ(partners().size(), 1);
    EXPECT_EQ(gold - server->player["GameMoney"].toInt(), partners()[0]["NeedGameMoney"].toInt());
}

// The server carries out the hire of class 2, but the connection breaks before its answer arrives.
// The partner must still be there afterwards, and nobody may be paid for twice.
TEST_F(GuildRaid, aPartnerWhoseAnswerWasLostKeepsHisPlace)
{
    open();
    press("btn_inviteBt");
    int gold = server->player["GameMoney"].toInt();
    server->delay(1500ms);
    server->cut(13602, GameServer::Cut::After);
    hire("list_mercenaryList", 2);
    // Each round does what a player would: confirm the alert about the connection if it shows,
    // else try to hire class 3. It ends when the server lists that class last.
    ASSERT_TRUE(wait([&] {
        Common::socketConn->isAlertTip() ? tap("confirm") : hire("list_mercenaryList", 3);
        return partners()[partners().size() - 1]["RoleId"].toInt() == 3;
    }));
    // Adds up the prices of all partners on the server. A repeated payment for the same one would
    // make the gold fall by more than this sum.
    int paid = 0;
    for (const Value& partner : partners()) paid += partner["NeedGameMoney"].toInt();
    EXPECT_EQ(gold - server->player["GameMoney"].toInt(), paid);
}

// Posting the hero succeeds on the server while the game never hears of it. That gap must not keep
// the player out of the raid.
TEST_F(GuildRaid, opensAlthoughTheAnswerAboutThePostedHeroWasLost)
{
    enterTown();
    joinGuild(*server, guilds(*server)[0]);
    settle();
    openGuildWindow();
    rest();
    press("guildHireBt");
    press("chooseHireBt");
    server->cut(13017, GameServer::Cut::After);
    press("selectroal4");
    pass(5);
    press("guildActBt");
    press("teamRaidBt");
    EXPECT_TRUE(Common::guild3Win);
}

TEST_F(GuildRaid, staysOpenWhileAnotherOfThePlayersHeroesIsPosted)
{
    enterTown();
    joinGuild(*server, guilds(*server)[0]);
    settle();
    Value posted = Value::list();
    // Both posted heroes carry the player's own user id. After one is called back the other
    // remains, and his being posted must not block the raid.
    for (int id : {1, 2}) posted.push(Value::record({{"Id", id}, {"UserId", Common::userId}, {"RoleId", id}}));
    server->reply(13014, posted);
    server->reply(13016, 0); // one of them is called back
    openGuildWindow();
    rest();
    press("guildHireBt");
    press("comebackBt");
    press("pickResultPointBt");
    press("guildActBt");
    press("teamRaidBt");
    EXPECT_TRUE(Common::guild3Win);
}

// For three seconds the game knows nothing yet. A tap in that time may do nothing, but it must not
// show a message based on values that have not arrived.
TEST_F(GuildRaid, isNotCalledClosedOrUsedUpBeforeTheServerHasAnswered)
{
    enterTown();
    joinGuild(*server, guilds(*server)[0]);
    featureState(*server, "Mercenary").set("Id", 1);
    settle();
    server->delay(3s);
    openGuildWindow(Guild::TEAMACT);
    rest();
    press("teamRaidBt");
    EXPECT_EQ(toast(), "");
    step(2);
    press("teamRaidBt");
    ASSERT_TRUE(Common::guild3Win);
    // The delay is still in force, so this press too may come before the window has its data, and
    // it has to stay just as quiet.
    press("btn_beginFight");
    EXPECT_EQ(toast(), "");
}
