// The guild: founded or joined, run, and what there is to do in it.
#include "windows/social/guild/Guild.h"
#include "social/GuildTest.h"
#include "windows/social/employ/Employ.h"
#include "windows/social/guild/Challenge.h"
#include "windows/social/guild/ListItems.h"
#include "windows/social/guild/Posts.h"
#include "windows/social/guild3/Guild3.h"
#include "windows/TipBox.h"

// What is allowed depends on both posts. Over a post of 2 the table expects the same from 10 and
// from 2, while 1 may do nothing to a 10. Where the badge or the whole entry is left out, the
// defaults of Rights are expected.
TEST(GuildRules, postsGiveRights)
{
    const struct {
        int own, other;
        guild::Rights rights; // promote, demote, hand over, expel; badge
    } cases[] = {
        {10, 1, {{true, false, true, true}, 1}}, {10, 2, {{false, true, true, true}, 2}},
        {2, 2, {{false, true, true, true}, 2}},  {2, 10, {{true, true, true, false}, 3}},
        {1, 10, {{false, false, false, false}}}, {10, 10, {}},
    };
    for (const auto& [own, other, rights] : cases)
        EXPECT_EQ(guild::rightsOver(own, other), rights) << own << " over " << other;
}

// An application matters only for type 2: there either mark turns the entry into a waiting one,
// while type 1 looks the same as type 0 even after applying. Type 3 has no button at all.
TEST(GuildRules, rowsShowHowToJoin)
{
    const struct {
        int type;
        const char* mark; // the field that is true for the player
        guild::Entry entry;
    } cases[] = {
        {0, "", {"res_joinbutten", "任何人都可进入"}},       {1, "IsApplyed", {"res_joinbutten", "任何人都可进入"}},
        {2, "", {"res_applybutten", "需验证可加入"}},        {2, "IsApplyed", {"res_applybutten", "验证中", true}},
        {2, "IsDoing", {"res_applybutten", "验证中", true}}, {3, "", {"", "拒绝玩家加入"}},
    };
    for (const auto& [type, mark, entry] : cases)
        EXPECT_EQ(guild::entryTo(Value::record({{"GuildType", type}, {mark, true}})), entry) << type << mark;
}

// One more checkpoint is lit than is cleared, up to all five: "rcxxx" has two cleared and three
// lit. A chest that isn't taken comes before the next fight, so there the arrow is at 1, and in
// "rrxxx" it is at checkpoint 2.
TEST(GuildRules, theArrowShowsWhatIsNext)
{
    using guild::Way;
    const struct {
        std::string points; // x = to fight, c = cleared, r = its chest is taken
        int lit;
        Way::Arrow arrow;
        int at;
    } cases[] = {{"xxxxx", 1, Way::AtCheckpoint, 0},
                 {"rcxxx", 3, Way::AtChest, 1},
                 {"rrxxx", 3, Way::AtCheckpoint, 2},
                 {"rrrrc", 5, Way::AtChest, 4},
                 {"rrrrr", 5, Way::Hidden, 0}};
    for (const auto& [points, lit, arrow, at] : cases) {
        Value list = Value::list();
        // A taken chest implies a cleared checkpoint, so r sets both fields and c only the first.
        for (char point : points) list.push(Value::record({{"IsDeal", point != 'x'}, {"IsRec", point == 'r'}}));
        Way way = guild::wayThrough(list);
        EXPECT_EQ(std::count(way.lit.begin(), way.lit.end(), true), lit) << points;
        EXPECT_EQ(way.arrow, arrow) << points;
        EXPECT_EQ(way.at, at) << points;
    }
}

// Works the guild window through its buttons and changes the guild on the server behind the
// player's back. Its helpers end with a rest, so answers have arrived before the next check.
class GuildRoad : public GuildTest
{
protected:
    void open(int state = 0)
    {
        openGuildWindow(state);
        rest();
    }
    // Rests first, because the question may still be on its way. A second call answers a second
    // question.
    void yes()
    {
        rest();
        press("enterBt1");
    }
    // Takes the id of a guild, not its row, and taps near the right edge, where the button is.
    void join(int guild)
    {
        tapRow("joinGuildList", findRow(rows("joinGuildList")->collection()->list(), "Id", guild), kJoin);
    }
    /// The leader gives the player another post.
    void appoint(int post)
    {
        Value own = card(*server, Common::userId);
        own.set("Post", post);
        push(13013, Value::list({own}));
        rest();
    }
};

