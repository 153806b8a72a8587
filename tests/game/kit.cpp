/*
 * Checks three building blocks without a running game: which request an answer belongs to, how new
 * rows merge into a shown list, and how heroes fill slots. For the first, the Kit fixture feeds
 * answers by hand through DataRequestPack::Receive while an Asker stands in the bag window's place
 * and writes what reaches it into one string. A single comparison thus covers both the receiver
 * and the order. The other two tests build plain records and need no window.
 */
#include "data/Game.h"
#include "kit/Ask.h"
#include "kit/Heroes.h"
#include "kit/Rows.h"
#include "platform/time/Timer.h"
#include "windows/goods/Bag.h"
#include "wire/DataRequestPack.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

/// A window that writes down the messages it gets.
struct Asker : BaseUI {
    Asker() : BaseUI("Bag", false) { _ready = true; }
    void dataReceive(int code, const Value& body) override { heard += fmt::format("push{} ", body.toText()); }
    Answer as(const char* name)
    {
        // The name is kept as a bare pointer, so it must outlive the answer; string literals do.
        return [=, this](const Value& body) {
            heard += fmt::format("{}={}{} ", name, body.toText(), refused(10400, body) ? "!" : "");
        };
    }
    std::string heard;
};

struct Kit : testing::Test {
    Kit()
    {
        Clock::hold();
        Common::bagWin.set(window);
    }
    ~Kit() override
    {
        Common::bagWin.clear();
        Clock::release();
    }
    static void answer(std::initializer_list<int> bodies)
    {
        for (int body : bodies) DataRequestPack::Receive(10400, body);
    }
    Ref<Asker> window = make<Asker>();
};

TEST_F(Kit, answersBelongToTheirRequests)
{
    ask(window, 10400, {1}, window->as("a"));
    ask(window, 10400, {2}, window->as("b"));
    // All three bodies have the same code, so the order alone decides: 7 goes to the first
    // request, -1 to the second with the mark of a refusal, and 9 finds no request left and
    // arrives as a push.
    answer({7, -1, 9});
    EXPECT_EQ(window->heard, "a=7 b=-1! push9 ");

    window->heard.clear();
    askView(window, 10400, {1}, window->as("old tab"));
    askView(window, 10400, {2}, window->as("tab"));
    // The newer view request makes the older one obsolete. The 7 still uses up the older request,
    // silently, so that the 8 reaches the right one.
    answer({7, 8});
    EXPECT_EQ(window->heard, "tab=8 ");

    // When one window closes, its answer isn't given to the next.
    auto closed = make<Asker>();
    ask(closed, 10400, {1}, closed->as("closed"));
    ask(window, 10400, {2}, window->as("open"));
    closed->dispose();
    answer({7, 8});
    EXPECT_EQ(window->heard, "tab=8 open=8 ");
    EXPECT_EQ(closed->heard, "");
}

TEST(Rows, keepTheirPlaceWhenUpdated)
{
    auto row = [](int id, int count) { return Value::record({{"Id", id}, {"Num", count}}); };
    auto list = make<Collection>(Value::list({row(1, 5), row(2, 5), row(3, 5)}));
    Value second = (*list)[1];
    // Row 2 is updated in place (kind 1), row 1 has a count of 0 and is removed (kind 2), row 9 is
    // empty and was not listed, so nothing is told of it, and row 4 is appended (kind 0).
    auto changes = mergeRows(list, Value::list({row(2, 8), row(1, 0), row(9, 0), row(4, 1)}), "Id",
                             [](const Value& row) { return row["Num"].toInt() == 0; });
    std::string told, shown;
    for (const RowChange& change : changes) told += fmt::format("{}:{} ", change.row["Id"].toInt(), int(change.kind));
    for (const Value& row : list->list()) shown += fmt::format("{}:{} ", row["Id"].toInt(), row["Num"].toInt());
    EXPECT_EQ(told, "2:1 1:2 4:0 ");
    EXPECT_EQ(shown, "2:8 3:5 4:1 ");
    EXPECT_EQ((*list)[0], second) << "the same record: selection and scroll stay";
}

TEST(HeroSlots, containEachHeroOnce)
{
    auto hero = [](int roleId) { return Value::record({{"RoleId", roleId}}); };
    HeroSlots slots(3);
    std::string places;
    // Hero 2 is refused the second time with -1 and uses up no slot, so hero 1 still gets slot 2.
    // Hero 3 then finds all three slots taken.
    for (int roleId : {2, 5, 2, 1, 3}) places += fmt::format("{} ", slots.put(hero(roleId)));
    EXPECT_EQ(places, "0 1 -1 2 -1 ");
    // Taking with true closes the gap: hero 5 moves from slot 1 to 0, and the next free slot is
    // the last one.
    EXPECT_EQ(slots.take(0, true)["RoleId"].toInt(), 2);
    EXPECT_EQ(slots.placeOf(5), 0);
    EXPECT_EQ(slots.put(hero(3)), 2);
}
