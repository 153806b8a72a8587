/*
 * Checks how a Value converts between types, how lists and records are shared, and how lists are
 * sorted. The conversions run from a table of inputs and expected results; the other tests build
 * their lists in code.
 */
#include "platform/base/Numbers.h"
#include "platform/base/Value.h"

#include <gtest/gtest.h>

TEST(Value, convertsToOtherTypes)
{
    struct Case {
        Value value;
        int number;
        bool flag;
        const char* text;
    };
    // Fractions are cut towards zero, and 1e300 is clamped to INT32_MAX. Text is false when it is
    // empty, "0" or "false", so "12a" is true although its number is 0.
    const Case cases[] = {
        {{}, 0, false, ""},
        {true, 1, true, "true"},
        {-1, -1, true, "-1"},
        {5.0, 5, true, "5"},
        {-2.9, -2, true, "-2.9"},
        {0.5, 0, true, "0.5"},
        {NAN, 0, false, "nan"},
        {1e300, INT32_MAX, true, "1e+300"},
        {" 12 ", 12, true, " 12 "},
        {"12a", 0, true, "12a"},
        {"0xFF", 255, true, "0xFF"},
        {"1e2", 100, true, "1e2"},
        {"", 0, false, ""},
        {"0", 0, false, "0"},
        {"false", 0, false, "false"},
        {"-", 0, true, "-"},
        {Value::list({1, "a", 2.5}), 0, true, "1,a,2.5"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(c.value.toInt(), c.number) << c.text;
        EXPECT_EQ(c.value.toBool(), c.flag) << c.text;
        EXPECT_EQ(c.value.toText(), c.text);
    }
}

TEST(Value, listsAndRecordsAreShared)
{
    Value rows = Value::list({Value::record({{"Id", 7}}), Value::record({{"Id", 7}})});
    Value second = rows[1];
    second.set("mark", true);
    EXPECT_TRUE(rows[1]["mark"].toBool());
    EXPECT_EQ(rows.indexOf(second), 1) << "found by identity, not by content";
    EXPECT_FALSE(rows[0] == second.copy());
    EXPECT_TRUE(Value("7") == Value(7));
    EXPECT_FALSE(Value::record().has("Id"));
    Value row = Value::row();
    // A row finds its members without regard to case.
    row.set("LimitLv", 3);
    EXPECT_EQ(row["limitlv"].toInt(), 3);
}

TEST(Value, sortsStablyWithAnyComparison)
{
    Value list = Value::list();
    // Ten records share each n, and i keeps their first order, which a stable sort must preserve.
    for (int i = 0; i < 50; ++i) list.push(Value::record({{"n", i % 5}, {"i", i}}));
    list.sortByNumber("n");
    for (int i = 1; i < 50; ++i) {
        EXPECT_LE(list[i - 1]["n"].toInt(), list[i]["n"].toInt());
        if (list[i - 1]["n"] == list[i]["n"]) EXPECT_LT(list[i - 1]["i"].toInt(), list[i]["i"].toInt());
    }
    list.sort([](const Value&, const Value&) { return true; }); // not a valid order
    EXPECT_EQ(list.size(), 50);
}
