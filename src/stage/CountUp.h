#pragma once

/// The next number to show when counting up to `end`, called every frame. Large numbers take half a second.
inline int countUp(int shown, int end)
{
    int step = end > 60 ? int(end / 60.0 * 2) : 2;
    return end > shown && end - shown > step ? shown + step : end;
}
