// The windows that the controller opens, and the messages that they get.
#include "game/ControllerTest.h"
#include "kestor/Jobs.h"
#include "kit/BaseUI.h"
#include "platform/base/Log.h"
#include "windows/bonus/Pet.h"
#include "windows/goals/Guide.h"
#include "windows/goods/Alchemy.h"
#include "windows/goods/Bag.h"
#include "windows/goods/Fashionshop.h"
#include "windows/goods/Shop.h"
#include "windows/goods/Vip.h"
#include "windows/goods/VipUpGrade.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/Team.h"
#include "windows/TipBox.h"

#include <fmt/format.h>

/// A window with a shipped layout that writes down what happens to it.
struct Probe : BaseUI {
    Probe(const char* layout, std::string& log) : BaseUI(layout, false), log(log) {}
    void refreshData() override { log += className() + " "; }
    // Only a visible window is noted, so closing everything shows which ones were really open.
    void closeWin() override
    {
        if (visible()) log += "-" + className() + " ";
        BaseUI::closeWin();
    }
    // Borrowed from the test, and the makers in probe() hold it too, so the string has to outlive
    // every probe that may still be made or closed.
    std::string& log;
};

/// Replaces the built windows by probes.
static void probe(std::initializer_list<const char*> layouts, std::string& log)
{
    // Constructing the WindowMaker is what registers the new maker for the layout. It writes the
    // arguments down before the window exists, so "Bag(3) " shows what the controller passed on.
    for (const char* layout : layouts)
        WindowMaker(layout, [layout, &log](const Value& arguments) {
            log += fmt::format("{}({}) ", layout, arguments.toText());
            return make<Probe>(layout, log);
        });
}

TEST_F(ControllerTest, opensEachWindowOnceAndHonoursTheLock)
{
    std::string log;
    enterGame();
    probe({"Role", "Bag", "EquipShop", "Team", "Vip", "First", "Pet", "MoneyTree", "Alchemy", "VipUpGrade",
           "Fashionshop"},
          log);
    // The cases depend on their order, because windows and the lock stay as the case before left
    // them. Bag takes the lock, which refuses Role and Cook until everything is closed; then the
    // same openRoleWindow(2) succeeds. Closing follows an order of its own and not that of
    // opening: Team was first to open and is third to close.
    struct {
        const char* name;
        std::function<void()> open;
        const char* opened;
    } cases[] = {
        {"no lock", [&] { openTeamWindow(); }, "Team() "},
        {"open already", [&] { openTeamWindow(); }, ""},
        {"takes the lock", [&] { openBagWindow(3); }, "Bag(3) "},
        {"locked", [&] { openRoleWindow(2); }, ""},
        {"locked too", [&] { openCookWindow(); }, ""},
        {"never asks for the lock", [&] { openEquipShopWindow(); }, "EquipShop(0) "},
        {"without VIP", [&] { openVipWindow(); }, "First() "},
        {"all the same", [&] { openVipWindow(false); }, "Vip() "},
        {"not unlocked", [&] { openPetWindow(); }, ""},
        {"outfits", [&] { openFashionShopWindow(); }, "Fashionshop() "},
        {"stays", [&] { openVipUpGradeWindow(1, 2); }, "VipUpGrade(1,2) "},
        {"all close in their order",
         [&] {
             Common::newGuideSortId = 21;
             main->closeAllWinodws();
         },
         "-Bag -EquipShop -Team -Vip -First "},
        {"unlocked", [&] { openRoleWindow(2); }, "Role(2,0,0) "},
    };
    // Level 0 makes openVipWindow() show First instead, and the empty buttonList keeps Pet locked.
    Common::vipLv = 0;
    Common::buttonList = Value::list();
    main->closeAllWinodws();
    for (const auto& [name, open, opened] : cases) {
        log.clear();
        open();
        EXPECT_EQ(log, opened) << name;
    }
}

