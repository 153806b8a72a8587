// A stroll through streets, fights and windows in any order, on a bad connection. Every fight ends, afterwards the
// player can walk, and after signing in again he sees the same. STROLLS=500 takes that many; a failure prints what was
// done.
#include "battle/FightTest.h"
#include "battle/report/TeamBattleReport.h"
#include "Chance.h"
#include "city/Jobs.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "native/NativeConfirm.h"
#include "platform/time/Loop.h"
#include "server/Features.h"
#include "windows/adventure/ChapterTaskTip.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Story.h"
#include "windows/TipBox.h"
#include "wire/ClientSocket.h"

#include <future>

/// Values that depend on time, on the last fight, or on what the player looked at.
static const std::set<std::string_view> kPassing = {
    "allReplyTime", "nextReplyTime", "strPHTime",      "hasOnlineTime", "currentOnline", "strengthenTimer",
    "nowPH",        "nowSp",         "batterSp",       "nowTowLayer",   "maxTowLayer",   "cityDir",
    "nowEnemyMapX", "expRaidExpNum", "currRaidRoleId", "showArenaUiId", "isFirstMove",   "isNavigationOpen",
    "isShowRedDot", "cardNum",       "newMailNum"};

/// The parameter is the random seed.
class AnyStreet : public FightTest, public testing::WithParamInterface<int>, protected Chance
{
protected:
    AnyStreet() : Chance(GetParam(), phone, habits) {}
    // The log holds each event with the game time at which it began, and is printed only if the
    // test fails.
    void note(const std::string& what) { _log += fmt::format("{:.1f} {}, ", _time, what); }
    // Lets time go by in steps of 0.1 s and rounds up: 0.25 takes three steps. During a stroll,
    // one step in 15 on average also brings an accident of the connection or the device. Only time
    // spent here counts in the log.
    void pass(double seconds) override
    {
        for (; seconds > 0; seconds -= 0.1, _time += 0.1) {
            step(0.1);
            if (_strolls && oneIn(15)) note(happen(*server));
            settle();
        }
    }

    // What the player does -----------------------------------------------------------------------------------------

    void jump() { tapAt(onStage({700, 230})); }
    void pressAnything()
    {
        // Tries random points on the stage of 854 by 480 until one hits a button or an image, and
        // gives up after 100. Images count too, as many of them can be pressed.
        for (int tries = 0; tries < 100; ++tries) {
            // Values in braces are evaluated from left to right, so a seed always gives the same x
            // and y. In a plain call the order would be open.
            Point place{double(pick(854)), double(pick(480))};
            Node* node = Screen::instance().gameStage()->hitTest(place);
            if (!dynamic_cast<Button*>(node) && !dynamic_cast<Image*>(node)) continue;
            note(node->name());
            return tapAt(onStage(place));
        }
    }
    /// Opens the line-up, makes somebody else the captain, and doesn't wait for the answer.
    void changeCaptain()
    {
        openWindow("Team");
        pass(0.5);
        // Taps place 1, the captain's, and then place 2 or 3, to swap the two. A place that isn't
        // shown is skipped.
        for (int card : {1, 2 + pick(2)})
            if (std::string name = fmt::format("roleInfoBg{}", card); isShown(name)) tap(name);
        main->closeAllWinodws();
    }
    void walkToSomebody()
    {
        Hero* somebody = one(city()._allHeroArr);
        // The list also contains the player's own hero, who can't walk to himself.
        if (somebody == city()._myHero.get()) return;
        city()._myHero->_target = somebody;
        city()._myHero->moveToTargetOrder();
    }
    /// Answers the questions and reports that cover the game, but never leaves it.
    void answer(bool agrees)
    {
        // The name answer in this class hides the one of FightTest, so it has to be called with
        // its class.
        FightTest::answer();
        if (Common::tipBoxWin.isReady())
            if (Node* button = shown(Common::tipBoxWin.window(), agrees ? "enterBt1" : "closeBt")) tap(button);
        if (Common::storyWin.isReady()) tapAt(onStage({400, 420}));
        if (inStreet() && isShown("pickEquipBt")) tap("pickEquipBt");
        for (BaseUI* report : {Common::battleReportWin.window(), Common::teamBattleReportWin.window()}) {
            static const char* const ways[] = {"btn_backCity1Bt", "leaveBt", "CloseBoxBg1", "btn_raidBackCityBt",
                                               "btn_pickGiftBt",  "closeBt", "nextbutten"};
            // The button is drawn at random and may not belong to this report. Then nothing is
            // tapped, and a later call tries again.
            Node* way = report && report->isReady() ? shown(report, one(ways)) : nullptr;
            if (way) return tap(way);
        }
    }
    /// Fights by hand or with auto-battle. After a while nobody on one side can bear much any more.
    void fight()
    {
        // Both count turns of at least 0.2 s: the weakness begins after about 6 s, and after about
        // 300 s the fight is taken for endless.
        constexpr int kWeak = 30, kLongest = 1500;
        note(fmt::format("fights {}", Common::fight.kind));
        // One fight in five is lost: then it is the player's own side that becomes weak, and he
        // doesn't strike.
        bool loses = oneIn(5);
        for (int i = 0; i < kLongest && Common::battleWin; ++i) {
            answer(true);
            if (i == kWeak) lift();
            if (i == 5 && isOn() && oneIn(2) && battle()._automaticBt->visible()) press("automaticBt");
            // Repeated in every turn, so that healing or newcomers don't prolong the fight. The
            // minimum leaves somebody with 0 health at 0 instead of reviving him.
            if (isOn() && i > kWeak)
                for (HeroClip* army : loses ? battle()._myArmyArr : battle()._enemyArmyArr)
                    army->setNowHp(std::min(army->nowHp(), 1));
            bool strikes = isOn() && !Common::hasAiOnMyHero && std::abs(approach()) < 130 && !loses;
            if (strikes && isOn() && isShown("skillBt1")) press("skillBt1");
            if (oneIn(20)) steer(0);
            pass(0.2);
        }
        EXPECT_FALSE(Common::battleWin) << "it doesn't end: phase " << int(battle()._phase) << " " << asked();
        steer(0); // the next fight may begin now
    }

