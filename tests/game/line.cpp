// Bad connections, and a player who presses again and again until he sees the result.
#include "goods/GoodsTest.h"
#include "kestor/Jobs.h"
#include "native/NativeConfirm.h"
#include "server/Features.h"
#include "server/State.h"
#include "stage/MainRender.h"
#include "windows/goals/Story.h"
#include "windows/goods/Shop.h"
#include "windows/heroes/role/Role.h"
#include "windows/social/Chat.h"
#include "windows/social/Mail.h"
#include "windows/TipBox.h"
#include "wire/ClientSocket.h"

// Lets a tireless player act while the line is bad in one of four ways. A test takes a trouble
// from the list, starts it for the request it is about, and calls persist() until the result
// shows. Delays stay in force until they are set back to 0, so the loops do that at the end of a
// round.
class BadConnection : public GoodsTest
{
protected:
    using Cut = GameServer::Cut;
    // The first two troubles slow or silence the whole server and ignore the code. The other two
    // break the line at the request with this code: "before" means that the server hasn't carried
    // it out, "after" that it has and just the answer is lost. To the player both look the same.
    const std::vector<std::pair<const char*, std::function<void(int)>>> troubles = {
        {"slow", [this](int) { server->delay(400ms); }},
        {"silent", [this](int) { server->fallSilent(20s); }},
        {"cut before", [this](int code) { server->cut(code, Cut::Before); }},
        {"cut after", [this](int code) { server->cut(code, Cut::After); }},
    };

    /// Presses twice a second until the result is seen.
    bool persist(const std::function<void()>& press, const std::function<bool()>& isSeen)
    {
        // At most 120 rounds of half a second, which is one minute. The result is looked for
        // before each press, so there is no press once it can be seen. While the game asks to
        // reconnect, the player confirms instead.
        for (int i = 0; i < 120 && !isSeen(); ++i) {
            if (Common::socketConn->isAlertTip())
                tap("confirm");
            else
                press();
            step(0.5);
            settle();
        }
        // Looks again, because the loop may also have ended with its last round.
        return isSeen();
    }
};

TEST_F(BadConnection, allowsTheLogin)
{
    for (auto& [name, begin] : troubles) {
        SCOPED_TRACE(name);
        askForServers();
        begin(10050);
        EXPECT_TRUE(persist(
            [&] {
                // The button may be gone during later rounds, while the login is under way.
                if (isShown("joingamebutten")) tap("joingamebutten");
            },
            [] { return Common::isLoginFinish; }));
        server->delay(0ms);
        // Back to the start for the next trouble. If the login still counted as finished,
        // persist() would return at once without a press.
        main->jobs->session.switchAcount();
        settle();
        step(1);
    }
}