TEST_F(ControllerTest, reactsToEachValueThatTheServerChanges)
{
    std::string log;
    enterGame();
    main->closeAllWinodws();
    probe({"VipUpGrade"}, log);
    openVipUpGradeWindow(0, 0);
    settle();
    auto balances = listen(main, Kestor::BALANCES, main, [&] { log += "balances "; });
    // Drops what opening the window has written, so that only the effects of the message remain.
    log.clear();

    // One notice for each of the two balances, none for cityWin, and an unknown name must not stop
    // the values after it.
    push(20000, Value::record({{"money", 12}, {"noSuchValue", 1}, {"cityWin", 1}, {"gameMoney", 34}}));
    EXPECT_EQ(log, "balances balances ");
    balances->remove();
    EXPECT_EQ(Common::money + Common::gameMoney, 46);
    // Closed, so that the next rise in level can open it anew.
    Common::vipUpGradeWin.window()->closeWin();

    log.clear();
    // Sent without waiting, so both levels arrive close together. The window for 3 to 5 is still
    // open when 6 comes, and no second one may open over it.
    server->push(20000, Value::record({{"vipLv", 5}}));
    push(20000, Value::record({{"vipLv", 6}}));
    EXPECT_TRUE(log.starts_with("VipUpGrade(3,5) ")) << log;
    EXPECT_EQ(log.find("(5,6)"), log.npos) << "one at a time";
    EXPECT_TRUE(Common::vipIsOpenStrengthenTen);

    struct {
        const char* name;
        Value value;
        double* stored;
        double expected;
    } hundredths[] = {{"forceCrit", 150, &Common::forceCrit, 1.5},
                      {"forceCrit", 0, &Common::forceCrit, 2},
                      {"forceSuckHp", 5, &Common::forceSuckHp, 0.05}};
    for (const auto& [name, value, stored, expected] : hundredths) {
        push(20000, Value::record({{name, value}}));
        EXPECT_DOUBLE_EQ(*stored, expected) << name;
    }
    push(20000, Value::record({{"nowPH", 100}, {"maxPH", 110}}));
    EXPECT_EQ(Common::allReplyTime, 3600);
}

TEST_F(ControllerTest, asksOneQuestionAtATime)
{
    enterGame();
    main->jobs->scenes.removeWinMovie();
    std::string log;
    // Clears the log first, so each check below sees only the answers to its own question.
    auto ask = [&](bool isAllowClose = true, int state = 1) {
        log.clear();
        main->openTipBox(
            "是否花费<font color='#F600FF'>50晶石</font>购买体力?", [&] { log += "yes "; }, [&] { log += "no "; },
            isAllowClose, true, state);
        settle();
    };
    auto tapOutside = [&] {
        step(0.3); // a question that has just appeared ignores touches
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) touch(phase, {5, 5});
    };
    ask();
    look("question");
    // Ignored while the first question is open. If it took over, the tap below would write "second
    // " instead of "yes ".
    main->openTipBox("?", [&] { log += "second "; });
    tap("enterBt1");
    EXPECT_EQ(log, "yes ");
    ask();
    tap("closeBt");
    EXPECT_EQ(log, "no ");
    // In this state the box offers renewBt, which gives the same answer as closing by the button.
    ask(true, 3);
    tap("renewBt");
    EXPECT_EQ(log, "no ");
    ask();
    // A touch outside closes the box without any answer, unlike closeBt, which calls the second
    // function. Without isAllowClose it does nothing.
    tapOutside();
    EXPECT_EQ(log, "");
    EXPECT_FALSE(Common::tipBoxWin);
    ask(false);
    tapOutside();
    EXPECT_TRUE(Common::tipBoxWin);
}

