#pragma once

#include "platform/base/Object.h"

#include <string>

class Hero;

/// The actors' atlases, which town and battle share. One scene gives way to the next, and some of them stay.
namespace city
{

bool staysInBattle(const std::string& look);
bool staysAfterJump(const std::string& look);

bool isLookLoaded(const std::string& look);

/// Somebody who stands in a street, for the caller to place and add; none when the look is not here.
Ref<Hero> makeActor(const std::string& name, const std::string& look, const std::string& model);

} // namespace city
