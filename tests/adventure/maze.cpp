// A maze: who gets in, what a step costs, what happens on the way.
#include "AdventureTest.h"
#include "platform/base/Log.h"
#include "wire/ClientSocket.h"

#include "server/Features.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/goals/Guide.h"

// Fixture for the maze tests. Some of them put a state into the server and let it play by its own
// rules. Others silence it with an empty reply and push the answers by hand, which gives them
// control over the order in which steps and answers meet.
class MazeWalk : public AdventureTest
{
protected:
    void openMaze()
    {
        openMazeWindow();
        settle();
        step(0.5);
    }
    // Mazes are numbered from 1, as in the requests, but the rows of the list from 0.
    void choose(int number)
    {
        tap(static_cast<PageList*>(find("mazePicList"))->list()->row(number - 1));
        step(0.2);
    }
    /// The number of digits that show the remaining steps.
    int steps() { return static_cast<QuadBatch*>(find("countNum"))->pictureCount(); }
    // The answer to entering a maze, also usable as the server's stored state. It always has one
    // event, on field 12, and its type 1 is a fight; tests that need something else there
    // overwrite the type.
    Value board(int steps, int position)
    {
        return Value::record({{"NowPosi", position},
                              {"StepNum", steps},
                              {"PosiList", Value::list({Value::record({{"Position", 12}, {"EventType", 1}})})},
                              {"PastList", Value::list({position})}});
    }
};

TEST_F(MazeWalk, onlyOneMazeCanBeEnteredAtATime)
{
    enterTown();
    // Maze 1 can be entered when nothing is underway, maze 2 not before maze 1 was reached. A maze
    // that is underway blocks the others, and it needs no choice to be entered again, as the last
    // case shows.
    const struct {
        int underway, reached, chosen;
        const char* asked;
    } cases[] = {{0, 0, 0, ""}, {0, 0, 1, "12901 1; "}, {0, 0, 2, ""}, {2, 1, 1, ""}, {1, 0, 0, "12901 1; "}};
    // The refusal keeps each case at the list, so that the button can be checked afterwards.
    server->reply(12901, -3);
    for (const auto& test : cases) {
        server->reply(12900, Value::record({{"NowOrderNum", test.underway}, {"MaxOrderNum", test.reached}}));
        openMaze();
        if (test.chosen) choose(test.chosen);
        EXPECT_EQ(text("mazeInfo") == "请先选一座迷宫。", !test.chosen && !test.underway);
        server->clearRequests();
        press("enterMazeBt");
        EXPECT_EQ(asked(129), test.asked);
        EXPECT_TRUE(find("enterMazeBt")) << "refused, it can be pressed again";
        main->closeAllWinodws();
    }
}

TEST_F(MazeWalk, eachStepIsSentAndAJumpGivesAStepBack)
{
    enterTown();
    for (int code : {12901, 12902, 12909}) server->reply(code, Value());
    openMaze();
    choose(1);
    server->clearRequests();
    // The second press comes while the first is unanswered and must not send another request.
    for (int i = 0; i < 2; ++i) press("enterMazeBt");
    push(12901, board(10, 3));
    step(1);
    EXPECT_EQ(asked(129), "12901 1; 12902 3; ");
    EXPECT_EQ(steps(), 2);
    EXPECT_ANY_THROW(find("arrowUp")) << "beyond the board";
    EXPECT_TRUE(find("arrowLeft"));

    server->clearRequests();
    // The touch begins on the arrow and ends far away from it, so it must not count as a press.
    touch(TouchPhase::Began, find("arrowDown")->toScreen({20, 20}));
    touch(TouchPhase::Ended, onStage({5, 5}));
    EXPECT_EQ(steps(), 2) << "a finger that slides off takes no step";
    press("arrowDown"); // sent before the server tells where the last step has led
    EXPECT_EQ(steps(), 1);
    // This answers field 3, not the step down. The player is moved to 45 and the step taken too
    // early is given back: the counter goes from 10 to 9 and back to 10, which shows as two
    // digits, one, and two again.
    push(12902, 45);
    step(1);
    EXPECT_EQ(asked(129), "12902 45; ");
    EXPECT_EQ(steps(), 2);
    EXPECT_EQ(find("event12")->alpha(), 1) << "an event that wasn't reached shows again";
    EXPECT_ANY_THROW(find("arrowRight"));
    look("maze_jumped");

    press("arrowLeft");
    step(1);
    press("buyTimeBt");
    // The purchase costs 100. With 99 nothing may be sent and the guide window opens instead.
    Common::money = 99;
    server->clearRequests();
    press("buyTiemsBt");
    EXPECT_EQ(asked(129), "");
    EXPECT_TRUE(Common::guideWin);
    Common::guideWin.window()->closeWin();
    Common::money = 100;
    press("buyTimeBt");
    press("buyTiemsBt");
    EXPECT_EQ(asked(129), "12909; ");
    press("arrowUp"); // the server answers before it receives this step
    // The server counted 100 without the step up. The client has to subtract it and show 99, thus
    // two digits and not three.
    push(12909, 100);
    EXPECT_EQ(steps(), 2);
}