    // What happens to him ------------------------------------------------------------------------------------------

    static constexpr int kPlaces[] = {103, 301, 302, 502, 701, 709, 801, 901, 1309, 2101, 2301, 2102};
    // The test marks these stages as won before the stroll begins.
    static constexpr int kStages[] = {7, 9, 11, 13};
    void beSent() { server->push(10609, one(kPlaces)); }
    void beCalled() { server->push(10655, one(kStages)); }
    void beKicked() { server->push(10099, -1); }
    void openAnyFight()
    {
        static constexpr int kinds[] = {BattleKind::Tower, BattleKind::ExpRaid,  BattleKind::MaterialRaid,
                                        BattleKind::Maze,  BattleKind::TeamRaid, BattleKind::Story};
        Common::nowTowLayer = 1;
        Common::maxTowLayer = 3;
        openFight(isOutside(*server) ? +BattleKind::Story : one(kinds)); // the others begin in a town
    }
    void openAnyWindow()
    {
        if (!inStreet()) return;
        static constexpr const char* layouts[] = {"Team", "Role", "BigMap", "Arena", "Tower", "Raid", "Setting"};
        openWindow(one(layouts), {pick(4)});
    }
    /// For some seconds the device loads nothing that is requested from now on.
    void stall()
    {
        // Loading is held up in two ways: the flag stops the device, and a job that waits for the
        // promise keeps a worker of the loop busy. The job has to run on another thread, because
        // this one sets the promise only at the end.
        phone.isLoading = false;
        std::promise<void> end;
        // The future is shared because the function that captures it may have to be copied, which
        // a plain future doesn't allow.
        Loop::work(
            nullptr, [ended = end.get_future().share()] { ended.wait(); }, [] {});
        // Three rounds of at most 2.4 s, in which he may be sent off or open a window that can't
        // load yet. The time passes on the phone directly, so no further accidents are mixed in.
        for (int i = 0; i < 3; ++i) {
            if (oneIn(2))
                (this->*one(std::vector{&AnyStreet::beSent, &AnyStreet::beCalled, &AnyStreet::openAnyWindow}))();
            phone.pass(pick(25) * 0.1);
        }
        phone.isLoading = true;
        // Releases the waiting job.
        end.set_value();
    }
    void beginTask()
    {
        const Value& tasks = server->data("tasks");
        // The server moves on first, then the client gets the new list as an ordinary message.
        reachTask(*server, tasks[pick(tasks.size())]["TaskId"].toInt());
        server->push(10604, taskList(*server));
    }
    void changeClothes()
    {
        // Puts on one of the outfits 1 to 3. The server changes first; the two calls after it send
        // the result to the list of heroes and to the street.
        wearFashion(*server, captain(*server), 1 + pick(3));
        tellHeroes(*server);
        showInStreet(*server);
    }
    void loseAnswer()
    {
        // The next answer to one of these codes is lost, in one of two ways.
        static constexpr int codes[] = {10600, 10601, 10609, 10604, 10200, 19002};
        server->cut(one(codes), GameServer::Cut(pick(2)));
    }
    void pressBack() ///< asks whether to leave, and closes that box
    {
        App::instance().raise("back");
        pass(0.5);
        App::instance().raise("back");
    }

