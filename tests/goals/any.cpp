// Lessons, followed by a clumsy child on a bad connection. Whoever keeps playing makes progress, in the end everything
// can be touched again, and nothing is paid without a press. LESSONS=500 plays that many, LESSON=36 only that sort.
#include "Chance.h"
#include "city/Jobs.h"
#include "data/Team.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "Learner.h"
#include "windows/goods/Fashionshop.h"

// Each case starts one lesson, after which follow() mixes pranks and server faults into ordinary
// play, in ticks of 0.1 seconds, until isFree() holds. Then expectFreedom() lifts the fingers,
// waits until the server has caught up and checks purse, fight and controls. The case's parameter
// seeds the random choices, and _log collects what happened, to be printed with a failure. Touches
// use separate finger numbers, so a resting thumb, a two-finger press and the stick can overlap.
constexpr int kSilence = 8; ///< the longest silence of the server, in seconds

/// A child who follows one lesson. The parameters are the lesson's sort and the random seed.
class AnyLesson : public Learner, public testing::WithParamInterface<std::pair<int, int>>, protected Chance
{
protected:
    // GetParam() can be used here because GoogleTest sets the parameter before it constructs the
    // fixture.
    AnyLesson() : Chance(GetParam().second, phone, habits) {}
    Point anywhere() { return onStage({double(pick(854)), double(pick(480))}); }
    // finger() is asked first because fingerTip() needs one. With a finger on show, about one
    // touch in three still goes astray.
    Point aim() { return finger() && !oneIn(3) ? fingerTip() : anywhere(); }

    // Pranks -------------------------------------------------------------------------------------------------------

    void tapTwice(Point place)
    {
        // Both taps use the place chosen at the start, so the second may hit whatever the first
        // has opened there.
        tapAt(place);
        step(0.02 * pick(10));
        tapAt(place);
    }
    void tapAround()
    {
        for (int taps = 1 + pick(8); taps > 0; --taps) tapAt(anywhere());
    }
    void drag(Point from, Point to)
    {
        touch(TouchPhase::Began, from);
        step(0.02 * pick(20));
        touch(TouchPhase::Moved, to);
        step(0.05);
        touch(TouchPhase::Ended, to);
    }
    void pressTogether(Point one, Point other)
    {
        // Numbers 2 and 3 are neither the stick's finger (1) nor the resting thumb (7), so this
        // press ends neither of those.
        touch(TouchPhase::Began, one, 2);
        touch(TouchPhase::Began, other, 3);
        step(0.02 * pick(20));
        touch(TouchPhase::Ended, one, 2);
        touch(TouchPhase::Ended, other, 3);
    }
    void pressAnyButton()
    {
        Root* stage = Screen::instance().gameStage();
        // Tries random places until a button itself is hit, and gives up without a touch after 100
        // misses. hitTest() wants stage coordinates, hence the inverted transform.
        for (int tries = 0; tries < 100; ++tries) {
            Point place = anywhere();
            Node* node = stage->hitTest(stage->toScreen().inverted().apply(place));
            if (dynamic_cast<Button*>(node)) return tapAt(place);
        }
    }
    void rest(bool rests)
    {
        // The exchange sends a touch only when the state changes, so rest(false) may be called at
        // any time without ending a touch that never began.
        if (std::exchange(_rests, rests) != rests)
            touch(rests ? TouchPhase::Began : TouchPhase::Ended, onStage({120, 400}), 7);
    }
    void winSword() { gain(*server, Value::record({{"goods", 1112}})); }
    void beAttacked()
    {
        if (inStreet()) server->push(10655, 7);
    }
    void beginAnother()
    {
        // Lessons that need a level, a preparation or an action of the player are left out, since
        // only start() provides these. An unsuitable draw does nothing; there is no second draw.
        const Lesson& other = allLessons()[size_t(pick(int(allLessons().size())))];
        bool isFirst = Common::newGuideSortId == NewGuideSort::Battle; // no server starts another lesson before its end
        bool mayBegin = !isFirst && (other.sort != NewGuideSort::BattlePart3 || ::team().size() > 1); // needs a partner
        if (inStreet() && mayBegin && !other.level && !other.prepare && !other.before)
            change(*server, {{"NewGuideSortId", other.sort}, {"Step", other.step}});
    }
    void playPrank()
    {
        static constexpr struct {
            const char* name;
            void (*play)(AnyLesson& child);
        } kPranks[] = {
            {"taps twice", [](auto& my) { my.tapTwice(my.aim()); }},
            {"taps around", [](auto& my) { my.tapAround(); }},
            {"presses a button", [](auto& my) { my.pressAnyButton(); }},
            {"drags", [](auto& my) { my.drag(my.aim(), my.aim()); }},
            {"presses with two fingers", [](auto& my) { my.pressTogether(my.aim(), my.aim()); }},
            {"rests a thumb, or lifts it", [](auto& my) { my.rest(!my._rests); }},
            {"presses the key back", [](auto&) { App::instance().raise("back"); }},
            {"looks away", [](auto& my) { my.step(my.pick(7)); }},
            {"takes a call", [](auto& my) { my.takeCall(); }},
            {"fidgets", [](auto& my) { my.fidget(); }},
            {"loses the line", [](auto& my) { my.server->drop(); }},
            {"starts the game anew", [](auto& my) { my.rest(false), my.lift(), my.startAnew(); }},
            {"loses what is saved", [](auto& my) { my.server->cut(20013, GameServer::Cut(my.pick(2))); }},
            {"hears nothing", [](auto& my) { my.server->fallSilent(Ms(my.pick(kSilence * 1000))); }},
            {"has a slow line", [](auto& my) { my.server->delay(Ms(my.pick(900))); }},
            {"rises",
             [](auto& my) { setLevel(*my.server, captain(*my.server), my.server->player["UserLv"].toInt() + 1); }},
            {"wins a sword", [](auto& my) { my.winSword(); }},
            {"is attacked", [](auto& my) { my.beAttacked(); }},
            {"begins another lesson", [](auto& my) { my.beginAnother(); }},
        };
        const auto& prank = kPranks[pick(std::size(kPranks))];
        // Logged before the prank, so the entry names the row in which it was played even if the
        // prank leads elsewhere.
        _log += fmt::format("\n{} {}", place(), prank.name);
        steer(0);
        prank.play(*this);
        settle();
    }