TEST_F(ControllerTest, quickTapsAnswerNoQuestion)
{
    enterGame();
    main->jobs->scenes.removeWinMovie();
    bool hasPaid = false;
    auto ask = [&] {
        main->openTipBox("是否花费50晶石购买体力?", [&] { hasPaid = true; });
        settle();
    };
    // Taps the same spot at the given interval until the question is answered and returns the
    // seconds that took. After 5 seconds it gives up, so a question that never accepts fails the
    // check instead of hanging the test.
    auto paysIn = [&](double apart) {
        double since = Clock::real();
        for (hasPaid = false; !hasPaid && Clock::real() - since < 5000; tapAgain()) step(apart);
        return (Clock::real() - since) / 1000;
    };
    ask();
    tap("enterBt1");
    // The new question appears where the finger has just tapped, so taps meant for the old one may
    // hit its button.
    ask();
    // At 0.3 seconds apart the taps are ignored at first and accepted after about 2 seconds. At
    // 0.8 the very first one counts.
    EXPECT_NEAR(paysIn(0.3), 2, 0.4) << "taps that go on for long count";
    ask();
    EXPECT_NEAR(paysIn(0.8), 0.8, 0.1) << "a tap after a pause counts";
    ask();
    tap("closeBt"); // elsewhere, without waiting
    EXPECT_FALSE(Common::tipBoxWin);
}

/// An update with all layouts, two of which have faults.
TEST_F(ControllerTest, windowsOpenWithTheLayoutsOfAnUpdateUnlessTheseHaveFaults)
{
    const std::string shipped = kPackage + "/xml/ui";
    std::filesystem::create_directories(Files::overridePath("xml"));
    std::filesystem::copy(shipped, Files::overridePath("xml/ui"));
    // Changes only the copy in the update's folder; the shipped layout stays whole as the one to
    // fall back on.
    auto spoil = [&](const std::string& layout, const char* old, const char* fresh) {
        Bytes text = *Files::load(shipped + "/" + layout);
        Files::save(Files::overridePath("xml/ui/" + layout), replaceAll(text, old, fresh));
    };
    spoil("Team.xml", "name=\"closeBt\"", "");
    spoil("Force.xml", "arg=\"2\"", "arg=\"230\"");
    std::string refused;
    // Has to be set before the game starts and reads layouts. It keeps just the file name from the
    // last slash on, which is why the names follow each other as "/Force.xml/Team.xml".
    setLogSink([&](const std::string& line) {
        if (line.starts_with("damaged")) refused += line.substr(line.rfind('/'));
    });
    enterGame();
    for (const WindowRow& row : windowRows()) {
        if (!row.closeOrder) continue;
        // The guide is opened with a text that names its tip, the others with a number.
        openWindow(row.layout, {row.slot == &Common::guideWin ? Value("tipTypeGem") : Value(1)});
        settle();
        // Holds for Team and Force too: a refused layout must still leave a window that opens.
        EXPECT_TRUE(row.slot->isReady()) << row.layout;
        main->closeAllWinodws();
    }
    // The sink refers to the local string, so it has to go before the test ends.
    setLogSink({});
    EXPECT_EQ(refused, "/Force.xml/Team.xml");
}

/// A window may get answers requested by the window before it, and pushed messages, before its own answers.
TEST_F(ControllerTest, windowsSurviveMessagesBeforeTheirOwnData)
{
    enterGame();
    // All requests in this range get an empty answer, so what a window shows can come only from
    // the messages pushed below.
    for (int code = 10100; code < 19000; ++code) server->reply(code, Value());
    for (const WindowRow& row : windowRows())
        for (const Value& body : {Value(5), Value::list(), Value::record({{"Id", 1}})}) {
            if (!row.closeOrder || !row.codes.first) continue;
            openWindow(row.layout, {1});
            settle();
            // The last code belongs to the window as well, hence <=. All messages are sent before
            // settle(), so they arrive in one go.
            for (int code = row.codes.first; code <= row.codes.last; ++code) server->push(code, body);
            settle();
            main->closeAllWinodws();
        }
}
