/*
 * Puts fingers on the screen at given points and times and checks which node gets them. Handlers
 * for "touch" write what they hear into a string, mostly the name of the target, and the test
 * compares it. Whether a tap counts depends on the taps before it and on what has changed under
 * the finger since, so the tests about repeated taps call forgetTaps before a new series and then
 * move the clock by known steps.
 */
#include "screen/ScreenTest.h"

#include "platform/display/Image.h"

static Ref<Quad> quad(const char* name, double x, double y, double width = 100, double height = 100)
{
    auto quad = make<Quad>(width, height);
    quad->setName(name);
    quad->move(x, y);
    return quad;
}

TEST_F(ScreenTest, aTouchKeepsItsTarget)
{
    auto window = make<Container>();
    game()->add(window);
    Node* stick = window->add(quad("stick", 100, 100));
    std::string heard;
    listen(window.get(), "touch", window, [&](TouchEvent& event) {
        if (const Touch* touch = event.touch(stick)) heard += "bmse"[int(touch->phase)];
    });
    touch(TouchPhase::Began, {150, 150});
    // The target is chosen when the finger comes down. Neither hiding it, nor closing the whole
    // game to touches, nor moving off it may end the touch, so an "m" still follows.
    stick->setVisible(false);
    game()->setTouchable(false);
    touch(TouchPhase::Moved, {700, 400});
    touch(TouchPhase::Began, {750, 400}, 2); // another finger elsewhere
    stick->dispose();                        // its parents still hear of the touch's end
    // When the first finger lifts, the event holds both fingers, hence the 2. The end of the
    // second one adds nothing, since it came down outside the window.
    listen(window.get(), "touch", window, [&](TouchEvent& event) { heard += event.touches.size() == 2 ? '2' : '1'; });
    touch(TouchPhase::Ended, {700, 400});
    touch(TouchPhase::Ended, {750, 400}, 2);
    EXPECT_EQ(heard, "bm2");
}

TEST_F(ScreenTest, transparentNodesTakeTouchesAndEmptySpaceDoesnt)
{
    // Covers all points of the table, so hitTest finds at least this node and its result can be
    // asked for a name.
    game()->add(quad("below", 0, 0, 854, 480));
    auto window = make<Container>();
    game()->add(window);
    window->add(quad("left", 0, 0));
    window->add(quad("right", 300, 0))->setAlpha(0);
    window->add(quad("passive", 500, 0))->setTouchable(false);
    auto cut = make<Container>();
    // Only the upper left quarter of the quad is left. The far edge is outside: x = 49 hits, x =
    // 50 falls through to the node below.
    cut->setClip(Rect{0, 200, 50, 50});
    cut->add(quad("cut", 0, 200));
    window->add(cut);
    auto scrolled = make<Container>();
    // Shows the content from y = 30 on at the node's own origin. After the move it covers y from
    // 300 up to but not including 350, so 299 and 350 both miss.
    scrolled->setView(Rect{0, 30, 50, 50});
    scrolled->move(0, 300);
    scrolled->add(quad("scrolled", 0, 0));
    window->add(scrolled);

    struct {
        Point at;
        const char* target;
    } cases[] = {{{50, 50}, "left"},   {{200, 50}, "below"}, {{350, 50}, "right"},    {{550, 50}, "below"},
                 {{49, 249}, "cut"},   {{50, 249}, "below"}, {{10, 349}, "scrolled"}, {{10, 350}, "below"},
                 {{10, 299}, "below"}, {{100, 0}, "below"},  {{99.5, 0}, "left"}};
    Root* stage = Screen::instance().gameStage();
    for (const auto& c : cases) EXPECT_EQ(stage->hitTest(c.at)->name(), c.target) << c.at.x << ", " << c.at.y;
}

/// Ignores repeated taps that were meant for an earlier button, as the game's windows do.
class Window : public Container
{
public:
    // Null takes the window's children out of the search as well, so a tap can't reach a button
    // through it.
    Node* hitTest(Point own) override { return Screen::instance().isTapOn() ? nullptr : Container::hitTest(own); }
};

TEST_F(ScreenTest, aFingerThatTapsOnPressesNothingElse)
{
    const Point kButton{180, 150}, kBeside{210, 150}, kFar{180, 400};
    // The new node differs between the rows only in its name: the same name in the same place
    // counts as the same button, another one as something the player hasn't seen yet. In the
    // latter case the place beside it is closed, too.
    const struct {
        const char* there; ///< what is at the button's place at the next tap
        double apart;
        Point lifted, next;
        const char* pressed;
        bool isOver = false; ///< the button ignores repeated taps
    } cases[] = {
        {"button", 0.2, kButton, kButton, "button"}, // a new copy of it
        {"other", 0.2, kButton, kButton, ""},
        {"other", 0.2, kButton, kBeside, ""},
        {"button", 0.2, kButton, kBeside, "beside"},
        {"other", 0.5, kButton, kButton, "other"}, // late enough
        {"other", 0.2, kFar, kButton, "other"},    // the first touch was a drag
        {"button", 0.2, kButton, kButton, "", true},
        {"button", 0.2, kButton, kBeside, "beside", true},
        {"button", 0.5, kButton, kButton, "button", true},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        auto window = make<Window>();
        game()->add(window);
        window->add(quad("beside", 200, 100));
        Node* button = window->add(quad("button", 100, 100));
        std::string pressed;
        listen(window.get(), "touch", window, [&](TouchEvent& event) { pressed = event.touches[0].target->name(); });
        Screen::instance().forgetTaps();
        touch(TouchPhase::Began, kButton);
        touch(TouchPhase::Ended, row.lifted);
        // Has to come before the next line, which takes the button out of the window.
        if (row.isOver) Screen::instance().ignoreRepeatedTaps(button);
        button->removeFromParent(true);
        window->add(quad(row.there, 100, 100));
        step(row.apart);
        // The first tap has left a name here, which would hide that the second one pressed
        // nothing.
        pressed.clear();
        touch(TouchPhase::Began, row.next);
        touch(TouchPhase::Ended, row.next);
        EXPECT_EQ(pressed, row.pressed);
        window->removeFromParent(true);
    }
}

