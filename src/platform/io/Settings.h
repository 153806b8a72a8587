#pragma once

#include "platform/base/Value.h"

/// What the system leaves open: "settings.json" of the package, then `--set name=value` for one run.
namespace Settings
{

/// Takes --package DIR, --storage DIR and --set name=value, then loads. Without them the package lies beside the
/// program and the storage in the user's data folder. False with one clear line on a mistake.
bool start(int count, char** arguments, std::string& problem);

bool load(std::string& problem); ///< false with one clear line when the file is missing or damaged
void set(std::string_view name, Value value);
Value get(std::string_view name);

} // namespace Settings
