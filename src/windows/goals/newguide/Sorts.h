#pragma once

/// How a guide begins and ends, where it differs from the usual way.
struct GuideSortRow {
    enum Start {
        Plain,
        Battle,      ///< in a fight that the server names
        AfterSkills, ///< once the skill window stands
        Unseen,      ///< a window shows it later
        Silent,      ///< a window takes the first step
    };
    int sort;
    Start start = Plain;
    bool saves = true;
    bool opensBar = false;     ///< its first target lies in the town's bar
    bool closesWindows = true; ///< at its start
    bool stays = false;        ///< after its last row
    bool bringsBarBack = true; ///< after its last row
};

const GuideSortRow& guideSort(int sort);
