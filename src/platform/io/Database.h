#pragma once

#include "platform/base/Value.h"

#include <filesystem>
#include <memory>

/// A read-only SQLite database.
class Database
{
public:
    Database();
    ~Database();

    bool open(const std::filesystem::path& file); ///< false if the file is missing, damaged or not allowed
    bool isOpen() const;
    void close();

    /// Returns the rows as new records with keys that ignore case; absent if there are none. NULL becomes absent. Of
    /// two columns with the same name only the first is returned.
    /// `parameters` is a record: ":id" binds its entry "id" (or ":id"). Errors are logged and thrown. Prepared
    /// statements are cached.
    Value query(const std::string& sql, const Value& parameters = {});

private:
    struct Connection;
    std::unique_ptr<Connection> _connection;
};
