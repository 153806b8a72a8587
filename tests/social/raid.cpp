// The guild's raid: who leads, who comes along for gold, and the fight.
#include "adventure/AdventureTest.h"
#include "platform/ui/List.h"
#include "server/State.h"

class GuildRaid : public AdventureTest
{
protected:
    void load()
    {
        settle();
        step(0.4);
        settle();
        step(0.1);
    }
    void open()
    {
        enterTown();
        joinGuild(*peer, guilds(*peer)[0]);
        settle();
        main->openGuild3Window();
        load();
    }
    List* offers() { return static_cast<List*>(find("list_mercenaryList")); }
    int classAt(int row) { return (*offers()->collection())[row]["RoleId"].toInt(); }
    void invite(int role)
    {
        int row = 0;
        while (classAt(row) != role) ++row;
        offers()->scrollTo(0, offers()->row(row)->y());
        step(0.1);
        Node* tile = offers()->row(row);
        Point at = tile->toScreen({60, 60});
        touch(TouchPhase::Began, at);
        touch(TouchPhase::Ended, at);
        load();
    }
    Value partners() { return part(*peer, "GuildRaid")["Partners"]; }
};

TEST_F(GuildRaid, threeGoIntoTheFight)
{
    open();
    look("raid_alone");
    press("btn_inviteBt");
    load();
    look("raid_offers");
    peer->forget();
    invite(1);
    EXPECT_EQ(asked(136), "") << "of the captain's class";
    press("enterBt2");
    invite(2);
    EXPECT_EQ(partners().size(), 1);
    press("btn_inviteBt");
    load();
    invite(3);
    EXPECT_EQ(partners()[1]["Position"].toInt(), 2);
    look("raid_three");

    press("captainPlace");
    look("raid_captain");
    press("selectRole2"); // a partner is of that class: he leaves
    press("enterBt1");
    load();
    EXPECT_EQ(partners().size(), 1);
    find("noInviteFrame1Bg");
    look("raid_other_captain");
    press("btn_beginFight");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    step(3);
    look("raid_fight");
    EXPECT_FALSE(Common::guild3Win);
}
