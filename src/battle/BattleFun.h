#pragma once

#include "platform/base/Numbers.h"

#include <initializer_list>

/// The skill buttons of a fight: which skill each of them triggers follows from what the leader does just now. A ring
/// pulses over those that go on from there.
class BattleFun
{
public:
    static void showButton(int roleId); ///< where the class has its buttons
    static void hideButton(bool isHideAll = true);
    static void enabledButton(bool isEnable = true);
    static void changeButton(int roleId, int nowActionType);
    static void clearAllBtnCd(); ///< every skill is ready
    /// Of buttons 2 to 5; the last number decides.
    static void showButtonByNum(std::initializer_list<int> numbers);
    /// Where a skill button stands on the screen.
    static Point getButtonPos(int num);

    /// The basic attack chain of a hero class; 0 for all others.
    static int autoStartHitNum(int roleId, bool isJump);
    static int autoGoOnHitNum(int roleId, bool isJump);
};
