// The mailbox is emptied, and the team gets its name.
#include "windows/social/Mail.h"
#include "kit/Ask.h"
#include "SocialTest.h"
#include "windows/social/TeamName.h"

class Letters : public SocialTest
{
};

TEST_F(Letters, areReadAndEmptied)
{
    enterTown();
    press("mailBt");
    List& mails = list("mailList");
    // Reads the title anew at each call, since the letter on show changes with the taps.
    auto shown = [&] { return text("mailTitle"); };
    ASSERT_GT(mails.collection()->size(), 10);
    // Opening the window has already read row 0, so row 1 is the first that can still be unread.
    EXPECT_FALSE((*mails.collection())[1]["IsReaded"].toBool()) << "the unread come first";
    EXPECT_EQ(shown(), (*mails.collection())[0]["Title"].text());
    EXPECT_TRUE((*mails.collection())[0]["IsReaded"].toBool());
    tapRow(mails, "Title", "镇庆贺礼");
    EXPECT_EQ(list("goodsList").collection()->size(), 8);
    look("mail");
    tapRow(mails, "Title", "说书预告");
    EXPECT_EQ(shown(), "说书预告");
    EXPECT_FALSE(isShown("pickGoodsBt")) << "it contains nothing";

    int potions = owned(*server, 28);
    tapRow(mails, "Title", "出门提醒");
    press("pickGoodsBt");
    EXPECT_EQ(owned(*server, 28), potions + 5);
    EXPECT_EQ(shown(), (*mails.collection())[0]["Title"].text()) << "the next one opens";
    press("closeBt");
    // Removes the second letter until one is left. The loop ends only because left refers to the
    // server's own list and shrinks with it; with a copy it would run forever.
    for (Value left = featureState(*server, "Mail"); left.size() > 1;) removeMail(*server, left[1]);
    press("mailBt");
    press("pickGoodsBt");
    EXPECT_FALSE(Common::mailWin) << "that was the last one";
    EXPECT_FALSE(isShown("mailBt"));
}

/// Each tap claims the letter that shows.
TEST_F(Letters, areEmptiedAsFastAsHeTaps)
{
    enterTown();
    // Letters without goods have nothing to claim and would spoil the count. The loop walks over a
    // copy because removeMail changes the list itself.
    for (const Value& mail : featureState(*server, "Mail").copy())
        if (mail["Goods"].empty()) removeMail(*server, mail);
    int letters = featureState(*server, "Mail").size();
    press("mailBt");
    tap("pickGoodsBt");
    // One tap has gone before and four follow, each after the last answer and a short pause, which
    // makes the five letters that must be gone at the end.
    for (int taps = 1; taps < 5; ++taps) settle(), step(0.3), tapAgain();
    settle();
    EXPECT_EQ(featureState(*server, "Mail").size(), letters - 5);
}

TEST_F(Letters, doNotComeBackOnceTheyAreTaken)
{
    enterTown();
    press("mailBt");
    List& mails = list("mailList");
    int letters = mails.collection()->size();
    server->delay(1s);
    readViewsAgain(); // as after a reconnect
    step(0.1);
    tap("pickGoodsBt");
    // Four rounds of a second each leave time for the late list as well as for the answer to the
    // claim.
    for (int answers = 0; answers < 4; ++answers) step(1), settle();
    EXPECT_EQ(mails.collection()->size(), letters - 1);
}

// The new letter arrives while the window still shows the last old one. Claiming the old one
// closes the window, and the button has to stay so that the new letter can be reached.
TEST_F(Letters, canBeOpenedIfTheyComeWhileTheOthersAreTaken)
{
    enterTown();
    for (Value left = featureState(*server, "Mail"); left.size() > 1;) removeMail(*server, left[1]);
    press("mailBt");
    sendMail(*server, Value::record({{"Title", "新信"}, {"Goods", server->goods(GoodsId::Crystals, 1)}}));
    settle();
    press("pickGoodsBt");
    EXPECT_FALSE(Common::mailWin);
    press("mailBt");
    EXPECT_EQ(text("mailTitle"), "新信");
    press("pickGoodsBt");
    EXPECT_FALSE(isShown("mailBt"));
}