TEST_F(GuildRoad, leadsFromFoundingToAnElder)
{
    enterTown();
    open(Guild::TEAMACT);
    look("guild_join");
    server->clearRequests();
    join(2);
    join(2);
    // Both taps are sent, because the refusal of the first one frees the button again.
    EXPECT_EQ(asked(130), "13003 2|2; 13003 2|2; ") << "a full guild can be tried again";

    press("creatGuildBt");
    look("guild_create");
    press("chooseIconBt");
    look("guild_icons");
    // Rows count from 0 and icons from 1, so row 6 is sent as 7.
    tapRow("guildIconList", 6);
    auto* name = static_cast<TextInput*>(find("guildName"));
    server->clearRequests();
    // One name is too long with seven characters, the other is empty once its space is cut off.
    // Neither may reach the server.
    for (const char* wrong : {"七个字的公会名", " "}) {
        name->setText(wrong);
        press("creatBt");
        EXPECT_EQ(asked(130), "") << wrong;
    }
    name->setText("听松社 "); // some keyboards add a space to each word
    press("creatBt");
    rest();
    // The length is in bytes: 6 for the code and its space, 9 for three Chinese characters, 4 for
    // the rest. Requests that follow are left out of the comparison.
    EXPECT_EQ(asked(130).substr(0, 19), "13000 听松社|7; ");
    EXPECT_EQ(text("myGuildName"), "听松社");

    auto* notice = static_cast<TextInput*>(find("guildNote"));
    notice->setFocus();
    notice->type("今晚讨伐");
    // Showing the data again must not overwrite a notice that is still being typed.
    Common::guildWin->showInfo(); // as after a reconnect
    rest();
    EXPECT_NE(notice->text().find("今晚讨伐"), std::string::npos);

    press("managGuildBt");
    look("guild_manage");
    server->clearRequests();
    press("leftBt2");
    EXPECT_EQ(asked(130), "13009 2|0; ");
    // Accepts the first applicant, who then is the second member and the one promoted and expelled
    // below.
    tapRow("menberList", 0, kAgree);
    press("closeGetGuildBt");
    EXPECT_EQ(text("guildMemberNum"), "2");
    tapRow("guildMemberList", 0);
    EXPECT_THROW(find("jobUpBt"), std::exception) << "the own row opens nothing";
    tapRow("guildMemberList", 1);
    look("guild_member");
    press("jobUpBt");
    yes();
    EXPECT_EQ(ownGuild(*server)["Members"][1]["Post"].toInt(), guild::Elder);

    tapRow("guildMemberList", 1);
    // The panel of the chosen member has to survive this, or the next press would find no button.
    Common::guildWin->showInfo(); // as after a reconnect
    rest();
    press("outToBt");
    yes();
    EXPECT_EQ(count("guildMemberList"), 1) << "who is expelled leaves the list at once";
    EXPECT_EQ(text("guildMemberNum"), "1");
}

TEST_F(GuildRoad, whoTapsTwoGuildsReadsWhyHeIsOnlyInOne)
{
    enterTown();
    open();
    // With this delay the second tap comes before the first answer, so both requests are on their
    // way.
    server->delay(900ms);
    for (int guild : {1, 5}) join(guild);
    ASSERT_TRUE(wait([&] { return !toast().empty(); }));
    EXPECT_EQ(toast(), "您已经有公会了");
    EXPECT_EQ(Common::userGuildId, 1);
}

TEST_F(GuildRoad, aLostConnectionBlocksNothing)
{
    enterTown();
    open();
    press("creatGuildBt");
    static_cast<TextInput*>(find("guildName"))->setText("听松社");
    // The empty answers keep the founding and the list waiting, so that the connection drops in
    // the middle of both.
    for (int code : {13000, 13001}) server->reply(code, {});
    press("creatBt");
    press("joinGuildBt");
    server->drop();
    settle();
    step(0.1);
    // Set before the reconnect, since the list is requested again right after it. A count of 1 can
    // only come from this new answer.
    server->reply(10099, 0);
    server->reply(13000, -1);
    server->reply(13001, Value::list({Value::record({{"Id", 7}, {"Name", "清风阁"}})}));
    tap("confirm");
    rest();
    EXPECT_EQ(count("joinGuildList"), 1) << "the list is requested again";
    press("creatGuildBt");
    server->clearRequests();
    static_cast<TextInput*>(find("guildName"))->setText("听松社");
    press("creatBt");
    EXPECT_EQ(asked(130), "13000 听松社|4; ") << "a payment isn't sent again, but can be repeated at once";
}

