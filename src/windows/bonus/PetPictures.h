#pragma once

#include "kit/BaseUI.h"

/// Shows a pet at a certain rank, in its original size, centred in the control. Needs keepPetsLoaded().
void showPet(Image* control, int petSortId, int rank);

/// The labels for one of the stats that a pet raises.
struct StatLine {
    Label *name, *number;
};
void showStats(std::initializer_list<StatLine> lines, const Value& abilities, const std::string& sign = {});
