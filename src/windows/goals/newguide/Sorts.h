#pragma once

/// How a lesson begins and ends, if it differs from the default.
struct GuideSortRow {
    enum Start {
        Plain,
        Battle,      ///< with a fight that the server names
        AfterSkills, ///< when the skill window is open
        Unseen,      ///< invisible until a window shows it
        Silent,      ///< a window shows the first row
    };
    int sort;
    Start start = Plain;
    bool saves = true;
    bool opensBar = false;     ///< the first target is in the town's button bar
    bool closesWindows = true; ///< closes all windows when it begins
    bool stays = false;        ///< the guide stays open after the last row
};

const GuideSortRow& guideSort(int sort);
