#pragma once

#include <vector>

/// What a hero class may do after an action.
struct ActionLinks {
    int buttonNum = 0;          ///< the button of the action itself
    std::vector<int> followers; ///< actions that may follow it
};

/// Both functions query the database only once for each action.
const ActionLinks& actionLinks(int roleId, int action);
/// The action that follows by itself at the end, usually Wait.
int backActionOf(int roleId, int action);
