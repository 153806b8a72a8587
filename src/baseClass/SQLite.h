#pragma once

#include "platform/base/Value.h"

/// The static data, read from "sqlite.db" for the whole run.
class SQLite
{
public:
    /// Rows as fresh records, absent when there are none. Whatever comes from outside goes into `parameters`.
    static Value query(const std::string& sql, const Value& parameters = {});
};
