#pragma once

#include "windows/goals/NewGuide.h"

/// A guide without a window: goes from row to row, counts them, and keeps where its finger was sent.
struct CountingGuide : NewGuide {
    void initialize() override {}
    void sendNewGuideStep() override { ++steps, NewGuide::sendNewGuideStep(); }
    void setPosByControl(int x, int y) override { finger = {double(x), double(y)}; }
    int steps = 0;
    Point finger;
};
