#pragma once

#include <string_view>

/// What the table `newguide` doesn't say about a row.
struct GuideStep {
    std::string_view until;  ///< the word that ends it; windows, town and fights tell it (kit/GuideRows.h)
    std::string_view lesson; ///< what is taught there; whoever behaves differently meanwhile asks for it
    int casts = 0;           ///< the action that the skill button has just then, 0 its own
};

GuideStep guideStep(int sort, int step);
/// The row that waits for it; 0 for none.
int stepUntil(int sort, std::string_view event);
