#pragma once

#include "platform/base/Value.h"

#include <filesystem>

/// Small records that outlive the run: one file a store, on disk before each call returns.
class Store
{
public:
    /// An unreadable file counts as empty.
    explicit Store(std::filesystem::path file);
    /// Where the program keeps its store of that name.
    static std::filesystem::path fileOf(std::string_view name);

    Value get(std::string_view key) const; ///< records are live: change a member, then flush()
    void set(std::string_view key, Value value);
    void remove(std::string_view key);
    void clear();
    bool flush();

private:
    std::filesystem::path _file;
    Value _data;
};
