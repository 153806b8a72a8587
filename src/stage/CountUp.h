#pragma once

/// The next frame of a number that counts up to what was won: half a second for large ones.
inline int countUp(int shown, int end)
{
    int step = end > 60 ? int(end / 60.0 * 2) : 2;
    return end > shown && end - shown > step ? shown + step : end;
}
