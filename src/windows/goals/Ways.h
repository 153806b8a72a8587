#pragma once

#include "platform/base/Value.h"

// Where the player can get what he lacks: rows of the table `gameguide` with `IsOpen`, and for stages with `StreetId`
// and `ChapterId`. `reply` is the server's answer to the request for that kind of goods.

Value waysToGoods(const Value& reply); ///< materials and cards
Value waysToGold(const Value& reply);
Value waysToCrystals(const Value& reply);
Value waysToGems(const Value&);
