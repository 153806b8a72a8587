#pragma once

#include "platform/base/Value.h"

/// The limits of the elite stage that is about to be played.
struct EliteLimitType {
    int limitLeader = 0; ///< the hero class that must lead, 0 for any
    bool canUseHp = true, canUseMp = true;
    double perHp = 0;                          ///< largest share of HP, 0 for all
    bool canUseMan = true, canUseWoMan = true; ///< hero classes 1 and 5; 2, 3 and 4
};

void setLimitType(const Value& limits);
void clearType();
