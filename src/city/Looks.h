#pragma once

#include "platform/base/Object.h"

#include <string>

class Hero;

/// The atlases of all actors. Town and fights share them, so some of them stay loaded when one follows the other.
namespace city
{

bool staysInBattle(const std::string& look);
bool staysAfterJump(const std::string& look);

bool isLookLoaded(const std::string& look);

/// Creates an actor; the caller places and adds him. Null if his atlas isn't loaded.
Ref<Hero> makeActor(const std::string& name, const std::string& look, const std::string& model);

} // namespace city
