#pragma once

#include "kit/Ask.h"

/// Sets `mark` in the first row whose `key` is `id`, and redraws only that row. Returns the row, absent if there is
/// none.
Value markRow(List* list, const char* key, const Value& id, const char* mark, const Value& taken = true);

/// How to claim the reward of a list's row.
struct Claim {
    int code;
    const char* key;  ///< the row's key whose value is the answer
    const char* mark; ///< the row's key that is set to `taken` after a success
    Value taken = true;
    bool isTold = false;        ///< whether a message tells about the success
    const char* word = nullptr; ///< name of the texts for refusals; null = the code
};
/// Requests the reward, then marks the row or shows why it was refused. `then` is called after a success.
void claim(BaseUI* window, List* list, const Claim& claim, std::vector<Value> fields, std::function<void()> then = {});
