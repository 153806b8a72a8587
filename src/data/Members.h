#pragma once

#include "platform/base/Value.h"

#include <variant>

/// A pointer to a variable that the server can change by its name; std::monostate for an unknown name.
using Member = std::variant<std::monostate, int*, double*, bool*, std::string*, Value*>;

/// Stores a value if it has the right kind. Otherwise logs this once and returns false.
bool writeMember(const std::string& name, const Member& member, const Value& value);

/// Stores a value in the variable of Common that the server has named.
bool writeCommon(const std::string& name, const Value& value);
