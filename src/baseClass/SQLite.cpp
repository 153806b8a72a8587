/*
 * Defines the query on the static data; its result here is an empty Value.
 */
#include "baseClass/SQLite.h"

#include "common/Windows.h"

Value SQLite::query(const std::string& sql, const Value& parameters)
{
    notBuilt("SQLite::query");
    return {};
}
