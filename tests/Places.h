// The folders of the built package and of the SQL tables from which it is made.
#pragma once

#include <string>

extern const std::string kPackage, kTables;
