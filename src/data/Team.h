#pragma once

#include "data/RoleObj.h"

#include <span>

/// The places in the line-up, as stored in `Position`.
namespace TeamPlace
{
enum { None, Leader, Second, Third };
}

/// The player's heroes in the order of their classes. In some fights the server replaces them by copies with other
/// values; ownHeroes() always returns the real ones.
std::vector<RoleObj*> team();
RoleObj* heroOf(int roleId);
std::span<ForwardRef<RoleObj>> ownHeroes(); ///< by class
/// Leaves only the first leader in the lead; returns how many others there were.
int keepOneLeader();

int64_t expFor(int roleId, int lv); ///< needed from the previous level to this one; 0 if there is no such level
std::string getRoleName(int roleId);
Value getHighestLv(); ///< of ownHeroes(), as a record {RoleId, Lv}
RoleObj* getLeaderRole();
int getRoleHeroId(int roleId);
bool isMyTeamById(int id);
std::string strByRoleList(); ///< the line-up as hero ids, the leader first