// The server's count of 1 comes just before the last letter is claimed and so is out of date
// afterwards. The button must follow the letters, not this number.
TEST_F(Letters, leaveNoButtonBehindIfTheServerStillCountsTheLastOne)
{
    enterTown();
    for (Value left = featureState(*server, "Mail"); left.size() > 1;) removeMail(*server, left[1]);
    press("mailBt");
    push(20000, Value::record({{"newMailNum", 1}}));
    press("pickGoodsBt");
    settle();
    EXPECT_FALSE(isShown("mailBt"));
}

TEST_F(Letters, leaveNoButtonBehindOnceAllAreReadAndTaken)
{
    enterTown();
    // The first round has a gift and a letter of mere text, the second only the gift. The mailbox
    // is cleared at the start of each, so nothing carries over.
    for (bool endsWithText : {true, false}) {
        SCOPED_TRACE(endsWithText);
        featureState(*server, "Mail").clear();
        sendMail(*server, Value::record({{"Title", "礼"}, {"Goods", server->goods(GoodsId::Crystals, 1)}}));
        if (endsWithText) sendMail(*server, Value::record({{"Title", "信"}}));
        settle();
        press("mailBt");
        // With two letters the gift is chosen by its title, so that the press below claims it
        // whichever of them the window has opened with.
        if (endsWithText) tapRow(list("mailList"), "Title", "礼");
        press("pickGoodsBt");
        if (endsWithText) press("closeBt");
        EXPECT_FALSE(isShown("mailBt"));
        // Sets the saved flag against the facts, to see that the button stays away after the
        // restart when there is nothing left to read or take.
        if (endsWithText) server->player.set("IsMailShow", true); // as an earlier version saved it
        startAnew();
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        closeGreetings();
        EXPECT_FALSE(isShown("mailBt")) << "after the next login";
    }
}

TEST_F(Letters, aTeamGetsTheNameThatIsFree)
{
    enterTown();
    openTeamNameWindow();
    settle();
    step(0.4);
    look("team_name");
    auto* input = static_cast<TextInput*>(find("inputName"));
    std::string proposed = input->text(), taken = people(*server)[0]["Name"].text();
    EXPECT_FALSE(proposed.empty());
    // An empty request means that the name is refused before anything is sent; an empty toast
    // means that no message is checked. Seven characters break the limit of six, while "白日放歌ab "
    // fits once the space at its end is cut off. The number after the bar is 1 for a name that was
    // typed.
    const struct {
        std::string name, request, toast;
    } cases[] = {
        {"", "", ""},
        {"七个字的队伍名", "", "名称不得超过6个字"},
        {"白 日", "", "名称不能有非法词汇或符号！"},
        {"白&日", "", "名称不能有非法词汇或符号！"},
        {"外挂", "", "名称不能有非法词汇或符号！"},
        {taken, "11401 " + taken + "|1; ", "该名字已被使用，请换一个"},
        {"白日放歌ab ", "11401 白日放歌ab|1; ", ""},
    };
    for (const auto& test : cases) {
        // Every case needs the window that the one before left open, so the name that is accepted
        // has to come last.
        ASSERT_TRUE(Common::teamNameWin) << test.name;
        server->clearRequests();
        write("inputName", test.name);
        press("createBt");
        EXPECT_EQ(sent(11400), test.request);
        // Also skips the look at the button, which is gone with the window after the accepted
        // name.
        if (test.toast.empty()) continue;
        EXPECT_EQ(toast(), test.toast);
        EXPECT_EQ(find("createBt")->alpha(), 1) << "he can try another name";
    }
    EXPECT_FALSE(Common::teamNameWin);
    EXPECT_EQ(Common::userName, "白日放歌ab");

    // This proposal has nine characters, more than a player may type. It is sent untouched, and
    // with 0 instead of 1 after the bar.
    server->reply(11400, "亚历山大·奥古斯都");
    openTeamNameWindow();
    settle();
    step(0.4);
    server->clearRequests();
    press("createBt");
    EXPECT_EQ(sent(11400), "11401 亚历山大·奥古斯都|0; ") << "what the server proposes is never too long";
}
