/*
 * Drives lists with simulated touches and a stepped clock, and checks selection, changes of the
 * records, reuse of rows, scrolling and paging. The fixture makes a view of 100 by 100 with rows
 * of 100 by 40, and the expected offsets follow from these sizes. Its records are numbered from 0
 * in `n`, which tells a row's record from its place. Rows dispatch "change" themselves, and the
 * list turns this into a selection and an event of its own.
 */
#include "platform/ui/List.h"
#include "platform/ui/Button.h"
#include "screen/ScreenTest.h"

/// A row that selects itself at a tap, as the game's do.
struct TapRow : Control, ListRow {
    TapRow()
    {
        ++made;
        add(make<Quad>(100, 40));
        setContentSize(100, 40);
        listen(this, "touch", this, [this](TouchEvent& event) {
            const Touch* touch = event.touch(this, TouchPhase::Ended);
            // A finger that leaves the row before it lifts selects nothing, nor does the end of a
            // scroll.
            if (touch && hits(touch->in(this)) && !owner->isScrolling()) setRowSelected(true);
        });
    }
    void setRowData(const Value& value) override { n = value["n"].toInt(); }
    void setOwner(List* list) override { owner = list; }
    void setRowSelected(bool value) override
    {
        // Dispatches only when the value differs, so a list that sets the state a row already has
        // causes no event.
        if (std::exchange(selected, value) != value) dispatch("change");
    }
    bool rowSelected() const override { return selected; }

    static inline int made = 0;
    List* owner = nullptr;
    int n = 0;
    bool selected = false;
};

class Lists : public ScreenTest
{
protected:
    Ref<List> list(int count, const ListLayout& layout = ListLayout::vertical(0))
    {
        auto list = make<List>();
        list->setWidth(100);
        list->setHeight(100);
        list->setRow<TapRow>();
        list->setLayout(layout);
        Value items = Value::list();
        for (int i = 0; i < count; ++i) items.push(Value::record({{"n", i}}));
        list->setItems(items);
        native()->add(list);
        return list;
    }
    void drag(Point from, Point to, double seconds = 0.1, bool lift = true)
    {
        touch(TouchPhase::Began, from);
        int frames = std::max(1, int(seconds * 60));
        for (int i = 1; i <= frames; ++i) {
            Screen::instance().touch(1, TouchPhase::Moved,
                                     {from.x + (to.x - from.x) * i / frames, from.y + (to.y - from.y) * i / frames});
            step();
        }
        if (lift) touch(TouchPhase::Ended, to);
    }
    int shown(List* list, int index) { return dynamic_cast<TapRow*>(list->row(index))->n; }
    Ref<Object> owner = make<Quad>(1, 1);
};

TEST_F(Lists, reportANewSelectionAndSelectNothingWhenItsRowIsRemoved)
{
    auto rows = list(4);
    std::string log;
    listen(rows.get(), "change", owner, [&] {
        log += std::to_string(rows->selectedIndex()) + " ";
        if (rows->selectedIndex() == 3) rows->setSelectedIndex(-1); // a handler that clears it
    });
    // Cases run in order, each on what the one before has left. `heard` stays empty when the
    // selected record merely moves. After the insert the records are an empty one and 0 1 2 3; the
    // replacement turns the 0 into 9, and the sort gives 9 3 2 1 and the empty one, so the
    // selection goes from place 1 to 0.
    struct Case {
        const char* what;
        std::function<void()> act;
        const char* heard;
        int selected;
    } cases[] = {
        {"tap", [&] { tap(rows->row(1)); }, "1 ", 1},
        {"the same again", [&] { tap(rows->row(1)); }, "", 1},
        {"code", [&] { rows->setSelectedIndex(0); }, "0 ", 0},
        {"insert before it", [&] { rows->collection()->insert(0, Value::record()); }, "", 1},
        {"replace it",
         [&] {
             rows->collection()->replace(1, Value::record({{"n", 9}}));
         },
         "", 1},
        {"sort", [&] { rows->collection()->sort([](auto& a, auto& b) { return a["n"].toInt() > b["n"].toInt(); }); },
         "", 0},
        {"remove another", [&] { rows->collection()->removeAt(4); }, "", 0},
        {"remove it", [&] { rows->collection()->removeAt(0); }, "-1 ", -1},
        {"cleared inside", [&] { rows->setSelectedIndex(3); }, "", -1},
        {"new one", [&] { rows->setSelectedIndex(2); }, "2 ", 2},
        {"a new collection", [&] { rows->setItems(rows->collection()->list()); }, "-1 ", -1},
        {"out of range", [&] { rows->setSelectedIndex(99); }, "", -1},
    };
    for (const Case& c : cases) {
        log.clear();
        c.act();
        EXPECT_EQ(log, c.heard) << c.what;
        EXPECT_EQ(rows->selectedIndex(), c.selected) << c.what;
        step();
        for (int i = 0; i < rows->collection()->size(); ++i)
            EXPECT_EQ(dynamic_cast<TapRow*>(rows->row(i))->selected, i == c.selected) << c.what << ", row " << i;
    }
}