TEST_F(MazeWalk, aTunnelReportedLateCostsNoExtraStep)
{
    enterTown();
    constexpr int kTunnel = 5;
    Value start = board(11, 11);
    start["PosiList"][0].set("EventType", kTunnel);
    // The state is stored in the server instead of being pushed, so that its own count can be
    // compared with the client's at the end.
    featureState(*server, "Maze").merge(start);
    featureState(*server, "Maze").set("Id", 1);
    today(*server).set("Maze", true);
    openMaze();
    press("enterMazeBt");
    step(2);
    // Longer than the one second between the two taps, so the second step is taken before the
    // tunnel is known. The counter falls from 11 to 9, but the server charges only the step into
    // the tunnel, and the client has to return to 10.
    server->delay(2s);
    for (int i = 0; i < 2; ++i) { // into the tunnel, and on before the client knows of it
        tap("arrowRight");
        step(1);
    }
    EXPECT_EQ(steps(), 1);
    for (int i = 0; i < 8; ++i) {
        settle();
        step(1);
    }
    EXPECT_EQ(featureState(*server, "Maze")["StepNum"].toInt(), 10);
    EXPECT_EQ(steps(), 2) << "ten, as on the server";
}

TEST_F(MazeWalk, aTunnelCostsItsStepIfOnlyItsEndIsAnswered)
{
    enterTown();
    for (int code : {12901, 12902, 12909}) server->reply(code, Value());
    Value start = board(11, 10);
    start["PosiList"][0].set("EventType", 5);
    openMaze();
    choose(1);
    press("enterMazeBt");
    push(12901, start);
    step(1);
    push(12902, 10);
    // In each round the purchase is answered before the step that followed it. First 11 minus the
    // new step gives 10, then 10 minus the next gives 9. The answer 33 to the step onto field 12
    // is the far end of the tunnel; it moves the player but must not give that step back.
    for (int answer : {11, 33}) {
        for (const char* button : {"buyTimeBt", "buyTiemsBt", "arrowRight"}) press(button);
        step(1);
        push(12909, answer == 11 ? 11 : 10); // without this step
        push(12902, answer);
        step(1);
    }
    EXPECT_EQ(steps(), 1) << "nine of eleven";
}

TEST_F(MazeWalk, aTunnelLeadsBackAlthoughNoStepIsAnswered)
{
    enterTown();
    for (int code : {12901, 12902}) server->reply(code, Value());
    openMaze();
    choose(1);
    press("enterMazeBt");
    push(12901, board(20, 10));
    step(1);
    for (int i = 0; i < 3; ++i) {
        press("arrowRight");
        step(1);
    }
    server->clearRequests();
    // The player has walked on to the right with none of his steps answered. Each pushed field
    // must still become his position and be reported to the server, even when it lies behind him.
    for (int end : {12, 11}) {
        push(12902, end);
        step(1);
    }
    EXPECT_EQ(asked(129), "12902 12; 12902 11; ");
}

