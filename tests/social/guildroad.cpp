// A guild from its founding to the raid, and that everything is kept for the next login.
#include "kestor/Jobs.h"
#include "social/GuildTest.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild/Posts.h"

// The helpers share one guild and one running game, so their order counts: the guild has to exist
// before the checkpoint and the raid, and openRival needs the guild window to be open already.
class GuildLife : public GuildTest
{
protected:
    void openGuild()
    {
        press("navBt");
        press("guildBt");
    }
    void openRival()
    {
        press("guildActBt");
        press("vs100Bt");
        tapRow("chooseGuildList", 0, kChallenge);
    }
    // A picture counts as lit only while its tint is plain white; another colour means that it is
    // still darkened.
    bool isLit(const char* picture) { return static_cast<Image*>(find(picture))->color() == 0xFFFFFF; }

    // Founds the guild, takes in the first applicant, raises the member in row 1 and posts a hero
    // for hire. The test looks for each of these again after the second login.
    void foundIt()
    {
        openGuild();
        press("creatGuildBt");
        static_cast<TextInput*>(find("guildName"))->setText("听松社");
        press("creatBt");
        press("managGuildBt");
        tapRow("menberList", 0, kAgree);
        press("closeGetGuildBt");
        tapRow("guildMemberList", 1);
        press("jobUpBt");
        press("enterBt1");
        press("guildHireBt");
        press("chooseHireBt");
        press("selectroal4");
    }

    // Winning at checkpoint 0 isn't enough to light up checkpoint 1: pressing it brings up the
    // chest first, and only the opened chest clears the way.
    void stormACheckpoint()
    {
        openRival();
        EXPECT_FALSE(isLit("checkPoint_1"));
        press("checkPoint_0");
        press("fightGuildBt");
        press("mercenaryLabel");
        hire("employList", 5); // the player has nobody of that class
        press("fightBt");
        fightToTheEnd();
        rest();
        tapRow("chooseGuildList", 0, kChallenge); // the town has opened the window again
        press("checkPoint_1");                    // its chest comes first
        // find throws if nothing has that name, which makes the exception the proof that no fight
        // is offered yet.
        EXPECT_THROW(find("fightGuildBt"), std::exception);
        int gold = Common::gameMoney;
        press("box_0");
        EXPECT_GT(Common::gameMoney, gold);
        EXPECT_TRUE(isLit("checkPoint_1"));
        look("guildroad_next");
        press("checkPoint_1");
        EXPECT_EQ(text("guildHeroNum"), "(4/5)");
        press("closeVs100"); // a touch outside of his box closes it
        press("closeVs100");
    }

    void raid()
    {
        press("guildActBt");
        press("teamRaidBt");
        for (int role : {2, 3}) {
            press("btn_inviteBt");
            hire("list_mercenaryList", role);
        }
        press("btn_beginFight");
        fightToTheEnd();
        rest();
        find("teamRaidBt"); // the page from which the player started
    }
};

TEST_F(GuildLife, isKeptForTheNextLogin)
{
    enterTown();
    foundIt();
    stormACheckpoint();
    raid();
    press("backBt");

    // Going back to the login ends the session, so the checks below depend on what outlived it.
    main->jobs->session.backLogin();
    rest();
    enterTown();
    openGuild();
    EXPECT_EQ(text("myGuildName"), "听松社");
    EXPECT_EQ((*rows("guildMemberList")->collection())[1]["Post"].toInt(), guild::Elder);
    EXPECT_GT((*rows("guildMemberList")->collection())[0]["GuildNum"].toInt(), 0) << "what he has earned for it";
    press("guildHireBt");
    // A time other than zero shows that the hero is still posted.
    EXPECT_NE(text("defGuildTime"), "00:00:00");
    openRival();
    EXPECT_TRUE(isLit("checkPoint_1"));
    press("closeVs100");
    press("teamRaidBt");
    EXPECT_EQ(text("lbl_teamName1"), Common::userName);
}
