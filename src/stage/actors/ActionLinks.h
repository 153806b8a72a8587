#pragma once

#include <vector>

/// What a hero class may do after an action.
struct ActionLinks {
    int buttonNum = 0;          ///< the button of the action itself
    std::vector<int> followers; ///< actions that may cut in
};

/// Both ask the database once in a run for each action.
const ActionLinks& actionLinks(int roleId, int action);
/// The action that comes by itself at the end, mostly standing.
int backActionOf(int roleId, int action);