TEST_F(Lists, keepTheSelectionWhenTheyAreReloaded)
{
    auto rows = list(0);
    // The list finds the selected record again by `n`. Selecting 1 and reloading 2 3 1 moves the
    // index from 1 to 2; without a 1, as in 2 3, the first record is taken; with only the empty
    // place nothing is selected.
    rows->selectionKey = "n";
    auto read = [&](std::initializer_list<int> numbers) {
        Value items = Value::list();
        for (int n : numbers) items.push(Value::record({{"n", n}}));
        items.push(Value::record()); // an empty place
        rows->setItems(items);
        return rows->selectedItem()["n"].toInt();
    };
    EXPECT_EQ(read({3, 1, 2}), 3);
    rows->setSelectedIndex(1);
    EXPECT_EQ(read({2, 3, 1}), 1);
    EXPECT_EQ(read({2, 3}), 2);
    read({});
    EXPECT_EQ(rows->selectedIndex(), -1);
}

TEST_F(Lists, aRowThatClearsItsSelectionCanBeSelectedAgain)
{
    auto rows = list(2);
    int chosen = 0;
    listen(rows.get(), "change", owner, [&] { chosen += rows->selectedIndex() == 1; });
    for (int i = 0; i < 3; ++i) {
        tap(rows->row(1));
        // Dispatches a change, which sets the list's index back to -1. Otherwise the next tap
        // would choose index 1 again and report nothing.
        dynamic_cast<TapRow*>(rows->row(1))->setRowSelected(false);
    }
    EXPECT_EQ(chosen, 3);
}

TEST_F(Lists, recordsCanChangeWhileRowsAreDrawn)
{
    // Clears its selection while the list is handing it a record, so "change" goes out in the
    // middle of that work.
    struct ClaimRow : TapRow {
        void setRowData(const Value& value) override
        {
            TapRow::setRowData(value);
            setRowSelected(false);
        }
    };
    ListLayout layout = ListLayout::vertical(0);
    layout.virtualRows = true;
    auto rows = list(4, layout);
    rows->setRow<ClaimRow>();
    step();
    rows->setSelectedIndex(1);
    // Registered after the selection, or setting that would already insert. The handler runs once,
    // as the row is no longer selected afterwards: 4 records and 50 make the 54 below.
    listen(rows.get(), "change", owner, [&] {
        for (int i = 0; i < 50; ++i) rows->collection()->insert(0, Value::record({{"n", 9}}));
    });
    rows->collection()->update(1);
    step();
    EXPECT_EQ(rows->selectedIndex(), -1);
    step();
    EXPECT_EQ(shown(rows, 1), 9);
    EXPECT_EQ(rows->maxScrollY(), 54 * 40 - 100);
}

TEST_F(Lists, rowsFollowTheirRecords)
{
    auto rows = list(3);
    Control *first = rows->row(0), *last = rows->row(2);
    rows->collection()->insert(1, Value::record({{"n", 7}}));
    EXPECT_EQ(rows->row(3), last);
    EXPECT_EQ(shown(rows, 1), 7);
    EXPECT_EQ(last->y(), 120);
    rows->collection()->sort([](auto& a, auto& b) { return a["n"].toInt() > b["n"].toInt(); });
    EXPECT_EQ(rows->row(3), first);
    Value items = rows->collection()->list();
    // The list isn't told of this, so the row shows 0 until the items are set anew.
    items[3].set("n", 8);
    rows->collection()->update(items.indexOf(9)); // isn't in the list
    EXPECT_EQ(shown(rows, 3), 0);
    rows->setItems(items);
    EXPECT_EQ(shown(rows, 3), 8);
    rows->collection()->list().clear(); // without telling the collection
    rows->collection()->add(Value::record({{"n", 5}}));
    EXPECT_EQ(shown(rows, 0), 5);
    EXPECT_EQ(rows->maxScrollY(), 0);
}

