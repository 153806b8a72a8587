// Which messages are sent to whom, and which ones are shown.
#include "windows/social/Chat.h"
#include "platform/ui/Label.h"
#include "SocialTest.h"
#include "windows/social/ChatLine.h"
#include "windows/social/Mail.h"

// Works the chat window as a player would, by pressing its controls, while the simulated server
// pushes messages and records requests. openChat must come first, because the helpers that read
// rows or tabs look them up in the open window.
class Talk : public SocialTest
{
protected:
    // Requests are cleared last, so a later check of sent() sees only what the test itself causes.
    // A failed ASSERT leaves just this helper, and the test goes on.
    void openChat()
    {
        enterTown();
        press("chatBt");
        ASSERT_TRUE(Common::chatWin);
        server->clearRequests();
    }
    Value top() { return (*list("chatList").collection())[0]; }
    void tapBeside(Point place)
    {
        touch(TouchPhase::Began, onStage(place));
        touch(TouchPhase::Ended, onStage(place));
        step(0.6);
    }
    /// Whether the tab shows a red dot, that is, has one visible part more than its neighbour.
    bool hasNews()
    {
        // Counts visible children, so the comparison holds only while the guild tab shows no extra
        // part of its own.
        auto parts = [&](const char* tab) {
            int shown = 0;
            auto* button = static_cast<Container*>(find(tab));
            for (int i = 0; i < button->count(); ++i) shown += button->childAt(i)->visible();
            return shown;
        };
        return parts("privateBt") > parts("guildBt");
    }
    int lines() { return list("chatList").collection()->size(); }
    /// Sends a message in the open tab, ten seconds after the last one.
    void say(const std::string& text)
    {
        // The chat refuses a second message within ten seconds. Whatever arrives during the wait
        // is settled before the requests are cleared, so that only this message is left to check.
        step(10);
        settle();
        server->clearRequests();
        write("chatTxt", text);
        // The button in the chat window has the same name as the town's button that opens it, so
        // here it sends.
        press("chatBt");
    }
};

// The text may contain the separator. The reader takes two fields from the front and four from the
// back, and what lies between is the text: the second case has twelve fields, so fields three to
// eight become "a&&b&假名&99&9".
TEST(ChatLines, keepTheTextAsItWasWritten)
{
    const struct {
        const char *line, *info, *name;
        int sort;
    } cases[] = {
        {"7&3-05 9:07&大家好&云游少侠&19&3&0", "大家好", "云游少侠", 0},
        {"7&3-05 9:07&a&&b&假名&99&9&云游少侠&19&&2", "a&&b&假名&99&9", "云游少侠", 2},
        {"0&3-05 9:07&停机&&&&0", "停机", "", 0},
    };
    for (const auto& test : cases) {
        Value record = readChatLine(test.line);
        EXPECT_EQ(record["Info"].text(), test.info);
        EXPECT_EQ(record["Name"].text(), test.name);
        EXPECT_EQ(record["chatSort"].toInt(), test.sort);
        EXPECT_EQ(writeChatLine(record), test.line);
    }
    // Six fields are one too few for a message, so the result is absent rather than half filled.
    EXPECT_TRUE(readChatLine("7&3-05&大家好&云游少侠&19&3").isAbsent());
    // Each line break or direction mark becomes one space, so \r\n gives two. The ellipsis stays,
    // although its UTF-8 form begins with the same two bytes as the marks that are replaced.
    Value forged = readChatLine("7&3-05 9:07&好\r\n【系统】&云\xE2\x80\xA8游\xE2\x80\xAE…&19&3&0");
    EXPECT_EQ(forged["Info"].text(), "好  【系统】");
    EXPECT_EQ(forged["Name"].text(), "云 游 …");
}

