/*
 * Takes both folders from macros that the build must define.
 */
#include "Places.h"

const std::string kPackage = PACKAGE, kTables = TABLES;
