#pragma once

#include "platform/base/Value.h"

/// The settings: "settings.json" in the package; `--set name=value` overrides one for this run.
namespace Settings
{

/// Reads the arguments --package DIR, --storage DIR and --set name=value, then loads the file. By default the package
/// is beside the program and the storage in the user's data folder. On a mistake returns false and sets `problem` to
/// one line for the user.
bool start(int count, char** arguments, std::string& problem);

bool load(std::string& problem); ///< false if the file is missing or damaged
void set(std::string_view name, Value value);
Value get(std::string_view name);

} // namespace Settings
