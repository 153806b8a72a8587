// One evening with other players, and whether everything is still there after the next login.
#include "adventure/AdventureTest.h"
#include "data/Team.h"
#include "kestor/Jobs.h"
#include "platform/ui/List.h"
#include "platform/ui/TextInput.h"
#include "server/State.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/social/Mail.h"

class SocialRoad : public AdventureTest
{
protected:
    List& list(const char* name) { return *static_cast<List*>(find(name)); }
    // Row 0 holds the newest line of the chat, which talk relies on.
    Value top(const char* name) { return (*list(name).collection())[0]; }
    void write(const char* input, const std::string& text) { static_cast<TextInput*>(find(input))->setText(text); }
    void say(const std::string& text)
    {
        write("chatTxt", text);
        press("chatBt");
    }

    // A message from the server brings up the window here, not a button. The short step lets it
    // finish opening before the name is written.
    void nameTheTeam(const std::string& name)
    {
        push(20008, 0);
        step(0.4);
        write("inputName", name);
        press("createBt");
        EXPECT_EQ(Common::userName, name);
    }

    void talk()
    {
        press("chatBt");
        step(0.6);
        // Has to be read before the player speaks, since his own line then takes the top row.
        std::string neighbour = top("chatList")["Name"].text();
        say("有人一起打副本吗");
        EXPECT_EQ(top("chatList")["Name"].text(), Common::userName);
        step(10);
        press("privateBt");
        say("@" + neighbour + " 一起去吗");
        // The player's words are on top at first; the neighbour's name returns there only when his
        // answer has come in.
        ASSERT_TRUE(wait([&] { return top("chatList")["Name"].text() == neighbour; })) << "he answers";
        touch(TouchPhase::Began, onStage({800, 300}));
        touch(TouchPhase::Ended, onStage({800, 300}));
        step(0.6);
    }

    /// Letters without attachments disappear after being read.
    void emptyTheMailbox()
    {
        press("mailBt");
        // Goes from the last row to the first, because a letter that vanishes after being read
        // moves up those behind it. With three letters the rows are 2, 1 and 0, and none is
        // skipped.
        for (int i = list("mailList").collection()->size(); i-- > 0;) {
            list("mailList").setSelectedIndex(i);
            settle();
        }
        press("closeBt");
        press("mailBt");
        // Ends when the last letter closes the window. The limit of 20 keeps a window that stays
        // open from hanging the test; the check below then reports it.
        for (int i = 0; Common::mailWin && i < 20; ++i) press("pickGoodsBt");
        EXPECT_FALSE(Common::mailWin);
        EXPECT_THROW(find("mailBt"), std::exception);
    }

    /// Without the team's captain, and with a hired hero if `isHired`.
    void fightInTheExpDungeon(bool isHired)
    {
        openRaidWindow();
        settle();
        step(0.4);
        press("raidBg3");
        press("raidRoom3_1");
        press("employRole1");
        if (isHired) {
            press("mercenaryLabel");
            tap(list("employList").row(0));
            settle();
            step(0.4);
        }
        press("fightBt");
        // Only a fight with a hired hero asks for a confirmation before it starts.
        if (isHired) press("enterBt1");
        fightToTheEnd();
    }
};

TEST_F(SocialRoad, everythingIsKeptForTheNextLogin)
{
    enterTown();
    nameTheTeam("松间明月");
    talk();
    emptyTheMailbox();
    joinGuild(*server, guilds(*server)[0]);
    settle();
    // The line-up as text. The fight is fought with other heroes, and this is what must be back
    // afterwards.
    std::string before = strByRoleList();
    fightInTheExpDungeon(false);
    EXPECT_EQ(strByRoleList(), before);

    main->jobs->session.backLogin();
    settle();
    step(0.5);
    enterTown();
    EXPECT_EQ(Common::userName, "松间明月");
    EXPECT_GT(Common::userGuildId, 0);
    press("chatBt");
    // One line by him is enough, wherever it stands, as others may have spoken since.
    bool isKept = false;
    for (const Value& line : list("chatList").collection()->list()) isKept |= line["Name"].text() == "松间明月";
    EXPECT_TRUE(isKept) << "his words to the world";
}

TEST_F(SocialRoad, theOldLineUpReturnsAfterAFightWithPickedHeroes)
{
    enterTown();
    joinGuild(*server, guilds(*server)[0]);
    settle();
    std::string before = strByRoleList();
    // Both rounds compare with the same line-up from before the first fight, so a change left over
    // by the first would show in the second as well.
    for (bool isHired : {false, true}) {
        fightInTheExpDungeon(isHired);
        EXPECT_EQ(strByRoleList(), before) << isHired;
        // The hero's hit points must equal the server's total again, so nothing from the fight may
        // stay behind in the game's own copy of him.
        EXPECT_EQ(heroOf(1)->AllMaxHp(), total(*server, heroOfClass(*server, 1), "Hp")) << isHired;
    }
}
