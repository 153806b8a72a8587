#pragma once

#include "platform/base/Object.h"

#include <functional>
#include <string>

class Hero;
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

/// Somebody who stands in a street, for the caller to place and add; none when the look is not here.
Ref<Hero> makeActor(const std::string& name, const std::string& look, const std::string& model);

} // namespace city
