#pragma once

#include <algorithm>

/// The next frame of a number that counts up to what was won: half a second for large ones.
inline int countUp(int shown, int end) { return std::min(shown + (end > 60 ? int(end / 60.0 * 2) : 2), end); }
