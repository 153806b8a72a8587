#pragma once

#include "data/Windows.h"

/// The goal of a stage, shown over the fight.
class ChapterTaskTip
{
public:
    static ChapterTaskTip& instance()
    {
        static ChapterTaskTip tip;
        return tip;
    }
    void refreshInfo(const Value& goal) { notBuilt("ChapterTaskTip::refreshInfo"); }
    /// A combo has ended; the goal may be the longest one.
    void submitHitCount(int count) { notBuilt("ChapterTaskTip::submitHitCount"); }
    void unload() {}
};