TEST_F(BadConnection, neverMakesThePlayerPayTwice)
{
    enterTown();
    // One greeting for each trouble, so that lines left from earlier rounds aren't counted for the
    // present one.
    constexpr const char* kWords[] = {"早上好", "中午好", "下午好", "晚上好"};
    int trouble = 0;
    bool isTyped = false;
    // The sum of both currencies, as the deeds may cost either. purse() adds up the same two on
    // the server.
    auto seen = [] { return Common::money + int(Common::gameMoney); };
    auto purse = [&] { return server->player["Money"].toInt() + server->player["GameMoney"].toInt(); };
    const struct {
        const char* name;
        int code;
        std::function<void()> press;
        std::function<int()> seen, kept; ///< what the player sees of it, and what the server has stored
    } deeds[] = {
        {"talk", 10701,
         [&] {
             // An open story takes the tap; otherwise the first task is tapped to open one. The
             // list may not have its rows yet.
             if (Common::storyWin) return tap(Common::storyWin.window());
             if (List& tasks = list("taskList"); tasks.collection() && tasks.collection()->size()) tap(tasks.row(0));
         },
         [] { return Common::nowTaskId; }, [&] { return mainTask(*server); }},
        {"purchase", 10803,
         [&] {
             if (!Common::equipShopWin) openEquipShopWindow(), settle();
             // The first press picks an item, and later ones buy it. The row follows the number of
             // the trouble, so each round buys from another place on the shelf.
             if (isShown("buyItemBt")) return tap("buyItemBt");
             List& shelf = list("shopList");
             if (shelf.collection() && shelf.collection()->size()) tap(shelf.row(trouble));
         },
         seen, purse},
        {"upgrade", 10113,
         [&] {
             if (!Common::roleWin) openRoleWindow(1 + trouble), settle(); // another hero each time
             if (isShown("btn_strengthenBt"))
                 tap("btn_strengthenBt");
             else if (isShown("btn_goStrengthenBt"))
                 tap("btn_goStrengthenBt");
         },
         seen, purse},
        {"chat", 11701,
         [&] {
             if (!Common::chatWin) openChatWindow(), settle(), step(0.6);
             auto* words = static_cast<TextInput*>(find("chatTxt"));
             // Typed once for each trouble. Typing again on later presses would send the same
             // words as a new message, and the count would rise for a reason other than a repeated
             // request.
             if (!std::exchange(isTyped, true)) words->setText(kWords[trouble]);
             // An empty field means that the words are already on their way, so there is nothing
             // to press.
             if (!words->text().empty()) tap("chatBt");
         },
         [&] {
             int count = 0;
             if (Common::chatWin && list("chatList").collection())
                 for (const Value& line : list("chatList").collection()->list())
                     count += line["Info"] == kWords[trouble];
             return count;
         },
         [&] {
             int count = 0;
             for (const Value& line : featureState(*server, "Talk")["world"])
                 count += line.text().find(kWords[trouble]) != std::string::npos;
             return count;
         }},
    };
    for (auto& [name, begin] : troubles) {
        for (auto& deed : deeds) {
            SCOPED_TRACE(std::string(name) + ", " + deed.name);
            main->closeAllWinodws();
            reachTask(*server, 51); // the first talk again
            // The server has gone back to an earlier task; these two messages bring the client to
            // the same state before `before` is read.
            push(10604, taskList(*server));
            push(10602, taskMarks(*server));
            step(0.6);
            int before = deed.seen();
            // timesAsked() below has to count this deed alone.
            server->clearRequests();
            if (deed.code == 10701) // he has to be listening already
                persist(deed.press, [] { return Common::storyWin.isReady() && !Common::storyWin->isWaiting(); });
            begin(deed.code);
            EXPECT_TRUE(persist(deed.press, [&] { return deed.seen() != before; }));
            step(1);
            settle();
            if (deed.code != 10701) EXPECT_EQ(timesAsked(deed.code), 1); // the end of a talk may be sent several times
            // Being asked once isn't enough: what the player sees must also match what the server
            // has stored.
            EXPECT_EQ(deed.seen(), deed.kept());
            EXPECT_TRUE(Common::cityWin && !Common::loginWin) << "no new login is needed";
            server->delay(0ms);
        }
        // The next trouble has other words to type. Chat is the last deed of a round, so nothing
        // else needs the flag before this.
        isTyped = false;
        ++trouble;
    }
}

/// He may have it already, or it may cost something else.
TEST_F(BadConnection, sellsNothingBeforeAWindowHasToldWhatItIsAbout)
{
    server->player.set("VipLv", 6);
    enterTown();
    joinGuild(*server, guilds(*server)[2], 2);
    settle();
    const struct {
        const char* layout;
        int argument;
        bool isLate; ///< the window itself; otherwise only what the first press opens
        std::vector<const char*> presses;
        int code;
    } cases[] = {
        {"Magic", 0, true, {"img_nounlock1", "enterBt1"}, 13402}, // it is active
        {"Magic", 0, true, {"btn_upMagicBt"}, 13401},
        {"Pet", 0, true, {"list_petHeadList", "enterBt1"}, 13700},
        {"Guild3", 0, true, {"captainPlace", "selectRole2"}, 13604},
        {"Card", 0, false, {"takeCardBt", "refreshBt"}, 11805},
        {"Skill", 1, false, {"skill_120", "skillLvBreak"}, 11101},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.presses.back());
        server->clearRequests();
        // The first delay makes the window's own data late, the second makes late what the presses
        // ask for. Without isLate the window is complete before the first press.
        if (row.isLate) server->delay(4s);
        open([&] { openWindow(row.layout, {row.argument}); });
        server->delay(4s);
        for (const char* control : row.presses) {
            // A name may stand for a list, and then its first row is tapped. A control that isn't
            // shown is skipped, because hiding a button is a valid way to sell nothing.
            auto* rows = isShown(control) ? dynamic_cast<List*>(find(control)) : nullptr;
            if (isShown(control)) tap(rows ? rows->row(0) : find(control));
            // Two presses take 0.8 seconds, well within the delay of 4, so they happen before the
            // data arrives.
            step(0.4);
        }
        EXPECT_FALSE(Common::tipBoxWin);
        // Long enough for the late answers. A press remembered until then would send its request
        // now.
        step(5);
        EXPECT_EQ(timesAsked(row.code), 0);
        server->delay(0ms);
        main->closeAllWinodws();
        step(1);
        settle();
    }
}

