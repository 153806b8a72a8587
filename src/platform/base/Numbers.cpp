/*
 * One generator, seeded randomly at the start, serves all callers of chance().
 */
#include "platform/base/Numbers.h"

#include <random>

static std::mt19937_64 source{std::random_device{}()};

// A double holds 53 bits exactly, so the result stays below 1.
double chance() { return double(source() >> 11) / double(1ULL << 53); }

void seedChance(unsigned seed) { source.seed(seed); }
