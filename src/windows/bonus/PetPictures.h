#pragma once

#include "kit/BaseUI.h"

/// A pet at a rank, at its own size in the middle of the control. While the window holds the pets.
void showPet(Image* control, int petSortId, int rank);

/// The two stats that a pet raises: name and value in labels of their own.
struct StatLine {
    Label *name, *number;
};
void showStats(std::initializer_list<StatLine> lines, const Value& abilities, const std::string& sign = {});
