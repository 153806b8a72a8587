// Where the built package lies, and the tables that it is made from.
#pragma once

#include <string>

extern const std::string kPackage, kTables;