TEST_F(Talk, messagesToTheWorldAreSentAndShown)
{
    openChat();
    EXPECT_GT(lines(), 5);
    look("chat_world");
    int before = lines();
    // The bar separates the fields of a request, so it is sent as its full-width twin, while & may
    // stay.
    say("有人一起打塔吗|外挂&");
    EXPECT_EQ(sent(11700), "11701 有人一起打塔吗｜外挂&|0|0||1; ");
    EXPECT_GE(lines(), before);
    EXPECT_EQ(top()["Info"].text(), "有人一起打塔吗｜外挂&");
    // No time passes between the two messages here, unlike in say(), so the second one is refused.
    write("chatTxt", "再说一次");
    press("chatBt");
    EXPECT_EQ(toast(), " 您说话太快了,请在10秒后再发言");
    say("");
    EXPECT_EQ(toast(), "请输入内容.");
    List& lines = list("chatList");
    lines.setScrollY(150);
    step(0.1);
    // New messages enter at the top, so row 2 becomes row 3 and must keep its place on the screen.
    // The scroll offset has to grow by the height of the new row.
    double read = lines.row(2)->bounds(nullptr).y;
    push(11701, "7&3-05 9:07&大家好&路人&19&3&0");
    step(0.1);
    EXPECT_NEAR(lines.row(3)->bounds(nullptr).y, read, 1) << "what he reads stays in its place";
    push(11701, "7&3-05 9:07&" + std::string(60'000, 'x') + "&路人&19&3&0");
    lines.setScrollY(0);
    step(0.1);
    auto* longest = dynamic_cast<Container*>(lines.row(0));
    for (int i = 0; i < longest->count(); ++i)
        if (auto* label = dynamic_cast<Label*>(longest->childAt(i)))
            EXPECT_LT(label->text().size(), 1000u) << "fitting it into the row would take seconds";
    press("systemBt");
    press("guildBt");
    EXPECT_TRUE(isShown("lockBox")) << "no guild";
    look("chat_guild");
    // Neither the refused empty message nor the change of tabs has sent a request. Only closing
    // the window does.
    EXPECT_EQ(sent(11700), "");
    tapBeside({800, 300});
    EXPECT_FALSE(Common::chatWin);
    EXPECT_EQ(sent(11700), "11702; ");
}

TEST_F(Talk, whatTheServerKeepsToItselfIsNotSaidAgain)
{
    openChat();
    server->reply(11700, Value::list());
    server->reply(11701, Value());
    say("外挂");
    // Watches for forty seconds that the text doesn't return to the input. The check after the
    // loop proves that it was sent just once.
    for (int second = 0; second < 40; ++second) {
        step(1);
        settle();
        ASSERT_EQ(static_cast<TextInput*>(find("chatTxt"))->text(), "") << second;
    }
    EXPECT_EQ(sent(11700), "11701 外挂|0|0||1; ");
}

TEST_F(Talk, whoSpeaksCanBeAnswered)
{
    openChat();
    // Ten minutes of talk, settled every thirty seconds.
    for (int line = 0; line < 20; ++line) step(30), settle();
    const Value shown = list("chatList").collection()->list();
    for (const Value& line : shown)
        if (!isNotice(line))
            EXPECT_TRUE(person(*server, line["UserId"].toInt())["Online"].toBool()) << line["Name"].text();
}

TEST_F(Talk, privateMessagesGoToTheNamedPlayer)
{
    openChat();
    // The global find searches a list. Without the colons the fixture's own find, which looks up
    // controls, would hide it.
    Value friendly = ::find(people(*server), "Online", true);
    std::string name = friendly["Name"].text(), id = friendly["UserId"].toText();
    server->push(11701, id + "&3-05 9:07&在吗&" + name + "&19&3&0");
    settle();
    step(0.1);
    // a little below the sender's name, which is to the right of the badges in the top row
    Point at = list("chatList").row(0)->toScreen({110, 32});
    touch(TouchPhase::Began, at);
    touch(TouchPhase::Ended, at);
    settle();
    step(0.1);
    EXPECT_EQ(static_cast<TextInput*>(find("chatTxt"))->text(), "@" + name + " ");
    // The name ends at the first space and is compared as a whole, so the player's own name plus 二
    // is somebody else. A name that isn't known goes out with the id 0.
    const struct {
        std::string text, request, refusal;
    } cases[] = {
        {"@" + name + " 你好", "11701 @" + name + " 你好|2|" + id + "|" + name + "|0; ", ""},
        {"@Al 好", "11701 @Al 好|2|0|Al|0; ", ""},
        {"你好", "", "没有私聊对象"},
        {"@" + name + " ", "", "请输入内容."},
        {"@" + Common::userName + " 自言自语自言自语", "", "不允许私聊自己"},
        {"@" + Common::userName + "二 自言自语自言自语",
         "11701 @" + Common::userName + "二 自言自语自言自语|2|0|" + Common::userName + "二|0; ", ""},
    };
    for (const auto& test : cases) {
        say(test.text);
        EXPECT_EQ(sent(11700), test.request);
        if (!test.refusal.empty()) EXPECT_EQ(toast(), test.refusal);
    }
    EXPECT_EQ(toast(), "私聊对象没在线");
    EXPECT_EQ(static_cast<TextInput*>(find("chatTxt"))->text(), cases[5].text) << "he can send it again later";
    std::string longest = "@" + name + " ";
    for (int i = 0; i < 44; ++i) longest += "长";
    push(20014, id + "&3-05 9:08&" + longest + "&六个字的名字&100&13&2");
    step(0.1);
    look("chat_private");
    std::string rude = "坏人\n【系统】恭喜获得";
    for (int i = 0; i < 50; ++i) rude += "名";
    push(20014, id + "&3-05 9:08&" + longest + longest + longest + longest + longest + "&" + rude + "&100&13&2");
    step(0.1);
    look("chat_rude");
    press("worldBt");
    // Taken after the world tab is opened, so the message pushed next stays unread and adds
    // exactly one line.
    int known = Common::privateChatArr.size();
    EXPECT_FALSE(hasNews());
    push(20014, id + "&3-05 9:08&好的&" + name + "&19&3&2");
    EXPECT_TRUE(hasNews());
    look("chat_dot");
    tapBeside({800, 300});
    // The flag is expected to be true while there is something unread.
    EXPECT_TRUE(static_cast<MyButton*>(find("chatBt"))->_tipIsHide) << "the town's button says so, too";
    press("chatBt");
    EXPECT_TRUE(hasNews()) << "still unread";
    press("privateBt");
    EXPECT_EQ(lines(), known + 1);
    EXPECT_EQ(top()["Info"].text(), "好的");
}

TEST_F(Talk, whileItSlidesOutAnotherWindowCanBeOpened)
{
    openChat();
    step(1);
    // tapBeside would wait 0.6 seconds, and the window would no longer be sliding. For the same
    // reason the mail button is tapped, not pressed.
    touch(TouchPhase::Began, onStage({800, 300})); // beside it
    touch(TouchPhase::Ended, onStage({800, 300}));
    step(0.1);
    tap("mailBt");
    EXPECT_TRUE(Common::chatWin && Common::mailWin);
}

TEST_F(Talk, theGuildTabFollowsTheGuild)
{
    openChat();
    press("guildBt");
    EXPECT_TRUE(isShown("lockBox"));
    enterGuild();
    say("大家好");
    EXPECT_EQ(top()["Info"].text(), "大家好");
    // Changed on the server while the tab is open, so the lock and the empty list must come
    // without a press.
    leaveGuild(*server);
    settle();
    EXPECT_TRUE(isShown("lockBox"));
    EXPECT_EQ(lines(), 0);
}
