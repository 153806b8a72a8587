#pragma once

#include <functional>
#include <string>

class RoleObj;

/// The actors' atlases, which town and battle share. One scene gives way to the next, and some of them stay.
namespace city
{

/// The player's hero who wears it; none for the looks of others.
RoleObj* heroOfLook(const std::string& look);
bool staysInBattle(const std::string& look, int battleType);
bool staysAfterJump(const std::string& look);

bool isLookLoaded(const std::string& look);
void releaseLook(const std::string& look);
void releaseLooks(const std::function<bool(const std::string&)>& stays);

} // namespace city
