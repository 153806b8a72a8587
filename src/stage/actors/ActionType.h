#pragma once

// clang-format off
/// What an actor does: the keys of the action tables.
namespace ActionType
{
enum : int {
    Stand = 0, Wait = 1, Run = 2,
    Attack_3 = 3, Attack_4, Attack_5, Attack_6, Attack_7, Attack_8, Attack_9, Attack_10, Attack_11, Attack_12,
    Attack_13, Attack_14, Attack_15, Attack_16, Attack_17, Attack_18, Attack_19, Attack_20, Attack_21, Attack_22,
    Attack_23, Attack_24, Attack_25, Attack_26, Attack_27, Attack_28, Attack_29, Attack_30, Attack_31, Attack_32,
    Attack_33, Attack_34, Attack_35, Attack_36,
    Attack_Max = 50, Win = 98, Down = 99, Jump = 100, Wait2 = 111, FloatStand = 999,
};
constexpr bool isAttack(int action) { return action > Run && action < Attack_Max; } ///< skills included
}

/// What an actor was told to do; the sign of running and turning is the direction.
namespace Order
{
enum : int {
    NoOrder = -99, Wait = 1, RunRight = 2, TurnRight = 2, RunLeft = -2, TurnLeft = -2,
    Action3 = 3, Action4, Action5, Action6, Action7, Action8, Action9, Action10, Action11, Action12, Action13,
    Action14, Action15, Action16, Action17, Action18, Action19, Action20, Action21, Action22, Action23, Action24,
    Action25, Action26, Action27, Action28, Action29, Action30,
    Win = 98, Down = 99, Jump = 100, Wait2 = 111,
};
}
// clang-format on
