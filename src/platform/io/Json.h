#pragma once

#include "platform/base/Value.h"

/// Parses JSON; absent if the text is damaged.
Value parseJson(std::string_view text);
std::string toJson(const Value& value, bool readable = false);
