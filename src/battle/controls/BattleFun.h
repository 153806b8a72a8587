#pragma once

#include "platform/base/Numbers.h"

#include <initializer_list>

/// The skill buttons of a fight. Which skill each of them starts depends on the leader's current action. A pulsing ring
/// marks the buttons that continue the chain.
class BattleFun
{
public:
    static void showButton(int roleId); ///< puts the buttons where the hero class has them
    static void hideButton(bool isHideAll = true);
    static void enabledButton(bool isEnable = true);
    static void changeButton(int roleId, int nowActionType);
    static void clearAllBtnCd(); ///< ends all cooldowns
    /// Of the skill buttons 2 to 5, shows only the one whose number comes last; {1} hides them all.
    static void showButtonByNum(std::initializer_list<int> numbers);
    /// The position of a skill button on the screen.
    static Point getButtonPos(int num);

    /// The first and the last action of a hero class's basic attack chain; 0 for other fighters.
    static int autoStartHitNum(int roleId, bool isJump);
    static int autoGoOnHitNum(int roleId, bool isJump);
};
