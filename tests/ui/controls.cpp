/*
 * Checks the basic controls by driving them as a player and the frame loop would: touches are sent
 * at points on the stage, and step lets a frame pass in which pending changes are worked off. Most
 * tests add their controls to the native stage through shown, because touches only reach what is
 * there. Listeners count or log the events, so the order and number of events are checked along
 * with the final state. The layout of lists is computed without any stage, from a table of sizes
 * and expected places.
 */
#include "platform/ui/Button.h"
#include "platform/ui/Callout.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/TextInput.h"
#include "screen/ScreenTest.h"

class Controls : public ScreenTest
{
protected:
    // Returns the control it was given, so that one line can make it, place it and keep it.
    template <class T> Ref<T> shown(Ref<T> control, double x = 0, double y = 0)
    {
        control->move(x, y);
        native()->add(control);
        return control;
    }
    // Passed to every listen call as the listener's owner; it lives as long as the test does.
    Ref<Object> owner = make<Quad>(1, 1);
};

TEST_F(Controls, sizesAreKnownAtOnceAndReportedInTheFirstFrame)
{
    // Three full-width characters at size 10 measure 30, before any frame has passed.
    auto label = make<Label>("一二三", TextFormat{.size = 10});
    EXPECT_EQ(label->width(), 30);
    std::vector<double> heard;
    listen(label.get(), "resize", owner, [&] { heard.push_back(label->width()); });
    step();
    EXPECT_EQ(heard, std::vector{30.0}) << "though it was measured before anybody listened, and is off the stage";
    label->setText(12345);
    // The height given here doesn't last: the label takes its height from its text.
    label->setHeight(999);
    EXPECT_EQ(label->text(), "12345");
    EXPECT_LT(label->height(), 20);
    // The first frame reports the changes since the last event together, and the second must add
    // nothing. With the event from before that makes two.
    step();
    step();
    EXPECT_EQ(heard.size(), 2u);
}

TEST_F(Controls, parentsAreRedrawnFirstAndOnceAFrame)
{
    // Its redraw asks for another one, and the outer box also invalidates its child. If such a
    // request were served within the same frame, the loop would never end.
    struct Box : Control {
        Box(std::string& log, char name) : log(log), name(name) {}
        void redraw() override
        {
            log += name;
            invalidate(); // waits for the next frame
            // The inner box has no children, so the chain stops there. It is now due for two
            // reasons and must still be drawn only once a frame.
            if (count()) static_cast<Box*>(childAt(0))->invalidate();
        }
        std::string& log;
        char name;
    };
    std::string log;
    // The inner box is made first, so drawing in order of creation would give "io" instead of
    // "oi".
    auto inner = make<Box>(log, 'i'), outer = make<Box>(log, 'o');
    outer->add(inner);
    step();
    EXPECT_EQ(log, "oi");
    step();
    EXPECT_EQ(log, "oioi");
}

TEST_F(Controls, aButtonFiresForATouchThatBeganAndEndsOnIt)
{
    auto button = shown(make<Button>());
    button->setDefaultSkin(make<Quad>(100, 50));
    int fired = 0;
    listen(button.get(), "triggered", owner, [&] { ++fired; });
    // The button is 100 wide. A touch that began at 97 may end at 105, since it moved only a
    // little, but not if it was at 150 in between, and one that began at 5 may not end there at
    // all. The point 100 already lies outside, because the right edge doesn't belong to the
    // button.
    struct Case {
        Point began, moved, ended;
        bool fires;
    } cases[] = {
        {{5, 5}, {50, 5}, {95, 45}, true},    {{97, 5}, {103, 5}, {105, 5}, true}, // the fingertip has only rolled
        {{97, 5}, {150, 5}, {105, 5}, false}, {{5, 5}, {50, 5}, {105, 5}, false},
        {{105, 5}, {50, 5}, {5, 5}, false},   {{100, 5}, {50, 5}, {5, 5}, false}};
    for (const Case& c : cases) {
        fired = 0;
        touch(TouchPhase::Began, c.began);
        EXPECT_EQ(button->held(), c.began.x < 100);
        touch(TouchPhase::Moved, c.moved);
        touch(TouchPhase::Ended, c.ended);
        EXPECT_EQ(fired, c.fires) << c.began.x << " to " << c.ended.x;
        EXPECT_FALSE(button->held());
    }
    // The last case didn't fire, so the counter stands at 0 here. This tap makes it 1, and the
    // taps on the hidden button must leave it there.
    button->setAlpha(0);
    tap(button);
    EXPECT_EQ(fired, 1) << "opacity plays no part";
    // The plus signs turn the lambdas into plain function pointers; without them the two would
    // have different types and couldn't share a list.
    for (auto hide : {+[](Button* b) { b->setEnabled(false); }, +[](Button* b) { b->setTouchable(false); }}) {
        // Undoes the setEnabled of the first round, so that the second one tests setTouchable
        // alone.
        button->setEnabled(true);
        hide(button);
        tap(button);
        EXPECT_EQ(fired, 1);
    }
}