    void doAnything()
    {
        // One row is drawn with equal chance, so a habit that is listed twice comes up twice as
        // often. The lambdas capture nothing and get the object as a parameter, which lets them be
        // plain function pointers in a constant table.
        static constexpr struct {
            const char* name;
            void (*act)(AnyStreet& my);
        } kHabits[] = {
            {"steers", [](auto& my) { my.steer(my.pick(3) - 1); }},
            {"jumps", [](auto& my) { my.jump(); }},
            {"talks", [](auto& my) { my.city().talkToNpc(); }},
            {"walks to somebody", [](auto& my) { my.walkToSomebody(); }},
            {"presses", [](auto& my) { my.pressAnything(); }},
            {"presses", [](auto& my) { my.pressAnything(); }},
            {"opens a window", [](auto& my) { my.openAnyWindow(); }},
            {"changes the captain", [](auto& my) { my.changeCaptain(); }},
            {"changes the captain", [](auto& my) { my.changeCaptain(); }},
            {"opens a fight", [](auto& my) { my.openAnyFight(); }},
            {"is sent elsewhere", [](auto& my) { my.beSent(); }},
            {"is called to a fight", [](auto& my) { my.beCalled(); }},
            {"has a new task", [](auto& my) { my.beginTask(); }},
            {"changes clothes", [](auto& my) { my.changeClothes(); }},
            {"hears nothing", [](auto& my) { my.server->fallSilent(Ms(my.pick(8000))); }},
            {"loses the line", [](auto& my) { my.server->drop(); }},
            {"loses an answer", [](auto& my) { my.loseAnswer(); }},
            {"presses the key back", [](auto& my) { my.pressBack(); }},
            {"takes a call", [](auto& my) { my.takeCall(); }},
            {"starts the game anew", [](auto& my) { my.lift(), my.startAnew(); }},
            {"waits for the device", [](auto& my) { my.stall(); }},
            {"waits", [](auto& my) { my.pass(my.pick(20)); }},
            {"signs out", [](auto& my) { my.oneIn(2) ? my.beKicked() : my.main->jobs->session.switchAcount(); }},
        };
        const auto& habit = one(kHabits);
        // Noted before it acts, so that whatever it notes itself comes after its name in the log.
        note(habit.name);
        habit.act(*this);
    }
    void stroll()
    {
        // From here on pass() also brings accidents. This is switched off again below, so that the
        // checks afterwards aren't disturbed.
        _strolls = true;
        for (int i = 0; i < 30 && !HasFailure(); ++i) {
            if (oneIn(3)) note("fidgets"), fidget();
            // The order matters: signing in comes before all else, then a fight, then the street.
            // One time in five a fight isn't taken up yet and the turn goes to the branches below.
            if (Common::loginWin)
                lift(), comeBack();
            else if (Common::battleWin && !oneIn(5))
                fight();
            else if (inStreet() && (!isWindowOpen() || oneIn(3)))
                doAnything();
            else if (inStreet() && oneIn(2))
                pressAnything();
            else
                answer(!oneIn(4));
            // Between 0.1 and 1.5 s, so that the next action often comes before the last one is
            // finished.
            pass(0.1 * (1 + pick(15)));
        }
        _strolls = false;
    }

    // Checks afterwards --------------------------------------------------------------------------------------------

