#pragma once

#include "data/EliteLimitType.h"
#include "data/Fight.h"
#include "data/Game.h"

#include <array>
#include <optional>

class Hero;
class RoleObj;

/// The goal of the leader's automatic walk.
struct Journey {
    int street = 0;
    int target = 0; ///< the NPC he walks to there, by its id in `citylayout`
    int x = 0;      ///< the position he walks to there; 0 = none
};

/// The data of the signed-in player, as listed in Login.inc. Signing out replaces the whole value: everything that the
/// next player must not get belongs there.
/// Each entry also has a short name: Common::money.
namespace Common
{

using RoleSlots = std::array<ForwardRef<RoleObj>, MaxRoleId>;

struct Login {
#define VALUE(type, name, ...) type name = __VA_ARGS__;
#define OWN(type, name, ...) type name = __VA_ARGS__;
#include "data/Login.inc"
#undef VALUE
#undef OWN
};
inline Login login;

#define VALUE(type, name, ...) inline constexpr type& name = login.name;
#define OWN(type, name, ...) inline constexpr type& name = login.name;
#include "data/Login.inc"
#undef VALUE
#undef OWN

/// True if there is no offline reward to collect.
inline bool isGetOffline() { return offlineExpTime == 0 && offlineGoldTime == 0; }
inline void endSeries(Series which) ///< if that is the current one
{
    if (series == which) series = Series::None;
}

} // namespace Common