    // Playing on ---------------------------------------------------------------------------------------------------

    std::string place()
    {
        // follow() takes a change of this text as progress. Row 2 of lesson 36 in the street gives
        // "36002 in the street"; without a guide the number is 0.
        return fmt::format("{} in {}", row(), Common::battleWin ? "a fight" : inStreet() ? "the street" : "between");
    }
    /// Lifts all fingers and taps again.
    void letGo()
    {
        rest(false);
        lift();
        steer(0);
        tapAt(aim());
    }
    /// The button that closes the window above the finger, which the child has opened by another press; or null.
    Node* wayBack()
    {
        // Finds what really lies under the finger's tip, then looks for its window among those
        // drawn above the guide. A close button counts only if it belongs to that same window. The
        // caller must make sure that a finger is shown.
        Root* stage = Screen::instance().gameStage();
        Node* hit = stage->hitTest(stage->toScreen().inverted().apply(fingerTip()));
        Container& windows = *main->root();
        for (int i = windows.indexOf(&guide()) + 1; i < windows.count(); ++i) {
            auto* window = dynamic_cast<BaseUI*>(windows.childAt(i));
            if (!window || !window->contains(hit)) continue;
            for (const char* name : {"btn_closeBt", "closeBt"})
                if (Node* button = shown(name); button && window->contains(button)) return button;
        }
        return nullptr;
    }
    void playOn(bool isHelpless)
    {
        // The order matters: windows that cover the finger are closed before it is followed, and
        // the stick is left to play(), which holds it down instead of tapping. The forceful ways
        // out, such as closing all windows, wait until the child is helpless.
        if (isHelpless && oneIn(4)) return letGo();
        bool isStick = finger() && guide().curActivedObj() == Common::mainUIWin->_joystick.get();
        if (Node* close = finger() && !isStick ? wayBack() : nullptr) return tap(close);
        if (finger() && !isStick) return tapAt(fingerTip());
        if (Common::fashionshopWin) return Common::fashionshopWin->closeWin();
        if (isHelpless && inStreet() && isWindowOpen()) return main->closeAllWinodws();
        if (isHelpless && inStreet() && Common::isCityOut) return city().jobs->streets.worldJump(103);
        // Weakens the foes so that the fight ends soon. The minimum turns 250 into 1 but leaves 0
        // at 0, so nobody who has fallen is revived.
        if (inFight() && (isHelpless || !Common::newGuideWin))
            for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
        play();
    }
    bool isFree()
    {
        bool isAsked = Common::storyWin || Common::teamNameWin;
        return !Common::newGuideWin && inStreet() && !isWindowOpen() && !isAsked;
    }
    /// Plays until the player stands in the street without a lesson.
    void follow()
    {
        // After six seconds without progress the child counts as helpless, after 90 the test gives
        // up. A prank restarts this clock too, but the limit of two per place keeps pranks from
        // postponing the end forever.
        constexpr double kHelpless = 6, kPatience = 90;
        constexpr int kPranks = 2; // per row
        std::string last;
        int pranks = 0;
        for (double since = 0; !isFree() && since < kPatience; since += 0.1) {
            step(0.1), settle(), answer();
            if (oneIn(10)) _log += fmt::format("\n{} {}", place(), happen(*server));
            if (std::string now = place(); now != last) last = now, since = pranks = 0;
            if (Common::newGuideWin && pranks < kPranks && oneIn(12))
                ++pranks, playPrank(), since = 0;
            else if (oneIn(5))
                playOn(since > kHelpless);
        }
        EXPECT_TRUE(isFree()) << "stands at " << place();
    }