TEST_F(Lists, virtualRowsAreReused)
{
    ListLayout layout = ListLayout::vertical(0);
    layout.virtualRows = true;
    TapRow::made = 0;
    auto rows = list(1000, layout);
    EXPECT_EQ(rows->maxScrollY(), 39900);
    for (double y : {0.0, 5000.0, 39900.0, 20.0}) {
        rows->setScrollY(y);
        step();
        EXPECT_EQ(shown(rows, int(y / 40)), int(y / 40));
    }
    // A view of 100 touches at most four rows of 40, so this leaves room for two spare ones,
    // however far the list jumps.
    EXPECT_LE(TapRow::made, 6);
}

TEST_F(Lists, aFlickScrollsOnAtEveryFrameRate)
{
    constexpr double kWay = 60, kSeconds = 0.25;
    for (double perSecond : {60, 15, 8}) {
        auto rows = list(30);
        touch(TouchPhase::Began, {50, 90});
        // The small margin keeps rounding in the sum from adding a frame. At 15 a second, four
        // frames pass the 0.25 s; at 8, two reach it.
        for (double time = 0; time < kSeconds - 1e-6;) {
            time += 1 / perSecond;
            Screen::instance().touch(1, TouchPhase::Moved, {50, 90 - kWay * time / kSeconds});
            Clock::step(1000 / perSecond);
            App::instance().frame(1 / perSecond, false);
        }
        touch(TouchPhase::Ended, {50, 90 - kWay});
        double lifted = rows->scrollY();
        step(0.2);
        EXPECT_GT(rows->scrollY(), lifted + 20) << perSecond;
        rows->removeFromParent(true);
    }
}

TEST_F(Lists, aDragScrollsAndSelectsNothing)
{
    auto rows = list(10);
    int scrolls = 0;
    bool scrolling = false;
    listen(rows.get(), "scroll", owner, [&] { ++scrolls; });
    // A row asks isScrolling() when its touch ends, so the list must still say yes during that
    // event, or the drag would select.
    listen(native(), "touch", owner, [&](TouchEvent& event) {
        if (event.touch(rows, TouchPhase::Ended)) scrolling = rows->isScrolling();
    });
    // Eight pixels stay a tap, which ends at y 82, in row 2. The next drag of 50 scrolls by 40, so
    // the slop is 10.
    drag({50, 90}, {50, 82});
    EXPECT_EQ(rows->scrollY(), 0) << "within the slop it is a tap";
    EXPECT_EQ(rows->selectedIndex(), 2);

    drag({50, 90}, {50, 40}, 0.5, false);
    step(0.2);
    EXPECT_EQ(rows->scrollY(), 40) << "the finger's way less the slop";
    EXPECT_EQ(rows->hitTest({50, 50}), rows) << "another finger reaches no row";
    rows->setScrollY(60);
    touch(TouchPhase::Moved, {50, 35});
    EXPECT_EQ(rows->scrollY(), 65) << "the drag goes on from where code has put it";
    step(0.2);
    touch(TouchPhase::Ended, {50, 40});
    EXPECT_TRUE(scrolling) << "while the end of its touch is heard";
    EXPECT_EQ(rows->selectedIndex(), 2);
    step();
    EXPECT_FALSE(rows->isScrolling()) << "after a rest the list doesn't glide";
    EXPECT_GT(scrolls, 10);

    drag({50, 90}, {50, 30}, 0.1);
    double lifted = rows->scrollY();
    step(0.1);
    EXPECT_GT(rows->scrollY(), lifted + 10) << "glides on";
    tap(rows->row(5)); // stops the scrolling and doesn't reach the row
    EXPECT_EQ(rows->selectedIndex(), 2);
    EXPECT_FALSE(rows->isScrolling());

    drag({50, 10}, {50, 90}, 0.05);
    drag({50, 10}, {50, 90}, 0.05);
    step(3);
    EXPECT_EQ(rows->scrollY(), 0) << "springs back from the end";
    tap(rows->row(1));
    EXPECT_EQ(rows->selectedIndex(), 1);
}

