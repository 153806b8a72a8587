#pragma once

#include "kit/Ask.h"

/// Marks the first row with that key, and redraws it alone; absent when there is none.
Value markRow(List* list, const char* key, const Value& id, const char* mark, const Value& taken = true);

/// A reward that a row of a list stands for.
struct Claim {
    int code;
    const char* key;  ///< by which the answer names the row
    const char* mark; ///< what the row has once it is taken
    Value taken = true;
    bool isTold = false;        ///< a text says that it worked
    const char* word = nullptr; ///< that names the texts of its refusals; none = the code
};
/// Asks for it; then marks that row alone, or shows why not. `then` comes after a success.
void claim(BaseUI* window, List* list, const Claim& claim, std::vector<Value> fields, std::function<void()> then = {});