TEST_F(MazeWalk, allGiftsCanBeSeen)
{
    enterTown();
    server->reply(12901, board(11, 11));
    openMaze();
    choose(1);
    press("enterMazeBt");
    Value gifts = Value::list();
    for (int id = 1; id <= 5; ++id) gifts.push(Value::record({{"Id", id}}));
    push(12906, gifts);
    step(2);
    look("maze_five_gifts");
    // The first and the last card are enough, since the others lie between them.
    for (int id : {1, 5}) {
        auto* card = static_cast<Container*>(find("gift" + std::to_string(id)));
        EXPECT_GE(card->x(), 0);
        EXPECT_LE(card->x() + card->width(), Common::screenWidth);
    }
}

TEST_F(MazeWalk, stepsThatComeAtMidnightAreNotPaidFor)
{
    enterTown();
    int crystals = Common::money;
    // Once with no steps left and once with three, where the player also tries to buy some after
    // the day has changed.
    for (int left : {0, 3}) {
        today(*server).set("Maze", true);
        featureState(*server, "Maze").merge(board(left, 11));
        featureState(*server, "Maze").set("Id", 1);
        openMaze();
        press("enterMazeBt");
        step(1);
        // The clock counts in milliseconds, so this is a full day.
        Clock::step(24 * 3600e3);
        step(3); // after a stall touches are ignored for a moment
        settle();
        step(1);
        if (left) {
            // The new day has already refilled the steps to 20. The purchase must therefore
            // neither cost anything nor add to them.
            press("buyTimeBt");
            press("buyTiemsBt");
        }
        EXPECT_EQ(steps(), 2) << "twenty";
        EXPECT_EQ(featureState(*server, "Maze")["StepNum"].toInt(), 20);
        EXPECT_EQ(Common::money, crystals);
        main->closeAllWinodws();
    }
}

TEST_F(MazeWalk, aBattleLeadsBackToTheBoard)
{
    enterTown();
    featureState(*server, "Maze").merge(board(20, 11));
    featureState(*server, "Maze").set("Id", 1);
    openMaze();
    server->clearRequests();
    press("enterMazeBt");
    step(1);
    press("arrowRight");
    fightToTheEnd();
    ASSERT_TRUE(wait([&] { return Common::mazeWin.isReady(); }));
    step(1.5);
    look("maze_after_battle");
    // After the fight the maze is entered again and field 12 is reported a second time. That must
    // not start its fight again, nor cost a step: 20 minus the one step makes 19.
    EXPECT_EQ(asked(129), "12901 1; 12902 11; 12902 12; 12901 1; 12902 12; ") << "and no second battle";
    EXPECT_EQ(featureState(*server, "Maze")["StepNum"].toInt(), 19);
}

TEST_F(MazeWalk, aLostConnectionOrAnUntakenGiftDoesntEndTheMaze)
{
    enterTown();
    server->reply(12900, Value()); // no answer, then the connection is lost
    openMazeWindow();
    settle();
    server->drop();
    settle();
    step(0.1);
    // Has to be set before the confirmation, because the maze list is requested again as soon as
    // the line is back.
    server->reply(12900, Value::record({{"MaxOrderNum", 0}}));
    tap("confirm");
    settle();
    step(0.5);

    // No steps are left and the player stands on the last field, so entering the maze must lead
    // straight to its gifts.
    featureState(*server, "Maze").merge(board(0, 45)); // he has been in this maze before
    featureState(*server, "Maze").set("Id", 1);
    choose(1);
    press("enterMazeBt");
    step(2);
    settle();
    step(2);
    EXPECT_TRUE(find("roomGiftBox"));
    look("maze_gift_again");

    // Looks up the card at each call, since an earlier pointer may refer to a card that has been
    // replaced.
    auto take = [this] { // the server may have sent the gifts again
        auto* gift = static_cast<Container*>(static_cast<Container*>(find("roomGiftBox"))->child("gift1"));
        tap(gift->child("takeBt"));
    };
    int before = owned(*server, 41);
    // The first cut loses the request itself, the second only the answer, after the server has
    // handed out the gift. The third attempt must then report success without adding the 10 goods
    // again.
    for (auto cut : {GameServer::Cut::Before, GameServer::Cut::After}) {
        server->cut(12908, cut);
        take();
        ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
        step(0.1);
        press("confirm");
        step(1);
    }
    EXPECT_ANY_THROW(find("enterMazeBt")) << "the gift has to be shown first";
    std::string log;
    // The message is read from the log. The sink refers to the local string and must be removed
    // before the test ends.
    setLogSink([&](const std::string& line) { log += line; });
    take();
    step(1); // all gifts are offered again, so the other cards leave first
    settle();
    setLogSink({});
    EXPECT_NE(log.find("领取成功"), std::string::npos) << log;
    EXPECT_EQ(owned(*server, 41), before + 10) << "once";
}