/// The price of skill points has come, but not what the chosen skill needs.
TEST_F(BadConnection, showsAPriceAlsoIfAnotherAnswerIsLate)
{
    server->player.set("VipLv", 6);
    enterTown();
    // An empty reply means no answer: this is the request whose absence must not hold back the
    // price.
    server->reply(11105, {});
    open([] { openWindow("Skill", {1}); });
    tap("skill_120");
    step(0.4);
    tap("skillPointAdd");
    settle();
    EXPECT_TRUE(Common::tipBoxWin);
}

TEST_F(BadConnection, doesntLoseTheGoodsOfMails)
{
    constexpr int kPotion = 28;
    enterTown();
    for (Cut cut : {Cut::Before, Cut::After}) {
        featureState(*server, "Mail").clear();
        // Counted anew in each round, since the first one leaves ten more potions.
        int potions = owned(*server, kPotion);
        for (const char* title : {"一", "二"})
            sendMail(*server,
                     Value::record({{"Title", title},
                                    {"Goods", Value::list({Value::record({{"goods", kPotion}, {"Num", 5}})})}}));
        openMailWindow();
        settle();
        step(0.5);
        // The cut hits the first attempt to take goods. The two mails hold five potions each, so
        // exactly ten more shows that none was lost and none given twice.
        server->cut(12502, cut);
        auto take = [&] {
            if (isShown("pickGoodsBt")) tap("pickGoodsBt");
        };
        EXPECT_TRUE(persist(take, [&] { return featureState(*server, "Mail").empty(); }));
        EXPECT_FALSE(Common::mailWin) << "the last one closes it";
        EXPECT_EQ(owned(*server, kPotion), potions + 10);
        step(3);
        push(10602, Value::list()); // any message now shows that the server has received everything before
    }
}

/// The fight stands still while the game asks to reconnect, and one missing answer isn't taken for a lost connection.
TEST_F(BadConnection, pausesAFightButDoesntEndIt)
{
    enterTown();
    enterStage();
    // Place and health of all fighters in one string: if it stays equal, nobody has moved or been
    // hurt.
    auto fighters = [&] {
        std::string all;
        for (const HeroClip* army : battle()._allArmyArr) all += fmt::format("{}:{} ", army->_centerX(), army->nowHp());
        return all;
    };
    int ticks = 0;
    every(Common::battleWin.window(), 100ms, [&] { ++ticks; });
    server->drop();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    // Taken only now, because the fight may go on until the game asks to reconnect.
    std::string before = fighters();
    int ticked = ticks;
    main->root()->starTimeDown(2, 2, 2);
    // A running timer would tick about thirty times in these 3 seconds.
    step(3);
    EXPECT_EQ(fighters(), before);
    EXPECT_EQ(ticks, ticked) << "timers stand still, too";
    EXPECT_EQ(Common::superRaidStar, 3) << "and no star of an elite stage is lost";
    main->root()->clearStarTime();
    tap("confirm");
    EXPECT_TRUE(wait([&] { return fighters() != before; }));

    // With an attack of 1 the foes can hardly beat the team during the long wait below.
    for (HeroClip* foe : battle()._enemyArmyArr) foe->_atk = foe->_mAtk = 1;
    server->clearRequests();
    server->fallSilent(20s);
    // This request falls into the 20 seconds of silence. The 21 seconds after it cover the whole
    // silence, and 10099, which the game sends when it reconnects, must not appear.
    askOnce(Common::battleWin.window(), nullptr, 10256, {1, 1});
    step(21);
    settle();
    EXPECT_EQ(timesAsked(10099), 0);
    EXPECT_TRUE(inFight());
}
