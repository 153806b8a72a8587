#pragma once

#include "platform/base/Value.h"

#include <variant>

/// A plain value that a peer may write by its name; none for a name that means nothing here.
using Member = std::variant<std::monostate, int*, double*, bool*, std::string*, Value*>;

/// Stores the value when the kinds agree. What cannot be stored is logged once; false then.
bool writeMember(const std::string& name, const Member& member, const Value& value);

/// Stores a value of Common that the server names.
bool writeCommon(const std::string& name, const Value& value);
