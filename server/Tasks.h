#pragma once

#include "Peer.h"

/// A stage street was cleared: the task that asked for it is done.
void streetCleared(Peer& peer, int street);
