#pragma once

#include "State.h"

/// A stage street was cleared: the task that asked for it is done.
void streetCleared(Peer& peer, int street);
/// The people of the current street who have something to say.
Value taskMarks(Peer& peer);