TEST_F(Controls, aToggleChangesBeforeListenersHearTheTouch)
{
    // A button may make itself untouchable when it is selected, and its touch still counts.
    struct Tab : ToggleButton {
        void setSelected(bool selected) override
        {
            setTouchable(!selected);
            ToggleButton::setSelected(selected);
        }
    };
    auto tab = shown(make<Tab>());
    tab->setDefaultSkin(make<Quad>(100, 50));
    int bound = 0, changes = 0;
    listen(tab.get(), "change", owner, [&] { ++changes; });
    // Counts a touch only if it ends on the tab and finds it selected. The first tap does so
    // although the tab has just made itself untouchable; the second no longer reaches it.
    listen(native(), "touch", owner, [&](TouchEvent& event) {
        const Touch* touch = event.touch(tab, TouchPhase::Ended);
        if (touch && tab->hits(touch->in(tab))) bound += tab->isSelected();
    });
    tap(tab);
    tap(tab);
    EXPECT_EQ(bound, 1);
    // It is selected already, so setting it again sends no change event.
    tab->setSelected(true);
    EXPECT_EQ(changes, 1);

    tab->setSelected(false);
    // Selects the tab as soon as the finger comes down. The end of the same touch must not then
    // toggle it back.
    listen(tab.get(), "touch", owner, [&](TouchEvent& event) {
        if (event.touch(tab, TouchPhase::Began)) tab->setSelected(true);
    });
    tap(tab);
    EXPECT_TRUE(tab->isSelected()) << "selected when the touch began, it isn't deselected";
}

TEST_F(Controls, skinsGiveTheSizeUnlessItWasSet)
{
    auto button = make<Button>();
    button->setDefaultSkin(make<Quad>(100, 50));
    // Only the skin gives the size; an added child, however large, doesn't count.
    button->add(make<Quad>(500, 500));
    EXPECT_EQ(button->width(), 100);
    button->setDefaultSkin(make<Quad>(80, 30));
    EXPECT_EQ(button->width(), 80);
    // Fixes the width alone. The height still comes from the skin, which is stretched to the new
    // width.
    button->setWidth(200);
    EXPECT_EQ(button->height(), 30);
    EXPECT_EQ(button->defaultSkin()->width(), 200);

    auto toggle = make<ToggleButton>();
    toggle->setDefaultSkin(make<Quad>(10, 10));
    toggle->setSelectedSkin(make<Quad>(10, 10));
    toggle->setSelected(true);
    toggle->setEnabled(false);
    step();
    EXPECT_TRUE(toggle->selectedSkin()->parent()) << "without a picture for disabled it still looks selected";
}

