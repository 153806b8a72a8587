#pragma once

#include "platform/base/Value.h"

/// The limits of the next elite stage.
struct EliteLimitType {
    int limitLeader = 0; ///< the hero class that must lead; 0 = any
    bool canUseHp = true, canUseMp = true;
    double perHp = 0;                          ///< highest allowed share of HP; 0 = no limit
    bool canUseMan = true, canUseWoMan = true; ///< men are hero classes 1 and 5, women 2, 3 and 4
};

void setLimitType(const Value& limits);
void clearType();
