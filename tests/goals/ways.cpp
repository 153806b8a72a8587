#include "city/City.h"
#include "city/Jobs.h"
#include "city/TownTest.h"
#include "kit/Money.h"
#include "server/State.h"
#include "windows/goals/Guide.h"
#include "windows/goals/Story.h"
#include "windows/goods/MoneyTree.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/social/guild/Guild.h"

/// The main tasks, for a player who is short of money.
class Goals : public TownTest
{
protected:
    int task() const { return Common::nowTaskId; }
    /// Taps through a dialogue until it closes. Returns the number of taps.
    int talkThrough()
    {
        int touches = 0;
        for (; Common::storyWin && touches < 30; ++touches) {
            tap(Common::storyWin.window());
            settle();
        }
        return touches;
    }
};

TEST_F(Goals, leadFromTheFirstTalkToTheGate)
{
    enterTown();
    EXPECT_EQ(task(), 51);
    constexpr int kGate = 56; // the first stage
    std::string talked;
    for (int tries = 0; task() < kGate && tries < 12; ++tries) {
        int before = task();
        tap(static_cast<List*>(find("taskList"))->row(0));
        ASSERT_TRUE(wait([&] { return Common::storyWin.isReady() && !Common::storyWin->isWaiting(); })) << before;
        if (before == 51) {
            step(1.5);
            look("talk");
        }
        server->clearRequests();
        EXPECT_GT(talkThrough(), 1);
        for (const Request& sent : server->requests())
            if (sent.code == 10701) talked += sent.text() + "; ";
        ASSERT_TRUE(wait([&] {
            talkThrough(); // on the bridge there are two dialogues
            return city()._myHero && !main->_mask && !Common::storyWin && task() != before;
        })) << "after task "
            << before;
    }
    EXPECT_EQ(talked, "10701 51|4|103; 10701 52|4|105; 10701 54|4|504; 10701 55|4|104; ");

    // Something is too expensive: a window shows ways to get gold, and the player comes back from there.
    int way = 0;
    EXPECT_FALSE(canPay({.gold = 1'000'000'000}, {.onWay = [&](int chosen) { way = chosen; }}));
    settle();
    step(0.5);
    look("ways");
    openGuideWindow(Guide::TIP_TYPE_GEM); // only one such window at a time
    List& ways = *static_cast<List*>(find("list_guideList"));
    ASSERT_EQ(ways.collection()->size(), 4);
    tap(ways.row(2)); // the guild's challenge: not open yet
    EXPECT_TRUE(Common::guideWin);
    tap(static_cast<Container*>(ways.row(0))->child("goBt"));
    settle();
    EXPECT_FALSE(Common::guideWin);
    EXPECT_EQ(way, GuideType::TYPE_10_GOLD_TREE);
    ASSERT_TRUE(Common::moneyTreeWin);
    Common::moneyTreeWin.window()->closeWin();

    push(10099, -11); // somebody else signed in
    step(0.1);
    tap("confirm");
    enterTown();
    EXPECT_EQ(task(), kGate);
}

TEST_F(Goals, aWayOpensItsWindowAboveOneThatLocksTheInterface)
{
    enterTown();
    joinGuild(*server, guilds(*server)[2]);
    settle();
    open([] { openSkillWindow(); });
    open([] { canPay({.gold = 1'000'000'000}); });
    constexpr int kGuildChallenge = 2;
    tap(static_cast<Container*>(static_cast<List*>(find("list_guideList"))->row(kGuildChallenge))->child("goBt"));
    settle();
    EXPECT_TRUE(Common::guildWin);
}

TEST_F(Goals, aDialogueTypesItsLinesAndCanBeHurried)
{
    enterTown();
    auto entry = [](const char* picture, const char* name, const char* info) {
        return Value::record({{"Pic", picture}, {"Name", name}, {"Info", info}});
    };
    openStoryWindow(0, 0, 0,
                    Value::list({entry("201", "云村长", "竹林【妖雾】|第二句"), entry("204", "", "没有名字")}));
    settle();
    auto shown = [&] { return static_cast<Label*>(find("talkText"))->text(); };
    step(0.16);
    EXPECT_NE(shown().find("<font color='#FF0000'>【</font>"), std::string::npos) << shown();
    step(0.2);
    EXPECT_EQ(shown(), "竹林<font color='#FF0000'>【妖雾】</font>");
    EXPECT_TRUE(find("npcNameBg")->visible());
    touch(TouchPhase::Began, onStage({120, 400}), 2); // a thumb rests beside the stick
    tap(Common::storyWin.window());                   // the next line begins
    tap(Common::storyWin.window());                   // and is shown completely
    EXPECT_EQ(shown(), "第二句");
    Screen::instance().forgetTaps();
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        Screen::instance().touch(0, phase, onStage({427, 240}));
    App::instance().frame(0, false); // doesn't wait for what is loaded only now
    EXPECT_FALSE(isShown("npcNameBg")) << "the portrait of the next speaker was ready";
    settle();
    server->clearRequests();
    talkThrough();
    EXPECT_TRUE(server->requests().empty()) << "a story of the street ends no task";
}

TEST_F(Goals, aDialogueWithoutLinesEnds)
{
    enterTown();
    server->reply(10700, Value());
    openStoryWindow(51, 4, 103);
    settle();
    ASSERT_TRUE(Common::storyWin.isReady());
    push(10099, 1); // reconnected, so the street is built again
    EXPECT_FALSE(Common::storyWin);

    ASSERT_TRUE(wait([&] { return Common::cityWin && city()._myHero && !main->_mask; }));
    openStoryWindow(51, 4, 103);
    step(11); // no answer
    EXPECT_FALSE(Common::storyWin);
    EXPECT_EQ(city().jobs->actors.find("citynpc_103")->_talkType, 4) << "he still wants to talk";
}
