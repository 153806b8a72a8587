#pragma once

#include "platform/base/Value.h"

#include <filesystem>

/// A small persistent key-value store in one file. Each change is on disk when the call returns.
class Store
{
public:
    /// An unreadable file counts as empty.
    explicit Store(std::filesystem::path file);
    /// The path of the program's store of that name.
    static std::filesystem::path fileOf(std::string_view name);

    Value get(std::string_view key) const; ///< a returned record is shared: change its members, then call flush()
    void set(std::string_view key, Value value);
    void remove(std::string_view key);
    void clear();
    bool flush();

private:
    std::filesystem::path _file;
    Value _data;
};
