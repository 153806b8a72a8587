#pragma once

#include "platform/base/Numbers.h"

/// Lays out the skill buttons of a fight for what the leader does just now.
class BattleFun
{
public:
    static void changeButton(int roleId, int nowActionType);
    static void hideButton(bool isHideAll = true);
    /// Where a skill button stands on the screen.
    static Point getButtonPos(int num);

    /// The basic attack chain of a hero class; 0 for all others.
    static int autoStartHitNum(int roleId, bool isJump);
    static int autoGoOnHitNum(int roleId, bool isJump);
};
