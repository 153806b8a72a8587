#pragma once

#include "platform/base/Value.h"

// The ways to what the player lacks: rows of the table `gameguide`, each with `IsOpen`, those to a stage with
// `StreetId` and `ChapterId`. Each function reads the server's reply to its own question.

Value waysToGoods(const Value& reply); ///< materials and cards
Value waysToGold(const Value& reply);
Value waysToCrystals(const Value& reply);
Value waysToGems(const Value&);
