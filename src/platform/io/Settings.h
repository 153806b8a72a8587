#pragma once

#include "platform/base/Value.h"

/// What the system leaves open: "settings.json" of the package, then `--set name=value` for one run.
namespace Settings
{

bool load(std::string& problem); ///< false with one clear line when the file is missing or damaged
void set(std::string_view name, Value value);
Value get(std::string_view name);

} // namespace Settings