    // Checks after the lesson --------------------------------------------------------------------------------------

    std::string purses()
    {
        // Read from the server's player, not from the client, so a payment shows even if the
        // client hasn't displayed it.
        std::string all;
        for (const char* purse : {"Money", "GameMoney", "NowSp"}) all += server->player[purse].toText() + " ";
        return all;
    }
    void expectFreedom()
    {
        rest(false);
        lift();
        touch(TouchPhase::Ended, {}, 1); // the finger that holds the stick in play()
        // Delay is removed first, then the wait outlasts the longest silence that a prank can
        // cause, which is just under kSilence seconds.
        server->delay(Ms(0));
        step(kSilence), settle(); // until earlier requests have been answered
        EXPECT_TRUE(wait([&] { return answer(), main->isActivate() && Common::isLoginFinish; }));
        // Cleared before the quiet time, so that timesAsked() below counts only requests of the
        // next five seconds, in which this test makes no touch of its own.
        server->clearRequests();
        std::string had = purses();
        for (int i = 0; i < 50; ++i) step(0.1), settle(), answer();
        if (!timesAsked(19002)) EXPECT_EQ(purses(), had) << "nothing was pressed, and no fight was won";
        EXPECT_EQ(Common::money, server->player["Money"].toInt());
        EXPECT_TRUE(!Common::battleWin || (battle().isAllowAction() && !battle().isStop()));
        EXPECT_TRUE(Common::mainUIWin->touchable());
        // Asked anew before each check, because another lesson or window may have come up since
        // follow() ended.
        if (isFree()) expectPeace();
        if (isFree()) EXPECT_TRUE(canWalk());
    }

    std::string _log;
    // Whether finger 7 is down.
    bool _rests = false;
};

TEST_P(AnyLesson, endsAndReleasesThePlayer)
{
    // The first guide isn't among allLessons() and begins with a new account instead.
    int sort = GetParam().first;
    _isHasty = true;
    if (sort == NewGuideSort::Battle)
        enterAnew();
    else
        start(*std::ranges::find(allLessons(), sort, &Lesson::sort));
    follow();
    // Skipped after a failure, since a player who is still stuck would only add errors that follow
    // from the first.
    if (!HasFailure()) expectFreedom();
    if (HasFailure()) look(fmt::format("lesson_{}_{}", sort, GetParam().second)), ADD_FAILURE() << _log;
}

static std::vector<std::pair<int, int>> children()
{
    namespace Sort = NewGuideSort;
    const char *count = getenv("LESSONS"), *only = getenv("LESSON");
    if (!count && !only)
        return {{Sort::Battle, 1},
                {Sort::BattlePart2, 2},
                {Sort::Strengthen, 3},
                {Sort::OpenTower, 4},
                {Sort::Tressure, 5}};
    std::vector<int> sorts{Sort::Battle};
    for (const Lesson& lesson : allLessons()) sorts.push_back(lesson.sort);
    // LESSON=36 alone gives ten children with the seeds 0 to 9, all in lesson 36; with LESSONS=500
    // there are 500 of them. Without LESSON the seeds take turns through all sorts, starting with
    // the first guide.
    if (only) sorts = {atoi(only)};
    std::vector<std::pair<int, int>> all;
    for (int star = 0; star < (count ? atoi(count) : 10); ++star)
        all.push_back({sorts[size_t(star) % sorts.size()], star});
    return all;
}
INSTANTIATE_TEST_SUITE_P(, AnyLesson, testing::ValuesIn(children()));
