#pragma once

#include "data/RoleObj.h"

/// Where a hero stands in the line-up: what `Position` holds.
namespace TeamPlace
{
enum { None, Leader, Second, Third };
}

/// The player's heroes in the order of their classes.
std::vector<RoleObj*> team();
RoleObj* heroOf(int roleId);
/// Leaves one leader, the first; gives the number of those who lost the lead.
int keepOneLeader();

int64_t expFor(int roleId, int lv); ///< from the level before to that one; 0 when it can't be reached
std::string getRoleName(int roleId);
Value getHighestLv(); ///< a record {RoleId, Lv}
RoleObj* getLeaderRole();
int getRoleHeroId(int roleId);
bool isMyTeamById(int id);
std::string strByRoleList(); ///< the line-up as hero ids, the leader first
