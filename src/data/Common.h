#pragma once

#include "data/EliteLimitType.h"
#include "data/Fight.h"
#include "data/Game.h"

#include <array>
#include <optional>

class Hero;
class RoleObj;

/// Where the leader walks by himself.
struct Journey {
    int street = 0;
    int target = 0; ///< `citylayout`: whom he looks for there
    int x = 0;      ///< or a place
};

/// Who has signed in. Signing out replaces the whole value: what shall not reach the next player belongs into its list.
/// Each entry is also a name of its own: Common::money.
namespace Common
{

using RoleSlots = std::array<Kept<RoleObj>, MaxRoleId>;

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

inline bool isGetOffline() { return offlineExpTime == 0 && offlineGoldTime == 0; }
inline void endSeries(Series which) ///< if it is that one
{
    if (series == which) series = Series::None;
}

} // namespace Common
