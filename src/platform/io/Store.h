#pragma once

#include "platform/base/Value.h"

#include <filesystem>

/// A small persistent key-value store in one file. Each change is on disk when the call returns, unless the store
/// writes in the background, so that no frame waits for the disk.
class Store
{
public:
    /// An unreadable file counts as empty.
    explicit Store(std::filesystem::path file, bool inBackground = false);
    /// Waits for the writes in the background, as does the program's end and each new Store.
    static void waitForWrites();
    /// The path of the program's store of that name.
    static std::filesystem::path fileOf(std::string_view name);

    Value get(std::string_view key) const; ///< a returned record is shared: change its members, then call flush()
    void set(std::string_view key, Value value);
    void remove(std::string_view key);
    void clear();
    void flush();

private:
    std::filesystem::path _file;
    bool _inBackground;
    Value _data;
};
