#pragma once

#include "data/RoleObj.h"

#include <span>

/// Where a hero stands in the line-up: what `Position` holds.
namespace TeamPlace
{
enum { None, Leader, Second, Third };
}

/// The player's heroes in the order of their classes. In some fights these are doubles with a strength lent by the
/// server; what he owns, learns and gains belongs to `ownHeroes()`.
std::vector<RoleObj*> team();
RoleObj* heroOf(int roleId);
std::span<Kept<RoleObj>> ownHeroes(); ///< by class
/// Leaves one leader, the first; gives the number of those who lost the lead.
int keepOneLeader();

int64_t expFor(int roleId, int lv); ///< from the level before to that one; 0 when it can't be reached
std::string getRoleName(int roleId);
Value getHighestLv(); ///< of the own heroes: a record {RoleId, Lv}
RoleObj* getLeaderRole();
int getRoleHeroId(int roleId);
bool isMyTeamById(int id);
std::string strByRoleList(); ///< the line-up as hero ids, the leader first
