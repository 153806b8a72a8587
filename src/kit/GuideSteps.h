#pragma once

#include <string_view>

/// What a row waits for and teaches (data/GuideSteps.h).
struct GuideStep {
    std::string_view until;  ///< the word that ends it
    std::string_view lesson; ///< what is taught there; whoever behaves differently meanwhile asks for it
    int casts = 0;           ///< the action that the skill button has just then, 0 its own
};

GuideStep guideStep(int sort, int step);