TEST_F(Controls, anInputTakesOnlyAllowedCharacters)
{
    // An empty set allows all characters and a maximum of 0 sets no limit. In the second case the
    // space is itself allowed, while "A" and the hyphen are dropped. The emoji takes two units, so
    // "一😀" fills all three and nothing more fits. A line break or tab isn't taken in a field of
    // one line.
    struct Case {
        const char* allowed;
        int max;
        const char *typed, *text;
    } cases[] = {{"0-9", 0, "1a2 三", "12"},
                 {"0-9 a-z", 0, "A b-3", " b3"},
                 {"", 3, "一😀二三", "一😀"}, // counted in UTF-16 units
                 {"", 0, "a\nb\tc", "abc"},
                 {"一-龥", 2, "x中文字", "中文"}};
    for (const Case& c : cases) {
        auto input = make<TextInput>();
        int changes = 0;
        listen(input.get(), "change", owner, [&] { ++changes; });
        input->setRestrict(c.allowed);
        input->setMaxChars(c.max);
        input->type(c.typed);
        EXPECT_EQ(input->text(), c.text);
        // Typing several characters at once sends one change event, and text set by code sends
        // none, so the count stays at 1.
        input->setText("code writes anything");
        EXPECT_EQ(changes, 1);
    }
    // In a field of several lines: 0 stands for typing "一二三", Left goes before the last character,
    // Backspace removes "二" and Enter puts a line break in its place.
    auto input = make<TextInput>(TextFormat{}, true);
    for (int key : {0, int(TextInput::Left), int(TextInput::Backspace), int(TextInput::Enter)})
        key ? input->pressKey(key) : input->type("一二三");
    EXPECT_EQ(input->text(), "一\n三");
}

TEST_F(Controls, aTouchElsewhereRemovesTheFocusFirst)
{
    auto input = shown(make<TextInput>());
    input->setWidth(100);
    auto other = shown(make<Button>(), 200);
    other->setDefaultSkin(make<Quad>(100, 50));
    std::string log;
    listen(input.get(), "focusIn", owner, [&] { log += "in "; });
    listen(input.get(), "focusOut", owner, [&] { log += "out "; });
    listen(other.get(), "touch", owner, [&] { log += "touch "; });
    tap(input);
    // A second tap on the field that has the focus must not report it again.
    tap(input);
    EXPECT_TRUE(input->hasFocus());
    // The button hears two touches, the beginning and the end, and the field must lose its focus
    // before the first of them.
    tap(other);
    EXPECT_EQ(log, "in out touch touch ");
    input->setFocus();
    input->removeFromParent();
    EXPECT_FALSE(Screen::instance().typing) << "keys play again";
    native()->add(input);
    input->setFocus();
    input->dispose();
    EXPECT_FALSE(TextInput::focused() || Screen::instance().typing);
    EXPECT_EQ(log, "in out touch touch in in ") << "leaving sends no event";
}

TEST_F(Controls, aCalloutOpensWhereItFitsAndClosesWithATouchOutside)
{
    Container* root = game();
    const double bottom = Screen::instance().gameStage()->stageHeight();
    // The bubble is 100 by 80, the content with 10 on each side. Centred on an anchor at 400 that
    // is 20 wide, it starts at 410 - 50 = 360, and right below at 100 + 20 = 120. Near the bottom
    // it goes above instead, to bottom - 40 - 80. At the left edge 10 - 50 would be negative, so
    // it stays at 0.
    struct Case {
        Point anchor;
        Point bubble;
    } cases[] = {{{400, 100}, {360, 120}}, {{400, bottom - 40}, {360, bottom - 120}}, {{0, 100}, {0, 120}}};
    for (const Case& c : cases) {
        auto anchor = shown(make<Quad>(20, 20), c.anchor.x, c.anchor.y);
        root->add(anchor);
        auto content = make<Quad>(80, 60);
        Ref<Callout> callout = Callout::show(content, anchor);
        EXPECT_EQ(callout->x(), c.bubble.x);
        EXPECT_EQ(callout->y(), c.bubble.y);
        tap(content);
        EXPECT_FALSE(callout->disposed());
        touch(TouchPhase::Began, {800, 300});
        EXPECT_TRUE(callout->disposed());
        EXPECT_TRUE(content->disposed());
        // Finishes the touch that closed the callout, so the next round starts with no finger
        // down.
        touch(TouchPhase::Ended, {800, 300});

        callout = Callout::show(make<Quad>(80, 60), anchor);
        anchor->dispose();
        EXPECT_TRUE(callout->disposed());
    }

    // The skin is shared by all callouts, so it is kept and put back right after show. The open
    // callout must go on with the padding it was made with.
    Callout::Skin usual = std::exchange(Callout::skin, {.paddingTop = -15});
    auto anchor = shown(make<Quad>(20, 20), 400, 100);
    auto content = make<Quad>(80, 60);
    Ref<Callout> callout = Callout::show(content, anchor);
    Callout::skin = usual;
    // The height becomes 90 - 15 + 10 = 85, and the callout follows its anchor to 150 + 20 = 170.
    // The content begins 15 higher, at 155, so the touch at 160 hits it above the bubble and must
    // not close it.
    content->resize(100, 90); // as when its picture is loaded
    anchor->setY(150);
    step();
    EXPECT_EQ(callout->height(), 85);
    EXPECT_EQ(callout->y(), 170);
    touch(TouchPhase::Began, {400, 160}); // where the content sticks out
    EXPECT_FALSE(callout->disposed());
}