    /// Ends whatever is under way and returns to a quiet street.
    bool rest()
    {
        lift();
        server->delay(Ms(0));
        // Something may open while another thing is being closed, so each round looks at
        // everything again. After 200 rounds without quiet the answer is false.
        for (int i = 0; i < 200 && !HasFailure(); ++i) {
            if (Common::loginWin) comeBack();
            if (Common::battleWin) fight();
            answer(false);
            // Closed only in every tenth round, starting with i = 9, which leaves the guide time
            // to go away by itself.
            if (Common::newGuideWin && i % 10 == 9) Common::newGuideWin->closeWin();
            if (inStreet() && !Common::newGuideWin) {
                main->closeAllWinodws();
                if (Common::hasAiOnMyHero) city().automatic();
                city::AutoWalk::stop();
                // The street counts as quiet only if nothing has come up during these three
                // seconds, which is why the conditions are asked again below.
                pass(3);
                bool hasNews = main->root()->isAnnouncing(); // a new level, for example; the task's finger waits for it
                if (inStreet() && !isWindowOpen() && !Common::storyWin && !NativeConfirm::isAnyOpen() && !hasNews)
                    return true;
            }
            pass(0.5);
        }
        return false;
    }
    /// Adds all visible controls and texts that don't depend on time or chance.
    static void addShown(Node* node, Seen& all)
    {
        // A hidden node also hides what is inside it, so its children aren't visited.
        if (!node->visible()) return;
        // Compared as the beginning of a name, and a match leaves out the whole branch below the
        // node.
        for (const char* other : {"talkBt", "balckPoint", "timeGift", "giftCostTime", "giftBt"})
            if (node->name().starts_with(other)) return;
        auto* text = dynamic_cast<TextNode*>(node);
        // A text with a colon may be a clock such as 04:59, which is different at the second look.
        // The node's name is still added.
        if (text && text->text().find(':') == std::string::npos) all.insert(text->text());
        if (!node->name().empty()) all.insert(node->name());
        auto* box = dynamic_cast<Container*>(node);
        for (int i = 0; box && i < box->count(); ++i) addShown(box->childAt(i), all);
    }
    /// All that the player sees and all that the game knows about him.
    static Seen state()
    {
        Seen all;
        // Lists and records are left out; plain values become lines such as "streetId = 3", so
        // that a difference can be read in the failure.
        auto add = [&](const char* name, const Value& value) {
            bool isPlain = !value.isList() && !value.isRecord();
            if (isPlain && !kPassing.count(name)) all.insert(name + (" = " + value.toText()));
        };
// Login.inc is a list of VALUE and OWN entries. With these definitions each VALUE becomes a call
// of add with its name and its current value, and each OWN becomes nothing. A new VALUE is thus
// compared without a change here, unless kPassing names it.
#define VALUE(type, name, ...) add(#name, Common::name);
#define OWN(type, name, ...)
#include "data/Login.inc"
#undef VALUE
#undef OWN
        for (const RoleObj* hero : ::team())
            all.insert(fmt::format("hero {} at {}, level {}, outfit {}, health {}", hero->RoleId, hero->Position,
                                   hero->Lv, hero->FashionId, hero->AllMaxHp()));
        if (ChapterTaskTip::instance().parent()) all.insert("an objective");
        addShown(Common::cityWin.window(), all);
        addShown(Common::mainUIWin.get(), all);
        return all;
    }
    void expectSameAfterLogin()
    {
        Seen before = state();
        // After signing in he may stand in another street, where other people and buttons are
        // shown. Then only the return to a quiet street is checked.
        int street = Common::streetId;
        // Ends the session from the server's side; rest() then signs in again when it finds the
        // login window.
        beKicked();
        pass(1);
        ASSERT_TRUE(rest());
        if (street == Common::streetId) expectSame(before, state());
    }

    // In seconds, counted by pass().
    double _time = 0;
    bool _strolls = false;
    std::string _log;
};

TEST_P(AnyStreet, isInOrderAfterwards)
{
    // The same number also seeds the chance outside this class, so that a failed stroll can be
    // repeated by its parameter.
    seedChance(unsigned(GetParam()));
    for (int stage : kStages) stageWon(*server, stage, 3);
    // A task from 51 to 80.
    reachTask(*server, 51 + pick(30));
    int leads = pick(4);
    for (const Value& hero : server->player["RoleList"]) {
        // With leads = 2, hero 3 gets (3 + 2) % 4 = 1 and is the captain, while hero 2 gets 0 and
        // stands by. Only place 1 is marked as head.
        int place = (hero["RoleId"].toInt() + leads) % 4; // standby, captain, partners
        hero.merge(Value::record({{"Position", place}, {"IsHead", place == 1}}));
    }
    enterTown();
    server->delay(Ms(one(std::vector{0, 60, 400, 900})));
    stroll();
    note("rests");
    // He may have been made deaf for up to 8000 ms in the last turn, so eight seconds outlast
    // that.
    pass(8); // the server may still be silent
    // Each check needs the state that the one before has left, so after a failure the others are
    // skipped and the log is printed.
    if (!HasFailure()) EXPECT_TRUE(rest());
    if (!HasFailure()) expectPeace();
    if (!HasFailure()) EXPECT_TRUE(canWalk());
    // Rests once more, because walking may have led into something new.
    if (!HasFailure() && rest()) expectSameAfterLogin();
    if (HasFailure()) look(fmt::format("street_{}", GetParam())), ADD_FAILURE() << _log;
}

// The seeds begin at 0, so STROLLS=500 runs 0 to 499.
INSTANTIATE_TEST_SUITE_P(, AnyStreet, testing::Range(0, players("STROLLS")));
