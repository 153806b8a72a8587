#pragma once

#include "platform/io/Store.h"

/// What the game stores between runs.
class LocalStorageSession
{
public:
    static constexpr const char* kName = "Kestor_Session_Manager";
    static LocalStorageSession& localStorageSession();

    Value getLocalObject(const std::string& name) const { return _store.get(name); }
    void setLocalObject(const std::string& name, const Value& object) { _store.set(name, object); }
    void deleteLocalObject(const std::string& name) { _store.remove(name); }
    /// Must be called after a change inside a stored record.
    void flush() { _store.flush(); }

    bool getFlag(const std::string& name) const;
    void setFlag(const std::string& name);
    void deleteFlag(const std::string& name);

private:
    LocalStorageSession();
    Store _store;
};