// Goes through the whole life of a lent hero, then loses the guild deep inside the challenge
// pages.
TEST_F(GuildRoad, aMemberLendsAHeroAndLosesHisGuild)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2], guild::Elder);
    settle();
    open();
    look("guild_hall");
    press("guildActBt");
    press("teamRaidBt");
    EXPECT_FALSE(Common::guild3Win) << "nobody is on duty";
    press("guildHireBt");
    // The list already holds heroes of others, so later checks compare with this count.
    int others = count("hireList");
    press("chooseHireBt");
    look("guild_choose_hire");
    press("selectroal1");
    rest();
    // find throws when there is no such control, so the call alone is a check.
    find("chooseHireBt"); // this hero fights in the player's team, so the panel is empty again
    press("chooseHireBt");
    press("selectroal4");
    rest();
    EXPECT_EQ(count("hireList"), others + 1);
    step(3);
    // The last digit depends on how long the presses took, so only the start is compared. The next
    // check proves that the clock is running.
    EXPECT_EQ(text("defGuildTime").substr(0, 7), "00:00:0");
    EXPECT_NE(text("defGuildTime"), "00:00:00");
    look("guild_hired");
    tapRow("hireList", 0);
    look("guild_hire_info");
    press("closeHireRoleInfo");
    int gold = Common::gameMoney;
    // Steps of one second, each settled, let the server's answers arrive as they would in play.
    for (int i = 0; i < 130; ++i) step(1), settle();
    EXPECT_EQ(text("resultPoint"), "20") << "two minutes later";
    press("comebackBt");
    look("guild_recall");
    press("pickResultPointBt");
    rest();
    EXPECT_EQ(count("hireList"), others);
    // Exactly the 20 points that were shown are paid out.
    EXPECT_EQ(Common::gameMoney, gold + 20);

    press("guildActBt");
    look("guild_activities");
    press("vs100Bt");
    look("guild_rivals");
    tapRow("chooseGuildList", 1, kChallenge);
    rest();
    look("guild_checkpoints");
    press("checkPoint_1");
    press("checkPoint_0");
    look("guild_defender");
    // Happens while a page about the guild is open. The window must fall back to the list of
    // guilds, and the way back must not stay locked.
    leaveGuild(*server);
    rest();
    look("guild_lost");
    find("joinGuildList");
    server->clearRequests();
    press("backBt");
    EXPECT_EQ(asked(130), "13028; ");
    EXPECT_FALSE(Common::isLockUI);
}

// Follows the whole path from the list of rivals through the picker into the fight, which must
// close the guild window.
TEST_F(GuildRoad, aPickedHeroAttacksACheckpoint)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2]);
    settle();
    open(Guild::CHALLENGE);
    tapRow("chooseGuildList", 1, kChallenge);
    rest();
    press("checkPoint_0");
    press("fightGuildBt");
    rest();
    look("guild_picker");
    press("myRole1");
    press("fightBt");
    rest();
    ASSERT_TRUE(wait([&] { return inFight(); }));
    EXPECT_FALSE(Common::guildWin);
}

TEST_F(GuildRoad, aHiredHeroIsOfferedWithoutAPrice)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2]);
    settle();
    open(Guild::CHALLENGE);
    tapRow("chooseGuildList", 1, kChallenge);
    rest();
    // The copy keeps the offer apart from the hero of the other player. It has to be there before
    // the picker opens and asks for it.
    featureState(*server, "Hundred").set("Hired", deepCopy(people(*server)[3]["Heroes"][0]));
    press("checkPoint_0");
    press("fightGuildBt");
    rest();
    ASSERT_EQ(count("employList"), 1);
    EXPECT_EQ((*rows("employList")->collection())[0]["NeedGameMoney"].toInt(), 0);
    look("guild_hired");
}

TEST_F(GuildRoad, aLeaderHandsOverAndLeaves)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2], guild::Leader);
    // The former leader steps down, so that the guild has only one.
    ownGuild(*server)["Members"][0].set("Post", guild::Elder);
    settle();
    open();
    EXPECT_EQ(text("guildLeader"), Common::userName);
    // A leader has no button for leaving. He must hand over first.
    EXPECT_THROW(find("outGuildBt"), std::exception);
    // Read before the post changes hands, as the rows may be sorted differently afterwards.
    std::string heir = (*rows("guildMemberList")->collection())[1]["Name"].text();
    tapRow("guildMemberList", 1);
    server->clearRequests();
    press("changeManagerBt");
    yes();
    // The first confirmation only leads to a second question, so nothing may be sent yet.
    EXPECT_EQ(asked(130), "") << "he is asked twice";
    yes();
    EXPECT_EQ(text("guildLeader"), heir);
    EXPECT_THROW(find("managGuildBt"), std::exception);
    tapRow("guildMemberList", 1); // now a member may only look
    server->clearRequests();
    press("outToBt");
    EXPECT_EQ(asked(130), "");
    press("closeGuildPowerBt");
    press("outGuildBt");
    yes();
    yes();
    find("joinGuildList");
    EXPECT_EQ(Common::userGuildId, 0);
}