TEST_F(MazeWalk, leavesNobodyInTheDarkIfTheServerDoesntAnswer)
{
    enterTown();
    for (bool isBack : {false, true}) { // from a fight in the maze
        // Coming from a fight, the window enters the maze at once and waits for 12901; otherwise
        // it waits for the list, 12900. In both cases it has to close by itself when nothing
        // comes.
        server->reply(isBack ? 12901 : 12900, Value());
        Common::isBackCityOpenMaze = isBack;
        if (isBack) Common::mazeTollgate = Value::record({{"Id", 1}});
        openMazeWindow();
        EXPECT_TRUE(wait([] { return !Common::mazeWin; }));
    }
}

TEST_F(MazeWalk, waitsUntilADeadLineHasBeenReplaced)
{
    enterTown();
    // The request never reaches the server, so the window must ask again over the new connection.
    // It also has to stay open during the three seconds in which the message is read.
    server->cut(12900, GameServer::Cut::Before);
    openMazeWindow();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    step(3); // the player reads that
    tap("confirm");
    EXPECT_TRUE(wait([&] { return isShown("enterMazeBt"); }));
}

TEST_F(MazeWalk, theFirstPrizeIsFree)
{
    enterTown();
    server->reply(12901, board(10, 2));
    server->reply(12902, Value());
    openMaze();
    choose(1);
    press("enterMazeBt");
    Value prizes = Value::list();
    // The prices are 0, 50 and 100. After the free first draw the window must show the second
    // price, 50.
    for (int id = 1; id <= 3; ++id)
        prizes.push(Value::record(
            {{"Id", id}, {"Pic", "material_1"}, {"Name", "奖品"}, {"Num", id}, {"NeedMoney", id * 50 - 50}}));
    push(12904, prizes);
    step(3);
    auto card = [&](int number) {
        return static_cast<Container*>(find("secretBox"))->child("prize" + std::to_string(number));
    };
    // The window can't be closed before the free prize has been taken.
    EXPECT_ANY_THROW(find("closeBt1"));
    server->clearRequests();
    server->reply(12907, 2);
    tap(card(1));
    step(1);
    EXPECT_EQ(text("giftCostMoney"), "50");
    Common::money = 49;
    tap(card(3));
    ASSERT_TRUE(Common::guideWin) << "too expensive";
    Common::guideWin.window()->closeWin();
    Common::money = 100;
    tap(card(3));
    EXPECT_EQ(asked(129), "12907; ") << "nothing more until it is closed";
    look("maze_prize");
    press("closeBt1");

    push(12906, prizes);
    step(1.5);
    server->clearRequests();
    // The same list serves as gifts: the first is free, the second costs 50. With 49 only the
    // first can be taken, and the double tap on it must send a single request.
    auto gift = [&](int number) {
        return static_cast<Container*>(
            static_cast<Container*>(find("roomGiftBox"))->child("gift" + std::to_string(number)));
    };
    Common::money = 49;
    tap(gift(2)->child("takeBt")); // costs 50
    ASSERT_TRUE(Common::guideWin) << "too expensive";
    Common::guideWin.window()->closeWin();
    tap(gift(1)->child("takeBt"));
    tap(gift(1)->child("takeBt"));
    step(1);
    EXPECT_EQ(asked(129), "12908 1; ");
    look("maze_gift");
    press("backBt");
    EXPECT_FALSE(Common::mazeWin);
}
