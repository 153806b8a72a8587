#pragma once

#include "platform/base/Value.h"

#include <filesystem>
#include <memory>

/// A database that is read and never made.
class Database
{
public:
    Database();
    ~Database();

    bool open(const std::filesystem::path& file); ///< false when it is missing or unreadable
    bool isOpen() const;
    void close();

    /// The rows as fresh records that find columns regardless of case; absent when there are none.
    /// `parameters` is a record: ":id" binds its entry "id" (or ":id"). Errors are logged and thrown.
    /// Of two columns with one name the first wins; NULL is absent. Statements are prepared once.
    Value query(const std::string& sql, const Value& parameters = {});

private:
    struct Connection;
    std::unique_ptr<Connection> _connection;
};