// Loses the post three times with a different box open, and is made an elder again after each so
// that the next button can be pressed. The last part loses it without a push.
TEST_F(GuildRoad, whatOnlyEldersUseClosesWithTheirPost)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2], guild::Elder);
    settle();
    open();
    for (const char* button : {"managGuildBt", "guildIcon", "outToBt"}) {
        // This button is in the panel of a member, so a row has to be tapped first. The
        // std::string makes this a comparison of text, not of pointers.
        if (button == std::string("outToBt")) tapRow("guildMemberList", 6);
        press(button);
        appoint(guild::Member);
        for (const char* box : {"changeGuildBox", "chooseGuidIconBox", "guildPowerBox"}) EXPECT_FALSE(isShown(box));
        EXPECT_FALSE(Common::tipBoxWin);
        appoint(guild::Elder);
    }
    tapRow("guildMemberList", 6);
    ASSERT_TRUE(isShown("guildPowerBox"));
    // The post changes while there is no connection, so no push tells him. The box can close only
    // because the data is read again.
    server->drop(); // and he only hears of it after the reconnect
    ::find(guilds(*server)[2]["Members"], "UserId", Common::userId).set("Post", guild::Member);
    pass(8);
    EXPECT_FALSE(isShown("guildPowerBox"));
}

// Holds answers back, moves on, and then delivers them. An answer may open something only if the
// player still waits for it.
TEST_F(GuildRoad, lateAnswersAndSecondPressesDoNothing)
{
    enterTown();
    open();
    server->reply(13003, {});
    server->clearRequests();
    join(1);
    join(1);
    // The first request has no answer yet, so the second tap on the same guild is swallowed.
    EXPECT_EQ(asked(130), "13003 1|1; ");
    push(13003, 0);

    joinGuild(*server, guilds(*server)[2]);
    rest();
    appoint(guild::Elder);
    EXPECT_TRUE(find("guildNote")->touchable());
    // From here on the lending list, the management box and the list of rivals stay without an
    // answer until the test pushes one.
    for (int code : {13005, 13014, 13020}) server->reply(code, {});
    press("guildHireBt");
    EXPECT_FALSE(isShown("chooseHireBt")) << "one of his heroes may be there already";
    press("managGuildBt");
    press("guildActBt");
    // The answer to the management button comes after he has opened the activities, so it must not
    // bring up its box.
    push(13005, Value::list());
    EXPECT_THROW(find("changeGuildBox"), std::exception) << "he has gone on";
    press("vs100Bt");
    leaveGuild(*server);
    rest();
    push(13020, Value::list());
    EXPECT_THROW(find("chooseGuildBox"), std::exception) << "the guild is lost";
    press("backBt");
    EXPECT_FALSE(Common::guildWin);
}

TEST_F(GuildRoad, whoWasAnsweredDoesNotComeBack)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2], guild::Elder);
    settle();
    open();
    press("managGuildBt");
    Value applicant = (*rows("menberList")->collection())[0]["Id"];
    // The list requested by the next line still contains the applicant and arrives after he was
    // accepted.
    server->delay(1s);
    readViewsAgain(); // as after a reconnect
    step(0.1);
    tapRow("menberList", 0, kAgree);
    // Four seconds are enough for the delayed answers to come in one after another.
    for (int answers = 0; answers < 4; ++answers) step(1), settle();
    EXPECT_NE((*rows("menberList")->collection())[0]["Id"], applicant);
}

TEST_F(GuildRoad, onlyWhomTheTermsAllowApplies)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2], guild::Elder);
    settle();
    open();
    // Closes and opens the box once more, because the applicants are compared after a fresh
    // request. It leaves the box open, so the caller must close it before the next call.
    auto manageAgain = [&](std::initializer_list<const char*> arrows) {
        press("managGuildBt");
        for (const char* arrow : arrows) press(arrow);
        press("closeGetGuildBt");
        press("managGuildBt");
        return rows("menberList")->collection()->list();
    };
    EXPECT_EQ(manageAgain({"rightBt1"}).size(), 0) << "nobody may join";
    press("closeGetGuildBt");
    // The first arrow takes back the ban on joining, and the two others raise the lowest level to
    // 17.
    const Value applicants = manageAgain({"leftBt1", "rightBt2", "rightBt2"});
    // Without this check an empty list would pass the loop below.
    EXPECT_GT(applicants.size(), 0);
    for (const Value& applicant : applicants) EXPECT_GE(applicant["Lv"].toInt(), 17);
}

TEST_F(GuildRoad, whatOnlyMembersUseClosesWithTheGuild)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2]);
    settle();
    open();
    // The question, the guild's second window and the picker are open together, so the loss of the
    // guild has to close all three.
    press("outGuildBt"); // asks a question
    openGuild3Window();
    openEmployWindow();
    rest();
    leaveGuild(*server); // the leader has expelled him
    rest();
    EXPECT_FALSE(Common::tipBoxWin || Common::guild3Win || Common::employWin);
    find("joinGuildList");
}