TEST_F(ScreenTest, nobodyPressesWhatHasJustAppeared)
{
    // A new window opens to taps somewhere between 0.2 and 0.3 seconds. A tap outside of it, at
    // 50, 50, counts at once.
    const struct {
        double seen;
        Point at;
        const char* pressed;
    } cases[] = {{0, {150, 150}, ""}, {0.2, {150, 150}, ""}, {0.3, {150, 150}, "button"}, {0, {50, 50}, "other"}};
    game()->add(quad("other", 0, 0));
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        auto window = make<Container>();
        window->add(quad("button", 100, 100));
        game()->add(window);
        std::string pressed;
        listen(game(), "touch", window, [&](TouchEvent& event) { pressed = event.touches[0].target->name(); });
        Screen::instance().forgetTaps();
        Screen::instance().appeared(window);
        step(row.seen);
        touch(TouchPhase::Began, row.at);
        touch(TouchPhase::Ended, row.at);
        EXPECT_EQ(pressed, row.pressed);
        window->removeFromParent(true);
    }
}

/// On a slow device, players tap again before they see what the first tap has done.
TEST_F(ScreenTest, tapsDuringALongFramePressNothingNew)
{
    const Point kPlace{150, 150};
    std::string pressed;
    listen(game(), "touch", game(), [&](TouchEvent& event) { pressed = event.touches[0].target->name(); });
    // Both ways to hold taps back are tried: a plain container reported by appeared, and a Window
    // that asks isTapOn itself.
    for (bool isBox : {true, false}) {
        Node* opener = game()->add(quad("opener", 100, 100));
        Screen::instance().forgetTaps();
        tapAt(kPlace);
        opener->removeFromParent(true);
        Clock::step(1);
        auto window = isBox ? make<Container>() : Ref<Container>(make<Window>());
        window->add(quad("button", 100, 100));
        game()->add(window);
        if (isBox) Screen::instance().appeared(window);
        for (int frame : {1000, 100}) {
            // Only the clock moves here, without step(). Even 1000 ms don't open the button then,
            // although 0.3 seconds of step() are enough in the test above.
            Clock::step(frame);
            tapAt(kPlace);
            EXPECT_NE(pressed, "button") << isBox << " " << frame;
        }
        step(0.5);
        tapAt(kPlace);
        EXPECT_EQ(pressed, "button") << isBox;
        window->removeFromParent(true);
    }
}

/// After a stall the game takes no touches for a second.
TEST_F(ScreenTest, theNextTapCountsAfterOneThatTheGameIgnored)
{
    auto window = make<Window>();
    window->add(quad("button", 100, 100));
    game()->add(window);
    std::string pressed;
    listen(game(), "touch", window, [&](TouchEvent& event) { pressed = event.touches[0].target->name(); });
    Screen::instance().forgetTaps();
    // The third tap comes 0.2 seconds after the second, soon enough to be taken for a repeated one
    // if the ignored taps counted.
    for (bool takesTouches : {false, false, true}) {
        game()->setTouchable(takesTouches);
        tapAt({150, 150});
        step(0.2);
        EXPECT_EQ(pressed, takesTouches ? "button" : "");
    }
}

/// In a fight one thumb leaves the stick while the other one still taps on the attack button.
TEST_F(ScreenTest, anotherFingerDoesntEndTheSeriesOfTaps)
{
    const Point kStick{50, 400}, kAttack{150, 150};
    auto fight = make<Window>(), report = make<Window>();
    fight->add(quad("attack", 100, 100));
    report->add(quad("button", 100, 100));
    std::string pressed;
    listen(game(), "touch", report, [&](TouchEvent& event) { pressed = event.touches.back().target->name(); });
    for (bool isNew : {true, false}) {
        Screen::instance().forgetTaps();
        game()->add(fight);
        touch(TouchPhase::Began, kStick, 1);
        touch(TouchPhase::Began, kAttack, 2);
        touch(TouchPhase::Ended, kAttack, 2);
        game()->add(report);
        if (isNew) Screen::instance().appeared(report);
        // The stick's finger moves and lifts after the tap on the attack button. If that were
        // taken as the latest tap, the next one at the old place would look like a fresh one and
        // press the report's button.
        touch(TouchPhase::Moved, {90, 400}, 1);
        touch(TouchPhase::Ended, {90, 400}, 1);
        touch(TouchPhase::Began, kAttack, 2);
        EXPECT_NE(pressed, "button") << isNew;
        touch(TouchPhase::Ended, kAttack, 2);
        // Without the argument that the other tests pass, as both windows are needed again in the
        // second round.
        report->removeFromParent();
    }
}
