#pragma once

#include "State.h"

/// A stage street was cleared; with the last one of its group the stage is won.
void streetCleared(Peer& peer, int street, int stars = 3);
/// Whether the street belongs to the elite stage that the player has begun.
bool isEliteRun(Peer& peer, int street);
/// Hero classes that fight instead of the line-up until the player is in a town again; none = the line-up.
void pickTeam(Peer& peer, const Value& classes);
/// Copies of the heroes who walk and fight outside the towns.
Value teamOutside(Peer& peer);
/// The people of the current street who have something to say.
Value taskMarks(Peer& peer);
/// The monsters of the current street that were beaten, as the town removes them.
Value beatenHere(Peer& peer);
/// The player's side of the running fight.
Value ownFighters(Peer& peer);
