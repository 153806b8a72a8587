#pragma once

#include <algorithm>
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <random>
#include <set>

/// The choices of a random player; the same seed repeats them.
class Chance
{
protected:
    explicit Chance(int seed) : _random(unsigned(seed)) {}

    int pick(int count) { return int(_random() % unsigned(count)); }
    bool oneIn(int count) { return pick(count) == 0; }
    template <class List> auto one(const List& list) { return list[size_t(pick(int(std::size(list))))]; }

private:
    std::mt19937 _random;
};

/// How many random players a test has: four, or as many as this environment variable says.
inline int players(const char* variable, int visitsOfEach = 1)
{
    const char* visits = std::getenv(variable);
    return visits ? std::atoi(visits) / visitsOfEach : 4;
}

using Seen = std::multiset<std::string>; ///< what is on the screen: texts, and controls with their state

/// Checks that what was shown is still so when it is shown anew.
inline void expectSame(const Seen& before, const Seen& after)
{
    std::vector<std::string> old, fresh;
    std::ranges::set_difference(before, after, std::back_inserter(old));
    std::ranges::set_difference(after, before, std::back_inserter(fresh));
    EXPECT_TRUE(old == fresh) << fmt::format("shown: {}\nis so: {}", fmt::join(old, ", "), fmt::join(fresh, ", "));
}