TEST(ListLayout, placesRows)
{
    // Five columns need 5 * 48 + 4 * 15 + 20 = 320 of the 325, and five rows fit as well, so a
    // page holds 25. Row 24 is the last on it, at 10 + 4 * 63 = 262; row 25 starts the next page
    // at 325 + 10 = 335.
    auto paged = ListLayout::tiledRows(15, 15, 10);
    paged.paging = ListLayout::Across;
    // The negative gap makes the tiles overlap: three take 75 + 50 + 50 = 175 of the 200. Centring
    // leaves 12.5 above them, which puts the third at 112.5.
    auto centred = ListLayout::tiledColumns(0, -25);
    centred.alignX = centred.alignY = Align::Center;
    // Three rows of 50 that overlap by 7, with 4 around them: the third is at 4 + 2 * 43 = 90, and
    // the right edge gives 300 - 4 - 100 = 196.
    auto right = ListLayout::vertical(-7, 4);
    right.alignX = Align::Right;
    // The field asked is the index of the row whose place is checked. A view narrower than a tile
    // still gets one tile a row, while a view of 0 sets no limit and keeps all in one line. An
    // empty list measures just its padding, 3 + 3.
    struct Case {
        const char* name;
        ListLayout layout;
        int count;
        Point row, view;
        int asked;
        Point place, size;
    } cases[] = {
        {"overlapping column", right, 3, {100, 50}, {300, 200}, 2, {196, 90}, {108, 144}},
        {"row", ListLayout::horizontal(10, 5), 4, {40, 30}, {100, 40}, 3, {155, 5}, {200, 40}},
        {"five by five a page", paged, 26, {48, 48}, {325, 336}, 24, {262, 262}, {650, 336}},
        {"next page", paged, 26, {48, 48}, {325, 336}, 25, {335, 10}, {650, 336}},
        {"tiles down", ListLayout::tiledRows(50, 20), 5, {100, 60}, {250, 100}, 4, {0, 160}, {250, 220}},
        {"tiles on end", centred, 3, {60, 75}, {300, 200}, 2, {120, 112.5}, {60, 175}},
        {"too narrow", ListLayout::tiledRows(0, 0), 3, {100, 60}, {50, 100}, 2, {0, 120}, {100, 180}},
        {"as long as needed", ListLayout::tiledRows(5, 5), 3, {10, 10}, {0, 0}, 2, {30, 0}, {40, 10}},
        {"empty", ListLayout::vertical(10, 3), 0, {}, {}, 0, {}, {6, 6}},
    };
    for (const Case& c : cases) {
        Arrangement out = arrange(c.layout, std::vector<Point>(c.count, c.row), c.view);
        // An empty list has no place to look up, so only its size is checked.
        if (c.count)
            EXPECT_EQ(out.places[c.asked], c.place)
                << c.name << ": " << out.places[c.asked].x << " " << out.places[c.asked].y;
        EXPECT_EQ(out.size, c.size) << c.name << ": " << out.size.x << " " << out.size.y;
    }
}
