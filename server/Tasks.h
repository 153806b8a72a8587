#pragma once

#include "State.h"

/// A stage street was cleared; with the last one of its group the stage is won.
void streetCleared(Peer& peer, int street, int stars = 3);
/// The people of the current street who have something to say.
Value taskMarks(Peer& peer);
/// The monsters of the current street that were beaten, as the town removes them.
Value beatenHere(Peer& peer);