TEST_F(Lists, aTapSelectsAsSoonAsTheListHardlyMoves)
{
    auto rows = list(10);
    drag({50, 90}, {50, 60});
    while (rows->hitTest({50, 50}) == rows) step();
    EXPECT_TRUE(rows->isScrolling());
    tapAt({50, 50});
    // The row selects only if the list no longer scrolls, so the touch must have stopped it. With
    // an offset of 37.5 the finger is at 87 of the content, in row 2.
    EXPECT_EQ(rows->selectedIndex(), int(rows->scrollY() + 50) / 40);
}

TEST_F(Lists, aDragMovesTheInnermostListThatScrollsThatWay)
{
    auto outer = make<ScrollContainer>();
    outer->setWidth(100);
    outer->setHeight(100);
    auto inner = list(10);
    outer->addContent(inner);
    auto wide = make<Button>();
    wide->setDefaultSkin(make<Quad>(300, 90));
    wide->setY(100);
    // The content is now 300 wide and 190 high, so the outer view can scroll by 200 and 90. The
    // inner list scrolls only up and down and leaves a sideways drag to it.
    outer->addContent(wide);
    native()->add(outer);
    int fired = 0;
    listen(wide.get(), "triggered", owner, [&] { ++fired; });

    drag({50, 80}, {50, 30});
    EXPECT_GT(inner->scrollY(), 30);
    EXPECT_EQ(outer->scrollY(), 0);
    step(3);
    drag({80, 50}, {20, 50});
    EXPECT_GT(outer->scrollX(), 40);
    EXPECT_EQ(inner->selectedIndex(), -1) << "the row came along with the finger";
    step(3);
    // Brings the button to y 10 to 100 of the view, under both touches that follow.
    outer->scrollTo(0, 90);
    drag({80, 50}, {75, 20});
    EXPECT_EQ(fired, 0) << "a touch that became a scroll fires no button";
    step(3);
    drag({50, 40}, {50, 42});
    EXPECT_EQ(fired, 1);
}

TEST_F(Lists, pagesSnapAndTheLastOneMayBePartial)
{
    auto rows = list(9, ListLayout::horizontal(0)); // 900 wide
    rows->setWidth(200);
    rows->snapToPages = true;
    // 900 / 200 is 4.5, so the fifth page is half full. It starts at 700 and not at 800, as the
    // list ends there.
    EXPECT_EQ(rows->pageCountX(), 5);
    // 60 pixels are less than half a page, so it is the speed of the throw that turns the page.
    // The slow drag of 70 below moves 60 after the slop, to 140, which is nearer to 200 than to 0.
    drag({150, 50}, {90, 50}, 0.05);
    step();
    EXPECT_EQ(rows->pageX(), 1) << "the target, from the start of the throw";
    EXPECT_LT(rows->scrollX(), 200);
    step(0.5);
    EXPECT_EQ(rows->scrollX(), 200);
    drag({100, 50}, {170, 50}, 1);
    step(0.6);
    EXPECT_EQ(rows->scrollX(), 200) << "a slow drag goes back to the nearest";
    rows->scrollToPage(4, 0);
    EXPECT_EQ(rows->pageX(), 4);
    step(0.6);
    EXPECT_EQ(rows->scrollX(), 700);
    drag({50, 50}, {110, 50}, 0.05);
    step(0.6);
    EXPECT_EQ(rows->scrollX(), 600);
}

TEST(ScrollAxis, movesTheSameAtEveryFrameRate)
{
    // 0.3 s are 18 steps at a rate of 60 and 3 at 10; both must end within 2 pixels of each other.
    auto run = [](int rate, double position, double velocity, double seconds) {
        ScrollAxis axis;
        axis.max = 1000;
        axis.view = 200;
        axis.position = position;
        axis.release(velocity);
        for (int i = 0; i < seconds * rate; ++i) axis.advance(1.0 / rate);
        return axis.position;
    };
    struct Case {
        // Positions outside 0 to 1000 come back to the nearer end, and 300 without speed stays. In
        // the first case the speed carries the axis 400 further.
        double position, velocity, end;
    } cases[] = {{100, 1000, 500}, {900, 3000, 1000}, {50, -4000, 0}, {-80, 0, 0}, {1050, 100, 1000}, {300, 0, 300}};
    for (const Case& c : cases) {
        for (double seconds : {0.1, 0.3})
            EXPECT_NEAR(run(60, c.position, c.velocity, seconds), run(10, c.position, c.velocity, seconds), 2);
        EXPECT_NEAR(run(60, c.position, c.velocity, 4), c.end, 5) << c.position;
    }
}
